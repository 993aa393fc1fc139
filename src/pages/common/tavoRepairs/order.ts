// What declarers want to have mended at a site.
import { loginRecord } from '@/store/session'
import { usePropertyStore } from '@/store/modules/property'

export const orderStates = ['未处理', '已处理', '已取消']
export const [open, done, cancelled] = [0, 1, 2]

export interface EventRepair {
  id: number | string
  state: number
  /** The declarer. */
  wxHeadPicUrl?: string
  eventTypeContent?: string
  address?: string
  createTime?: string
}
interface Step {
  createTime?: string
  cpuserName?: string
  memo?: string
}
type Files = { id: number; fileUrl: string }[] | null
export interface EventDetail extends Omit<EventRepair, 'state'> {
  no?: string
  nickName?: string
  mobile?: string
  memo?: string
  picList?: Files
  processed?: (Step & { picList?: Files }) | null
  cancelled?: (Step & { actionType?: number; typeContent?: string }) | null
  evaluated?: (Step & { appraiseLevel?: number })[] | null
  /** 0: nobody has rated it in the app. */
  appEvaluatedState?: number
}

export const siteInQuestion = () => usePropertyStore().site?.id
/** Administrators, and all who are no staff of a company. */
export const mayManage = () => {
  const record = loginRecord()
  return !!record && (record.pType ?? '') === ''
}
