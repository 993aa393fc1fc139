// Pays with another app on the phone. Android only: native/android holds the other side.
import { Capacitor, registerPlugin } from '@capacitor/core'
import { parseJson } from './storage'

interface Payment {
  /** Settles when the user comes back from the other app. */
  pay(order: { orderInfo: object }): Promise<void>
}
const payment = registerPlugin<Payment>('Payment')

export interface PaymentFailure {
  code: number
  errMsg: string
}
/** The user has left the payment. */
export const paymentLeft = -2
/** The other app is not on the phone. */
export const payerMissing = -8

export const paymentProviders = () => (Capacitor.isPluginAvailable('Payment') ? ['wxpay'] : [])

/** Pays what the servers have prepared. Nothing comes back when it was paid. */
export async function payByWeChat(orderInfo: object | string): Promise<PaymentFailure | undefined> {
  try {
    await payment.pay({ orderInfo: typeof orderInfo === 'string' ? (parseJson<object>(orderInfo) ?? {}) : orderInfo })
  } catch (failure) {
    const { code, message } = failure as Error & { code?: string }
    return { code: Number(code ?? -1), errMsg: message }
  }
}
