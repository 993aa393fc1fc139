import { getCurrentScope } from 'vue'
import { notSent, quietly } from '@/common/commonRequest'
import { usePage } from '@/framework/page'

/**
 * For what is asked once and decides what a whole visit offers, such as rights: where the answer got lost, it is asked for
 * again after five seconds, quietly, until one comes.
 */
export function useAskAgain(ask: () => Promise<unknown>) {
  const { later } = usePage()
  const scope = getCurrentScope()!
  let stop = () => {}
  return async function askAgain() {
    stop()
    try {
      await ask()
    } catch (failure) {
      stop()
      const isLost = failure === undefined || failure === notSent
      if (isLost && scope.active) stop = later(5000, () => quietly(askAgain))
      throw failure
    }
  }
}
