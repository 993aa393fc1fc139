import { onScopeDispose } from 'vue'
import { listen, type AppEvents } from '@/framework/events'
import { onPageShow } from '@/framework/page'
import { openPage, type PageAddress, type Params } from '@/framework/pages'

/** Opens a page on which the user picks something, and takes what it hands back under an event's name. */
export function useChooser<Name extends keyof AppEvents>(
  path: PageAddress,
  event: Name,
  take: (picked: AppEvents[Name]) => unknown,
) {
  let stop = () => {}
  onScopeDispose(() => stop())
  // Back without a choice: what others pick under this name later is not for here.
  onPageShow(() => stop())
  return (params?: Params) => {
    stop()
    stop = listen(event, picked => {
      stop()
      return take(picked)
    })
    openPage(path, params)
  }
}
