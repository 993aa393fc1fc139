// The ways to pay, by the numbers under which orders and servers know them. The servers may offer others: what does not
// stand here can't be chosen.

/** How the money reaches the mall. */
interface Settlement {
  /** What the page that follows says: paid, still to be transferred, or settled. */
  finish: 0 | 1 | 2
  /** What pays an order that is there already. */
  again?: 'aliPayAgain' | 'offlinePayAgain'
  /** The servers refuse in markup, with the figures that the buyer needs. */
  explains?: true
}
export const inAlipay = { finish: 0, again: 'aliPayAgain' } satisfies Settlement
export const byTransfer = { finish: 1, again: 'offlinePayAgain' } satisfies Settlement
const fromAccount: Settlement = { finish: 2 }
const fromBalance: Settlement = { finish: 2, explains: true }

export interface Way {
  name: string
  icon: string
  colour: string
  /** What sends a new order: the servers make it while they prepare or take the payment. */
  endpoint: 'aliPay' | 'offlinePay' | 'monthPay' | 'balancePay' | 'profitBalancePay' | 'activityBalancePay'
  settled: Settlement
  /** An agent's own: what their customers confirm is paid from the balance instead. */
  ownOrdersOnly?: true
}
export const payWays: Record<number, Way | undefined> = {
  1: { name: '支付宝', icon: 'icon-zhifubao', colour: '#00abef', endpoint: 'aliPay', settled: inAlipay },
  2: { name: '线下付款', icon: 'icon-xianxiazhifu', colour: '#e2aa47', endpoint: 'offlinePay', settled: byTransfer },
  3: { name: '月结付款', icon: 'icon-yuejiefukuan', colour: '#6c9ed4', endpoint: 'monthPay', settled: fromAccount },
  4: { name: '余额支付', icon: 'icon-yue', colour: '#5dbb80', endpoint: 'balancePay', settled: fromBalance },
  5: {
    name: '分润支付',
    icon: 'icon-xianxiafukuan',
    colour: '#00abef',
    endpoint: 'profitBalancePay',
    settled: fromAccount,
    ownOrdersOnly: true,
  },
  6: {
    name: '活动金支付',
    icon: 'icon-qian',
    colour: '#f8b43a',
    endpoint: 'activityBalancePay',
    settled: fromAccount,
    ownOrdersOnly: true,
  },
}
export const alipay = 1
export const transfer = 2
export const monthly = 3
export const balance = 4
