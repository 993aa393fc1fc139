// To whom a buyer transfers the money.
import { openLayer } from '@/framework/dialogs'
import { topPage, type Page } from '@/framework/pages'
import PaymentTip from './PaymentTip.vue'

interface Account {
  accountName?: string | null
  accountNo?: number | string | null
  accountBank?: string | null
}
export interface Payee extends Account {
  /** What the buyer quotes, so that the money finds its order. */
  payIdentifier: string
}
/** As the servers name it when an order or bill is new, and when it is paid again. */
export interface PayeeAnswer {
  payIdentifier?: string | null
  mallPaymentAccount?: Account | null
  account?: Account | null
}

/** The account that a page has shown last: it stands for one that an answer lacks. */
const shownOn = new WeakMap<Page, Account>()

/** Shows it until the user has read it. */
export function showPayee(answer: PayeeAnswer, amount: number | string, paid: '订单' | '账单' = '订单') {
  const page = topPage.value!
  const account = answer.mallPaymentAccount ?? answer.account ?? shownOn.get(page) ?? {}
  shownOn.set(page, account)
  const payee: Payee = { ...account, payIdentifier: answer.payIdentifier ?? '' }
  return openLayer(PaymentTip, { payee, amount, paid })
}
