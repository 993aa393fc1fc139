// Offers of the mall to its agents.
import { rounded } from '../money'
import { refuse } from '../server'
import { records, type World } from '../world'
import type { Offer } from './goods'
import { amountOf } from './order'

export interface Discount {
  id: number
  no: string
  schemeNo: string
  name: string
  /** 0 percents off, 1 a sum off, 2 a sum given back to the account for activities. */
  type: 0 | 1 | 2
  /**
   * A percentage when `type` is 0, otherwise a sum of money: 5 takes five percent off under type
   * 0, and 5 yuan under type 1.
   */
  amount: number
  /** 0 none, 1 the order's amount, 2 the number of devices. */
  limitType: 0 | 1 | 2
  /**
   * Compared with the number of devices when `limitType` is 2 and with the amount of the suited
   * lines otherwise, so 0 lets any order with a suited line through.
   */
  limitCount: number
  /** 0 all goods, 1 devices, 2 accessories, 3 consumables. */
  mallType: 0 | 1 | 2 | 3
  beginTime: string
  finishTime: string
  /** -1: as often as they like. */
  limitTimes: number
  balanceAccountFlag: 0 | 1
  profitAccountFlag: 0 | 1
  activityAccountFlag: 0 | 1
  content: string
}

/**
 * Read once when the module loads, so a process that runs past New Year keeps offers dated in the
 * old year.
 */
const year = new Date().getFullYear()
/**
 * `more` is spread last, so whatever an offer names replaces the default; `no` and `schemeNo` both
 * follow from the id, as HD2 and FA2 for 2.
 */
const discount = (id: number, name: string, more: Partial<Discount>): Discount => ({
  id,
  no: `HD${id}`,
  schemeNo: `FA${id}`,
  name,
  type: 1,
  amount: 0,
  limitType: 0,
  limitCount: 0,
  mallType: 0,
  beginTime: `${year}-01-01`,
  finishTime: `${year}-12-31`,
  limitTimes: -1,
  balanceAccountFlag: 1,
  profitAccountFlag: 1,
  activityAccountFlag: 0,
  content: '每笔订单限用一项优惠，不与其他优惠同时使用。',
  ...more,
})
export const discounts = records('discounts', () => [
  discount(1, '耗材满 200 减 30', { amount: 30, limitType: 1, limitCount: 200, mallType: 3 }),
  discount(2, '设备采购九五折', { type: 0, amount: 5, limitType: 2, limitCount: 5, mallType: 1, limitTimes: 3 }),
  discount(3, '全场满 1000 返 50', { type: 2, amount: 50, limitCount: 1000, activityAccountFlag: 1 }),
])
/** The offers that were used, each as often as it was. */
export const used = records('usedDiscounts', (): { userId: number; no: string }[] => [])

type Line = Offer & { count: number }
/**
 * `mallType` counts one higher than `spuType` because its 0 means all goods: 3 suits lines with
 * `spuType` 2.
 */
const suits =
  ({ mallType }: Discount) =>
  (line: Line) =>
    !mallType || line.spuType === mallType - 1
const isHard = ({ spuType }: Line) => spuType < 2

/** What is bought, apart by what it is paid from. */
export const splitOf = (lines: Line[]) => ({
  hard: amountOf(lines.filter(isHard)),
  consumables: amountOf(lines.filter(line => !isHard(line))),
})

/**
 * Only lines that the offer suits count towards its threshold. With offer 1, six rolls at 35.5
 * make 213 and reach 200, while five at 38 make 190 and do not, whatever devices are in the same
 * order.
 */
export function isUsable(world: World, userId: number, discount: Discount, lines: Line[]) {
  const suited = lines.filter(suits(discount))
  const times = used(world).filter(use => use.userId === userId && use.no === discount.no).length
  // Without a suited line the offer fails even if its threshold is 0. A negative `limitTimes`
  // skips the count of earlier uses.
  if (!suited.length || (discount.limitTimes >= 0 && times >= discount.limitTimes)) return false
  // Adds up pieces, not lines, and devices alone: two machines with ten batteries count as 2.
  const devices = suited.reduce((sum, { spuType, count }) => sum + (spuType ? 0 : count), 0)
  return (discount.limitType === 2 ? devices : amountOf(suited)) >= discount.limitCount
}

/** What an order costs with an offer, or without one. */
export function priced(world: World, userId: number, lines: Line[], schemeNo?: unknown) {
  const whole = splitOf(lines)
  const goodsMoney = rounded(whole.hard + whole.consumables)
  const discount = schemeNo
    ? (discounts(world).find(one => one.schemeNo === schemeNo) ?? refuse('优惠活动不存在'))
    : undefined
  if (discount && !isUsable(world, userId, discount, lines)) refuse('该订单不满足优惠活动的使用条件')
  const suited = splitOf(discount ? lines.filter(suits(discount)) : [])
  const base = rounded(suited.hard + suited.consumables)
  // Type 2 takes nothing off here; the offer is handed back in the result, so a caller can still
  // see which one applied.
  const off = !discount || discount.type === 2 ? 0 : discount.type ? discount.amount : (base * discount.amount) / 100
  // Capped at what the suited goods cost, so that a large sum off can't push the payment below
  // zero or eat into goods outside the offer.
  const discountMoney = rounded(Math.min(off, base))
  // The discount is shared in proportion to the suited amounts: 30 off 200 of hard goods and 100
  // of consumables gives 20 and 10. A base of 0 would divide by zero.
  const hardDiscountMoney = base ? rounded((discountMoney * suited.hard) / base) : 0
  // Taken as the remainder, not rounded by itself, so both shares add up to the whole discount: 10
  // shared one to two becomes 3.33 and 6.67.
  const consumablesDiscountMoney = rounded(discountMoney - hardDiscountMoney)
  const split = {
    hard: rounded(whole.hard - hardDiscountMoney),
    consumables: rounded(whole.consumables - consumablesDiscountMoney),
  }
  const payMoney = rounded(goodsMoney - discountMoney)
  return { goodsMoney, payMoney, discountMoney, hardDiscountMoney, consumablesDiscountMoney, split, discount }
}
