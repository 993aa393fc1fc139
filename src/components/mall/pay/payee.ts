// To whom a buyer transfers the money.
import { openLayer } from '@/framework/dialogs'
import PaymentTip from './PaymentTip.vue'

interface Account {
  accountName?: string
  accountNo?: string
  accountBank?: string
}
export interface Payee extends Account {
  /** What the buyer quotes, so that the money finds its order. */
  payIdentifier?: string
}
/** As the servers name it when an order or bill is new, and when it is paid again. */
export interface PayeeAnswer {
  payIdentifier?: string | null
  mallPaymentAccount?: Account | null
  account?: Account | null
}

/** Shows it until the user has read it. */
export function showPayee({ payIdentifier, mallPaymentAccount, account }: PayeeAnswer, paid: '订单' | '账单' = '订单') {
  const payee: Payee = { ...(mallPaymentAccount ?? account), payIdentifier: payIdentifier ?? '' }
  return openLayer(PaymentTip, { payee, paid })
}
