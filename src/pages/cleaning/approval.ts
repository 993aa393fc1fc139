import type { LiveReply } from '@/composables/useLiveSocket'

/** What the cleaner is asked when a site has taken them in; nothing for any other message. */
export const approvalIn = ({ command, data1 }: LiveReply) =>
  command === '0x011' && data1
    ? {
        title: '切换新站点',
        content: `${(data1 as { memo: string }).memo}站点审核通过，\n前往设置切换站点？`,
        markClose: false,
      }
    : undefined
