// Pays for orders and bills of the mall: the servers prepare the payment, or take it, and then the user pays. One payment is
// under way at a time.
import { inject, ref } from 'vue'
import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { keepUntil, useWaiting } from '@/composables/useUnsent'
import { masked, openLayer, showMessage, showToast } from '@/framework/dialogs'
import { pageKey } from '@/framework/page'
import type { Page } from '@/framework/pages'
import { hasAlipay, payByAlipay, type PaymentEnding } from '@/platform/payment'
import { useTriesStore } from '@/store/modules/tries'
import BalanceTip from './BalanceTip.vue'
import { showPayee, type PayeeAnswer } from './payee'
import { byTransfer, inAlipay, type Way } from './ways'

type Settled = Way['settled']
/** What the servers answer to the various requests. */
interface Prepared extends PayeeAnswer {
  /** For Alipay. */
  content?: string
  orderNo?: string
}
type Answer = Reply<Envelope<Prepared | string | null>>

/** The servers prepare a payment, or take it. Nothing when they won't, which the user knows by then. */
export async function prepare(
  page: Page,
  settled: Settled,
  send: () => Promise<Answer>,
): Promise<Prepared | undefined> {
  if (settled === inAlipay && !(await hasAlipay())) {
    return void showMessage('您的设备尚未安装支付宝', 'fail')
  }
  try {
    const { data } = await keepUntil(page, dataOf(send(), '付款失败'))
    return typeof data === 'string' ? { content: data } : (data ?? {})
  } catch (refusal) {
    if (!(refusal instanceof Refusal)) throw refusal
    if (settled.explains) await openLayer(BalanceTip, { html: refusal.message })
    else showMessage(refusal.message, 'fail')
  }
}

interface Payment {
  settled: Settled
  amount: number | string
  /** Names it until the mall has heard of the money. */
  due: string
  /** What the buyer is to transfer for. */
  of?: '订单' | '账单'
}
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))
const told: Record<PaymentEnding, string> = { paid: '支付成功', unpaid: '支付失败', unknown: '支付结果待确认' }

async function settle({ settled, due }: Payment, { content = '' }: Prepared) {
  let ending: PaymentEnding = 'paid'
  if (settled === inAlipay) {
    const giveUp = useTriesStore().notePayment(due)
    ending = await payByAlipay(content)
    if (ending === 'unpaid') giveUp()
    showToast(told[ending])
  }
  await masked(pause(500))
  return ending
}

/** The user pays what was prepared, and reads how it ended. */
export async function pay(page: Page, payment: Payment, prepared: Prepared): Promise<PaymentEnding> {
  if (payment.settled !== byTransfer) return (await keepUntil(page, settle(payment, prepared))).data
  // "Back" counts as read: the order is there all the same.
  await showPayee(prepared, payment.amount, payment.of)
  return 'paid'
}

/** One payment at a time: what is asked for meanwhile is not done. */
export function usePayment() {
  const page = inject(pageKey)!
  const paying = ref(false)
  useWaiting()

  async function alone<Result>(act: () => Promise<Result>) {
    if (paying.value) return
    paying.value = true
    try {
      return await act()
    } finally {
      paying.value = false
    }
  }
  return { page, paying, alone }
}
