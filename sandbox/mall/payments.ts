// How money reaches the mall. For Alipay the mall prepares a payment, the user makes it on the phone, and Alipay then
// tells the mall.
import type { Call } from '../server'
import { records } from '../world'

/** What follows when the money is there, by the number under which it was asked for. */
export const alipayPayments = records('alipayPayments', (): Record<string, () => void> => ({}))

/** What Alipay needs to know, as the phone hands it over. */
export function alipayOrder({ world, origin }: Call, tradeNo: string, amount: number, paid: () => void) {
  alipayPayments(world)[tradeNo] = paid
  return new URLSearchParams({
    app_id: '2021000000000000',
    method: 'alipay.trade.app.pay',
    biz_content: JSON.stringify({ out_trade_no: tradeNo, total_amount: amount.toFixed(2), subject: 'Velmora商城' }),
    notify_url: `${origin}/alipay/notify?out_trade_no=${encodeURIComponent(tradeNo)}`,
    sign: 'stand-in',
  }).toString()
}

/** Where buyers transfer to. */
export const payeeAccount = {
  accountName: '维莫拉智能科技有限公司',
  accountNo: '3301040160012345678',
  accountBank: '中国工商银行杭州高新支行',
}
