import { getDate, toDate } from '@/utils'

/** A fault that the cleaner has reported, on its way to being mended. */
export interface Repair {
  id: number
  snCode: string
  typeContent: string
  createTime: number | string
  status: number
  /** Only the detail knows what follows. */
  toiletNo?: string
  positions?: string
  /** Who has taken the repair on. */
  handlerName?: string
  handlerMobile?: string
  memo?: string
  voice?: string
  picture1?: string
  picture2?: string
  picture3?: string
  picture4?: string
}

export const states = ['已报修', '已派单', '已接单', '已出发', '解决中', '已解决']

/** As Chinese phones write a moment: 2019-1-22 16:34:00. Empty when there is none. */
export const reportTime = ({ createTime }: Repair) =>
  getDate(createTime) && toDate(createTime).toLocaleString('zh-CN', { hourCycle: 'h23' }).replaceAll('/', '-')
