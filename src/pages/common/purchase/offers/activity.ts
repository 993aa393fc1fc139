// Offers of the mall, and how they read.

export interface Activity {
  id: number | string
  no: string
  schemeNo: string
  name: string
  /** 0 percents off, 1 a sum off, 2 a sum given back. */
  type: number
  amount: number
  /** What it counts from: 0 anything, 1 the order's amount, 2 the number of devices. */
  limitType: number
  limitCount: number
  mallType: number
  beginTime: string
  finishTime: string
  /** -1: as often as one likes. */
  limitTimes: number
  balanceAccountFlag: number
  profitAccountFlag: number
  activityAccountFlag: number
  content: string
  /** 1: fits the order for which it was asked. */
  isUse?: number
}

const kinds = ['全品类', '设备', '配件', '耗材']

/** The words of an offer's card. */
export function activityTexts(activity: Activity) {
  const { type, amount, limitType, limitCount, mallType, limitTimes } = activity
  const category = kinds[Number(mallType)] ?? ''
  const thresholds = [
    ['无门槛', `订单满${limitCount}元`, `设备满${limitCount}台`][Number(limitType)],
    Number(limitType) === 0 ? '无门槛' : `满${limitCount}元`,
    `满${limitCount}元`,
  ]
  const accounts = [
    Number(activity.balanceAccountFlag) === 1 && '余额账户',
    Number(activity.profitAccountFlag) === 1 && '分润账户',
    Number(activity.activityAccountFlag) === 1 && '活动金账户',
  ]
  return {
    amount: [`${amount}%OFF`, `立减${amount}元`, `返送${amount}元`][Number(type)],
    threshold: thresholds[Number(type)],
    category,
    scope: Number(mallType) === 0 ? category : `购买${category}专用类`,
    usage: Number(limitTimes) === -1 ? '不限' : `限使用${limitTimes}次`,
    accounts: `限${accounts.filter(Boolean).join('、')}使用`,
  }
}

/** What the servers make of an order with an offer. */
export interface Discount {
  payMoney: number
  /** All of it, and its parts. */
  discountMoney: number
  hardDiscountMoney: number
  consumablesDiscountMoney: number
}
export interface ChosenActivity extends Discount {
  activityNo: string
  schemeNo: string
  /** Of its record. */
  activityId: Activity['id']
}
