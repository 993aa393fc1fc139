import { onScopeDispose } from 'vue'
import { sessionEnded } from '@/common/commonRequest'
import { onPageHide, onPageShow } from '@/framework/page'
import { pinia } from '@/store'
import { useCommonStore, type Timer } from '@/store/modules/common'

/**
 * Asks again and again while the page is before the user, never twice at a time, until the session ends. The period
 * is asked for at each start, so that it can come from the current site.
 */
export function usePolling(ask: () => Promise<unknown>, period: () => number) {
  const common = useCommonStore(pinia)
  let timer: Timer | undefined
  let asking = false

  function stop() {
    if (timer === undefined) return
    clearInterval(timer)
    common.clearSingleTimer(timer)
    timer = undefined
  }
  async function tick() {
    if (asking) return
    asking = true
    try {
      await ask()
    } catch (failure) {
      if (failure === sessionEnded) stop()
    } finally {
      asking = false
    }
  }
  function start() {
    stop()
    timer = window.setInterval(tick, period())
    common.changeTimers([timer])
  }
  onPageShow(start)
  onPageHide(stop)
  onScopeDispose(stop)
  return { start, stop }
}
