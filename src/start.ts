// Puts the app together: hands the framework its pages, catches failures, restores the session, opens the first page.
import { App as Phone } from '@capacitor/app'
import { createApp, watch } from 'vue'
import App from './App.vue'
import { loadIcons } from '@/framework/icons'
import { reportPageFailure } from './common/failures'
import { leaveBrowserApp, openedAddress, syncAddress } from './framework/address'
import { showToast } from './framework/dialogs'
import { relaunch, setUpPages, topPage, userGoesBack } from './framework/pages'
import signInPage from './pages/login/login.vue'
import { entryPage, homePages, openToAll, pageTable } from './pageTable'
import { setStatusText } from './platform/statusBar'
import { system } from './platform/system'
import { pinia } from './store'
import { restoreSession } from './store/lifecycle'
import { useCommonStore } from './store/modules/common'

/** The sign-in page comes with the first download; where all others are is fetched after it. */
const load = async (path: string) =>
  path === entryPage ? signInPage : (await (await import('./pageFiles')).loadPage(path)).default

export function startApp(root: Element) {
  setUpPages({
    table: pageTable,
    home: entryPage,
    exits: homePages,
    load,
    onMissing(path) {
      console.warn('没有这个页面', path)
      showToast('该功能暂未开放')
    },
    onLoadFailed: () => showToast('网络连接异常，请确保网络良好'),
    leaveApp: () => (system === 'web' ? leaveBrowserApp() : void Phone.minimizeApp()),
  })

  const app = createApp(App).use(pinia)
  const ended = new AbortController()
  app.onUnmount(() => ended.abort())
  app.config.errorHandler = (error, _instance, place) => reportPageFailure(error, topPage.value, place)
  const onRejection = (event: PromiseRejectionEvent) => {
    event.preventDefault()
    reportPageFailure(event.reason, topPage.value, 'promise')
  }
  addEventListener('unhandledrejection', onRejection, { signal: ended.signal })
  if (system !== 'web') void Phone.addListener('backButton', userGoesBack)

  useCommonStore(pinia).setFirstApp(true)
  const signedIn = restoreSession()
  if (signedIn) void loadIcons()
  const address = openedAddress()
  if (!address || !(signedIn || openToAll.test(address)) || !relaunch(address)) relaunch(`/${entryPage}`)
  syncAddress(ended.signal)
  const stopStatus = watch(() => !!topPage.value?.window.whiteStatus, setStatusText, { immediate: true })
  app.onUnmount(stopStatus)
  app.mount(root)
  const updateCheck = setTimeout(() => import('./utils/upgrade').then(({ check }) => check()), 4000)
  app.onUnmount(() => clearTimeout(updateCheck))
  watch(() => topPage.value?.component.value, fetchAhead, { once: true })
  return app
}

/** Pages that must open without a network, and the users' homes. */
const ahead = [
  'pages/common/emergency/index',
  'pages/common/operScan/common-scan',
  'pages/common/upgrade/index',
  'pages/index/index',
  'pages/cleaning/index',
]

/** Fetches in the background what the first page did without. */
function fetchAhead() {
  void loadIcons()
  // A development server would be busy with it for seconds.
  if (import.meta.env.PROD) for (const path of ahead) load(path).catch(() => {})
}
