// A page that the user wants to leave while their work is on it: what is on its way is waited for, and what was entered
// and not sent is dropped only when they say so.
import { inject } from 'vue'
import { notSent } from '@/common/commonRequest'
import { showModal, showToast } from '@/framework/dialogs'
import { dropEntries, holdsWork, keepEntries } from '@/framework/entered'
import { onUserBack, pageKey, usePage } from '@/framework/page'
import { userGoesBack, type Page } from '@/framework/pages'

/** A change whose answer is still out. */
interface Sending {
  since: number
  answer: Promise<unknown>
  /** The user wants to go back once it has worked. */
  leaves?: boolean
}
const underWay = new WeakMap<Page, Sending>()
/** Pages that have sent something without an answer. */
export const unsure = new WeakSet<Page>()
/** So long, in milliseconds, nobody is asked whether they still want to wait. */
const patience = 10_000

/** Keeps a page that has sent something. Gives the answer, and whether the user wanted to leave meanwhile. */
export async function keepUntil<Data>(page: Page, answer: Promise<Data>) {
  const sending: Sending = { since: Date.now(), answer }
  underWay.set(page, sending)
  try {
    const data = await answer
    return { data, leaves: !!sending.leaves }
  } finally {
    if (underWay.get(page) === sending) underWay.delete(page)
  }
}

async function mayLeave(page: Page, content: string, cancelText: string, until?: Promise<unknown>) {
  if (!(await showModal({ title: '提示', content, cancelText, confirmText: '离开', owner: page, until }))) return
  // Others may have something to do when the user leaves.
  underWay.delete(page)
  dropEntries(page)
  userGoesBack()
}

/** "Back" waits for what the page keeps itself for, and after a while the user may leave without the answer. */
export function useWaiting() {
  const page = inject(pageKey)!
  const { later } = usePage()
  let stopWaiting = () => {}

  onUserBack(() => {
    const sending = underWay.get(page)
    if (!sending) return
    if (!sending.leaves) showToast('正在提交，请稍候')
    sending.leaves = true
    stopWaiting()
    stopWaiting = later(Math.max(0, sending.since + patience - Date.now()), () => {
      if (underWay.get(page) !== sending) return
      void mayLeave(page, '提交还没有结果，确定要离开吗？', '继续等待', sending.answer)
    })
    return false
  })
}

/** For what is sent in several steps, between them: who has left meanwhile has given up the rest, and hears so. */
export function useNextStep(doing: string) {
  const { isOpen } = usePage()
  return () => {
    if (isOpen()) return Promise.resolve()
    showToast(`已取消${doing}`)
    return Promise.reject<void>(notSent)
  }
}

/** For a form. Whatever is sent with `useSubmit` and closes its page has this already. */
export function useUnsent() {
  const page = inject(pageKey)!
  keepEntries(page)
  onUserBack(() => {
    if (underWay.has(page) || !holdsWork(page)) return
    const standing = unsure.has(page) ? '提交没有收到答复，可能已经成功' : '已填写的内容尚未提交'
    void mayLeave(page, `${standing}，确定要离开吗？`, '继续填写')
    return false
  })
  useWaiting()

  /** Asked before something else takes the place of what was entered. */
  async function mayDrop() {
    const content = '已填写的内容尚未提交，确定要放弃吗？'
    const question = { title: '提示', content, cancelText: '继续填写', confirmText: '放弃', owner: page }
    if (holdsWork(page) && !(await showModal(question))) return false
    dropEntries(page)
    return true
  }
  return { mayDrop }
}
