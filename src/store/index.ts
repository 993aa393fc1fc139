// What more than one page must know. One pinia for the whole app, so that services reach the stores too.
import { createPinia, setActivePinia } from 'pinia'
import { useCommonStore } from './modules/common'

export const pinia = createPinia()
setActivePinia(pinia)

/** Stops every periodic refresh that a page has noted. */
export function clearIntervals() {
  const common = useCommonStore(pinia)
  common.timers.forEach(id => clearInterval(id))
  common.clearTimer()
}
