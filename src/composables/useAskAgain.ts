import { notSent, quietly } from '@/common/commonRequest'
import { usePage } from '@/framework/page'

/**
 * For what is asked once and decides what a whole visit offers, such as rights: where the answer got lost, it is asked for
 * again after five seconds, quietly, until one comes.
 */
export function useAskAgain(ask: () => Promise<unknown>) {
  const { later } = usePage()
  let stop = () => {}
  return async function askAgain() {
    stop()
    let isLost = false
    try {
      await ask()
    } catch (failure) {
      isLost = failure === undefined || failure === notSent
      throw failure
    } finally {
      stop()
      if (isLost) stop = later(5000, () => quietly(askAgain))
    }
  }
}
