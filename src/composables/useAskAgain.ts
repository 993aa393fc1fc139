import { getCurrentScope, onScopeDispose } from 'vue'
import { notSent, quietly } from '@/common/commonRequest'

/**
 * For what is asked once and decides what a whole visit offers, such as rights: where the answer got lost, it is asked for
 * again after five seconds, quietly, until one comes.
 */
export function useAskAgain(ask: () => Promise<unknown>) {
  const scope = getCurrentScope()!
  // A dialog may ask, too, and has no page.
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  onScopeDispose(stop)
  return async function askAgain() {
    stop()
    try {
      await ask()
    } catch (failure) {
      stop()
      const isLost = failure === undefined || failure === notSent
      if (isLost && scope.active) timer = setTimeout(() => void quietly(askAgain), 5000)
      throw failure
    }
  }
}
