import { usePage } from '@/framework/page'

/**
 * Does something once after a pause, however often it is asked for meanwhile. The pause counts from the last time
 * ("last") or from the first ("first").
 */
export function useDelay(act: () => unknown, ms: number, from: 'first' | 'last' = 'last') {
  const page = usePage()
  let stop: (() => void) | undefined

  function cancel() {
    stop?.()
    stop = undefined
  }
  function soon() {
    if (stop && from === 'first') return
    cancel()
    stop = page.later(ms, () => {
      stop = undefined
      return act()
    })
  }
  return Object.assign(soon, { cancel })
}
