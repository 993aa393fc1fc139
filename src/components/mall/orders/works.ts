import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { showMessage } from '@/framework/dialogs'

/** Whether the servers have done what was asked. If not, the user learns why; the text stands where no answer came. */
export async function works(asked: Promise<Reply<Envelope>>, failed: string) {
  try {
    await dataOf(asked, failed)
    return true
  } catch (failure) {
    showMessage(failure instanceof Refusal ? failure.message : failed, 'fail')
    return false
  }
}
