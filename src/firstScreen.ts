// The sign-in page as plain markup. The build writes it into index.html, where it shows before the app's code is there.
import { createSSRApp, nextTick } from 'vue'
import { renderToString } from 'vue/server-renderer'
import App from './App.vue'
import { relaunch, setUpPages } from './framework/pages'
import signInPage from './pages/login/login.vue'
import { entryPage, homePages, pageTable } from './pageTable'
import { pinia } from './store'

export async function render() {
  const nothing = () => {}
  setUpPages({
    table: pageTable,
    home: entryPage,
    exits: homePages,
    load: async () => signInPage,
    onMissing: nothing,
    onLoadFailed: nothing,
    leaveApp: nothing,
  })
  relaunch(`/${entryPage}`)
  await nextTick()
  return renderToString(createSSRApp(App).use(pinia))
}
