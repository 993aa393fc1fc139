// Pays for orders and bills of the mall. An order comes into being while the servers prepare its payment: so one payment
// is under way at a time, and until it has ended the page takes neither taps nor "back".
import { ref } from 'vue'
import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { masked, openLayer, showMessage, showToast } from '@/framework/dialogs'
import { onUserBack } from '@/framework/page'
import { hasAlipay, payByAlipay, type PaymentEnding } from '@/platform/payment'
import { usePaymentsStore, type Due } from '@/store/modules/payments'
import { dueOf, toPay } from '../orders/order'
import BalanceTip from './BalanceTip.vue'
import { showPayee, type PayeeAnswer } from './payee'
import { byTransfer, inAlipay, type Way } from './ways'

/** What the servers answer to the various requests. */
interface Prepared extends PayeeAnswer {
  /** For Alipay. */
  content?: string
  orderNo?: string
}
export interface Ending {
  /** The order is there, however it ended. */
  payment: PaymentEnding
  orderNo?: string
}

interface Asked {
  settled: Way['settled']
  amount: number | string
  /** The servers prepare the payment, or take it. */
  send(): Promise<Reply<Envelope<Prepared | string | null>>>
  /** They have done so; the user may still have to pay. */
  placed?(): unknown
  /** What is paid for, as it stands before; a new order is known by the answer only. */
  due?: Due
  /** What the buyer is to transfer for. */
  of?: '订单' | '账单'
}

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
const told: Record<PaymentEnding, string> = { paid: '支付成功', unpaid: '支付失败', unknown: '支付结果待确认' }

/** Pays, and says how it ended; nothing when it was refused, which the user knows by then. */
export async function pay({ settled, amount, send, placed, due, of }: Asked): Promise<Ending | undefined> {
  if (settled === inAlipay && !(await hasAlipay())) {
    return void showMessage('您的设备尚未安装支付宝', 'fail')
  }
  let answer: Prepared
  try {
    const data = await masked(dataOf(send(), '付款失败'))
    answer = typeof data === 'string' ? { content: data } : (data ?? {})
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal
    if (settled.explains) await openLayer(BalanceTip, { html: refusal.message })
    else showMessage(refusal.message, 'fail')
    return
  }
  void placed?.()
  const { orderNo } = answer
  if (settled === byTransfer) {
    // "Back" counts as read: the order is there all the same.
    await showPayee(answer, amount, of)
    return { payment: 'paid' }
  }
  let payment: PaymentEnding = 'paid'
  if (settled === inAlipay) {
    payment = await payByAlipay(answer.content ?? '')
    const paidFor = due ?? dueOf({ orderNo: orderNo ?? '', orderState: toPay })
    if (payment !== 'unpaid') usePaymentsStore().expect(paidFor, payment === 'paid')
    showToast(told[payment])
  }
  await masked(pause(500))
  return { payment, orderNo }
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
