import { usePage } from '@/framework/page'

/**
 * Does something once after a pause, however often it is asked for meanwhile. The pause counts from the last time
 * ("last") or from the first ("first").
 */
export function useDelay(act: () => unknown, ms: number, from: 'first' | 'last' = 'last') {
  const page = usePage()
  let cancel: (() => void) | undefined

  return () => {
    if (cancel && from === 'first') return
    cancel?.()
    cancel = page.later(ms, () => {
      cancel = undefined
      return act()
    })
  }
}
