import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { showMessage } from '@/framework/dialogs'

/** Whether the servers have done what was asked. If they refuse, the user learns why; a lost answer says neither. */
export async function works(asked: Promise<Reply<Envelope>>, failed: string) {
  try {
    await dataOf(asked, failed)
    return true
  } catch (failure) {
    if (failure instanceof Refusal) showMessage(failure.message, 'fail')
    return false
  }
}
