import type { LiveReply } from '@/composables/useLiveSocket'
import { showModal } from '@/framework/dialogs'

/** The name of a site that has just taken the cleaner in; nothing for any other message. */
export const approvedIn = ({ command, data1 }: LiveReply) =>
  command === '0x011' && data1 ? (data1 as { memo: string }).memo : undefined

/** Whether the cleaner wants to go there. */
export const offerSite = (site: string, confirmText?: string) =>
  showModal({
    title: '切换新站点',
    content: `${site}站点审核通过，\n前往设置切换站点？`,
    markClose: false,
    confirmText,
  })
