// Changes that must not happen twice, such as orders and payments. When the answer to one is lost, nobody knows whether
// the servers have made it: the user reads just that, and is asked before the same kind of change goes out again.
import { showChoice, showModal, takeToastBack } from '@/framework/dialogs'
import { pinia } from '@/store'
import { useTriesStore } from '@/store/modules/tries'
import { getDate } from '@/utils'
import { notSent, Refusal, sessionEnded } from './commonRequest'

/** Leads to where the change would stand, if that is not where the user comes from. */
type Show = (() => unknown) | undefined

/** What was sent may have moved on since, to another tab than the one that opens. */
const doubt = (show: Show) => `没有收到答复，可能已经成功。请先核对${show ? '（各状态都要查看）' : ''}，以免重复。`

/** When it was sent, with the day unless that is today. */
export const sentTime = (at: number) =>
  getDate(at, getDate(at, 'date') === getDate(Date.now(), 'date') ? 'time' : 'y-m-d h:m')

/** Whether something may go out; who has done the same without an answer is asked. */
export async function mayGoOut(what: string, show?: Show) {
  const at = useTriesStore(pinia).sentAt(what)
  if (!at) return true
  const content = `${sentTime(at)} 的提交${doubt(show)}确定要再次提交吗？`
  const again = await showChoice({ content, cancelText: show ? '先核对' : '取消', confirmText: '再次提交' })
  if (again === false) show?.()
  return !!again
}

/**
 * Sends a change. `what` names its kind, and where money is concerned its number, never its content: who has mended a word
 * sends the same.
 */
export async function once<Answer>(what: string, send: () => Promise<Answer>, show?: Show): Promise<Answer> {
  if (!(await mayGoOut(what, show))) return Promise.reject<Answer>(notSent)
  const tries = useTriesStore(pinia)
  const before = tries.sentAt(what)
  const settle = tries.note(what)
  try {
    const answer = await send()
    settle()
    return answer
  } catch (failure) {
    if (failure instanceof Refusal || failure === sessionEnded) settle()
    else if (failure === notSent) tries.set(what, before)
    else if (tries.sentAt(what)) {
      // Its user is still signed in. It is not the network that the user has to know of.
      takeToastBack()
      const [showCancel, confirmText] = show ? [true, '先核对'] : [false, '知道了']
      const question = { content: `提交${doubt(show)}`, showCancel, cancelText: '知道了', confirmText }
      void showModal(question).then(yes => yes && show?.())
    }
    throw failure
  }
}
