// The system may end the app in the background, and unsent forms with it: the next start tells the user.
import { watch } from 'vue'
import { inForeground } from '@/platform/foreground'
import { ownValue } from '@/platform/storage'
import { showModal } from './dialogs'
import { holdsWork } from './entered'
import { pageStack, type Page } from './pages'

const unsentForms = ownValue<string[]>('unsentForms')
const forms = new WeakSet<Page>()
export const noteForm = (page: Page) => void forms.add(page)

/** The titles of the forms that hold work. */
const unsent = () => pageStack.filter(page => forms.has(page) && holdsWork(page)).map(({ window }) => window.title)

/** Keeps a note of them while the app is in the background. Returns how to tell of those from before this start. */
export function noteUnsentForms() {
  const lost = unsentForms.read()
  unsentForms.write()
  const note = () => {
    const titles = inForeground.value ? [] : unsent()
    unsentForms.write(titles.length ? titles : undefined)
  }
  // The page may end right after it has been hidden.
  const stop = watch(() => [inForeground.value, ...pageStack], note, { flush: 'sync' })
  function tell() {
    if (!lost) return
    const content = `应用关闭时，“${lost.join('”、“')}”尚未提交完成，填写的内容没有保留`
    void showModal({ title: '提示', content, showCancel: false, confirmText: '知道了' })
  }
  return { tell, stop }
}
