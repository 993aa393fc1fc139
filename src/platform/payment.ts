// Pays with another app on the phone: native/android holds the other side.
import { App as Phone } from '@capacitor/app'
import { Capacitor, registerPlugin } from '@capacitor/core'
import { watch } from 'vue'
import { inForeground } from './foreground'
import { isInstalled, openAddress } from './launcher'
import { parseJson } from './storage'
import { system } from './system'

interface Payment {
  /** With WeChat. Settles when the user comes back from the other app. */
  pay(order: { orderInfo: object }): Promise<void>
  /** Fails unless it was paid, with Alipay's own number for the ending as `code`. */
  payByAlipay(order: { orderInfo: string }): Promise<void>
}
// In a browser that tries the app, the stand-ins play the other apps.
const inBrowser = import.meta.env.DEV ? { web: () => import('../../sandbox/paymentApps') } : {}
const payment = registerPlugin<Payment>('Payment', inBrowser)

export interface PaymentFailure {
  code: number
  errMsg: string
}
/** The user has left the payment. */
export const paymentLeft = -2
/** The other app is not on the phone. */
export const payerMissing = -8
/** They came back without a result: it may have been made all the same. */
export const paymentUnknown = -9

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

/** Whether the user can pay with Alipay. */
export const hasAlipay = async () =>
  system === 'ios' ? isInstalled('alipay://') : Capacitor.isPluginAvailable('Payment')

/** Unknown: it may have been made all the same, and only the servers can tell. */
export type PaymentEnding = 'paid' | 'unpaid' | 'unknown'
/** By Alipay's numbers; all others mean that nothing was paid. */
const endings: Record<string, PaymentEnding | undefined> = { 9000: 'paid', 8000: 'unknown', 6004: 'unknown' }
const endingOf = (status?: number | string) => (status ? (endings[status] ?? 'unpaid') : 'unknown')

/** Hands an order over to Alipay, and waits for the user to come back. */
export async function payByAlipay(orderInfo: string): Promise<PaymentEnding> {
  if (system === 'ios') return payOnIphone(orderInfo)
  try {
    await payment.payByAlipay({ orderInfo })
    return 'paid'
  } catch (failure) {
    return endingOf((failure as { code?: string }).code)
  }
}

/** On an iPhone, Alipay is opened by an address and answers by one. Info.plist holds the app's own. */
async function payOnIphone(dataString: string) {
  const order = { requestType: 'SafePay', fromAppUrlScheme: 'velmoraclean', dataString }
  let isOut = false
  let stopWatching = () => {}
  let answer = (_ending: PaymentEnding) => {}
  const answered = new Promise<PaymentEnding>(resolve => (answer = resolve))
  const listener = await Phone.addListener('appUrlOpen', ({ url }) => {
    const [, result] = url.match(/^velmoraclean:\/\/safepay\/\?(.*)/) ?? []
    // The phone keeps an answer until somebody listens: one that comes now belongs to a payment before.
    if (!result || !isOut) return
    const { memo } = parseJson<{ memo?: { ResultStatus?: number | string } }>(decodeURIComponent(result)) ?? {}
    answer(endingOf(memo?.ResultStatus))
  })
  isOut = await openAddress(`alipay://alipayclient/?${encodeURIComponent(JSON.stringify(order))}`)
  if (isOut) {
    // Who comes back past Alipay's own button brings no answer; one may be on its way still.
    stopWatching = watch(inForeground, isBack => isBack && setTimeout(() => answer('unknown'), 1000))
  } else answer('unpaid')
  return answered.finally(() => {
    stopWatching()
    void listener.remove()
  })
}
