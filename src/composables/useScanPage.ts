import { onScopeDispose } from 'vue'
import { listen, type AppEvents } from '@/framework/events'
import { onPageShow } from '@/framework/page'
import { openPage } from '@/framework/pages'

/** Opens the scan page and takes the first label that is read there. What becomes of the page is the taker's to say. */
export function useScanPage(take: (label: AppEvents['sendNo']) => unknown) {
  let stop = () => {}
  onScopeDispose(() => stop())
  // Back without a label: what others scan later is not for here.
  onPageShow(() => stop())
  return () => {
    stop()
    stop = listen('sendNo', label => {
      stop()
      return take(label)
    })
    openPage('/pages/common/operScan/common-scan')
  }
}
