// Keeps the address bar at the page on top, and turns the browser's "back" into the app's.
import { watch } from 'vue'
import { relaunch, topPage, userGoesBack } from './pages'

const hashOf = (address: string) => `#/${address}`

/** The address with which the app was opened; nothing when it names no page. */
export const openedAddress = () => (location.hash.startsWith('#/') ? location.hash.slice(1) : '')

export function syncAddress(ended: AbortSignal) {
  // One entry of the browser's history stands for all of the app, another before it catches "back".
  history.replaceState('before', '')
  history.pushState('app', '')
  const stop = watch(
    () => topPage.value?.address,
    address => address && history.replaceState('app', '', hashOf(address)),
    { immediate: true },
  )
  ended.addEventListener('abort', stop)
  const onHistory = (event: PopStateEvent) => {
    if (event.state === 'before') {
      history.pushState('app', '', hashOf(topPage.value?.address ?? ''))
      userGoesBack()
    } else if (event.state !== 'app') {
      // Somebody typed another address.
      relaunch(openedAddress())
    }
  }
  addEventListener('popstate', onHistory, { signal: ended })
}

export function leaveBrowserApp() {
  history.go(-2)
}
