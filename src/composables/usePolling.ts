import { onScopeDispose } from 'vue'
import { quietly, sessionEnded } from '@/common/commonRequest'
import { onPageHide, onPageShow } from '@/framework/page'
import { pinia } from '@/store'
import { useCommonStore, type Timer } from '@/store/modules/common'

/**
 * Asks again and again while the page or tab is before the user, never twice at a time, until the session ends. What
 * fails does so quietly. The period is asked for at each start, so that it can come from the current site. `stop` pauses
 * until `start`, or until the user comes back.
 */
export function usePolling(ask: () => Promise<unknown>, period: () => number) {
  const common = useCommonStore(pinia)
  let timer: Timer | undefined
  let asking = false
  let shown = false

  function stop() {
    if (timer === undefined) return
    clearInterval(timer)
    common.clearSingleTimer(timer)
    timer = undefined
  }
  async function tick() {
    if (asking || document.hidden) return
    asking = true
    try {
      await quietly(ask)
    } catch (failure) {
      if (failure === sessionEnded) stop()
    } finally {
      asking = false
    }
  }
  /** Begins a full period. A late answer that wants to go on after the user has left starts nothing. */
  function start() {
    stop()
    if (!shown) return
    timer = window.setInterval(tick, period())
    common.changeTimers([timer])
  }
  function pause() {
    shown = false
    stop()
  }
  onPageShow(() => {
    shown = true
    start()
  })
  onPageHide(pause)
  onScopeDispose(pause)
  return { start, stop, isOn: () => timer !== undefined }
}
