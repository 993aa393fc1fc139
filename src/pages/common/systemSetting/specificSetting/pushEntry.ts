import { post, succeeded } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showToast } from '@/utils'

/** A kind of message that may be pushed to the phone; it goes back to the servers whole. */
export interface PushEntry {
  title: string
  checked: boolean
  /** "link": leads to a page instead. */
  type?: string
  url?: string
  isHaveChild?: boolean
  children?: PushEntry[]
}

/** Stores one switch; tells the user how it went. */
export async function storeSwitch(entry: PushEntry) {
  const reply = await post(service.userManagement.updatePushState, entry)
  const stored = succeeded(reply)
  showToast('设置成功', stored ? '' : reply.data.err || '设置失败')
  return stored
}
