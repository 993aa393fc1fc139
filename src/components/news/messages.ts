import { openPage, type PageAddress } from '@/framework/pages'
import { getDate } from '@/utils'

/** What the servers have written to the user. */
export interface Message {
  id: number
  title?: string | null
  content?: string | null
  createTime?: number | null
  /** 1: read. */
  status?: number | null
}

/** Opens a message on its page; it counts as read from then on. */
export function openMessage(path: PageAddress, message: Message) {
  const { id, title, content, createTime } = message
  openPage(path, { id, headTitle: title, content, time: getDate(createTime) })
}
