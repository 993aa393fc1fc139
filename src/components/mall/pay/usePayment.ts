// Pays for orders and bills of the mall. An order comes into being while the servers prepare its payment: so one payment
// is under way at a time, and until it has ended the page takes neither taps nor "back".
import { ref } from 'vue'
import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { masked, openLayer, showMessage, showToast } from '@/framework/dialogs'
import { onUserBack } from '@/framework/page'
import { hasAlipay, payByAlipay } from '@/platform/payment'
import BalanceTip from './BalanceTip.vue'
import { showPayee, type PayeeAnswer } from './payee'
import { alipay, balance, transfer } from './ways'

/** What the servers answer to the various requests. */
interface Prepared extends PayeeAnswer {
  /** For Alipay. */
  content?: string
  orderNo?: string
}
export interface Ending {
  /** False: the order is there, but the user has left Alipay without paying. */
  paid: boolean
  orderNo?: string
}

interface Asked {
  way: number
  /** The servers prepare the payment, or take it. */
  send(): Promise<Reply<Envelope<Prepared | string | null>>>
  /** They have done so; the user may still have to pay. */
  placed?(): unknown
  /** What the buyer is to transfer for. */
  of?: '订单' | '账单'
}

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

/** Pays, and says how it ended; nothing when it was refused, which the user knows by then. */
export async function pay({ way, send, placed, of }: Asked): Promise<Ending | undefined> {
  if (way === alipay && !(await hasAlipay())) {
    return void showMessage('您的设备尚未安装支付宝', 'fail')
  }
  let answer: Prepared
  try {
    const data = await masked(dataOf(send(), '付款失败'))
    answer = typeof data === 'string' ? { content: data } : (data ?? {})
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal
    if (way === balance) await openLayer(BalanceTip, { html: refusal.message })
    else showMessage(refusal.message, 'fail')
    return
  }
  void placed?.()
  if (way === transfer) {
    // "Back" counts as read: the order is there all the same.
    await showPayee(answer, of)
    return { paid: true }
  }
  const paid = way !== alipay || (await payByAlipay(answer.content ?? ''))
  if (way === alipay) showToast(paid ? '支付成功' : '支付失败', { duration: 3000 })
  await masked(pause(500))
  return { paid, orderNo: answer.orderNo }
}

/** One payment at a time: what is asked for meanwhile is not done. */
export function usePayment() {
  const paying = ref(false)
  onUserBack(() => !paying.value)

  async function alone<Result>(act: () => Promise<Result>) {
    if (paying.value) return
    paying.value = true
    try {
      return await act()
    } finally {
      paying.value = false
    }
  }
  return { paying, alone }
}
