// The ways to pay, by the numbers under which orders and servers know them.

interface Way {
  name: string
  icon: string
  colour: string
  /** What sends a new order: the servers make it while they prepare or take the payment. */
  endpoint: 'aliPay' | 'offlinePay' | 'monthPay' | 'balancePay' | 'profitBalancePay' | 'activityBalancePay'
  /** What the page that follows says: paid, still to be transferred, or settled. */
  finish: 0 | 1 | 2
}
export const payWays: Record<number, Way | undefined> = {
  1: { name: '支付宝', icon: 'icon-zhifubao', colour: '#00abef', endpoint: 'aliPay', finish: 0 },
  2: { name: '线下付款', icon: 'icon-xianxiazhifu', colour: '#e2aa47', endpoint: 'offlinePay', finish: 1 },
  3: { name: '月结付款', icon: 'icon-yuejiefukuan', colour: '#6c9ed4', endpoint: 'monthPay', finish: 2 },
  4: { name: '余额支付', icon: 'icon-yue', colour: '#5dbb80', endpoint: 'balancePay', finish: 2 },
  5: { name: '分润支付', icon: 'icon-xianxiafukuan', colour: '#00abef', endpoint: 'profitBalancePay', finish: 2 },
  6: { name: '活动金支付', icon: 'icon-qian', colour: '#f8b43a', endpoint: 'activityBalancePay', finish: 2 },
}
export const alipay = 1
export const transfer = 2
export const monthly = 3
export const balance = 4
