// Monthly bills: what somebody has ordered on account within a month, and how it is repaid.
import { accounts, type Account } from '../people/accounts'
import { centsOf, total, yuan } from '../money'
import { refuse } from '../server'
import { records, type World } from '../world'
import { deleted, monthly, toLeave, received, type MallOrder, type Repayment } from './order'
import { mallOrders } from './orders'

const [running, billing, billed, toPay, settled] = [0, 1, 2, 3, 4]

interface Kept {
  billNo: string
  userId: number
  /** Such as 202603. */
  billPeriod: string
  billState: number
  /** When the month is billed. */
  billTime: number
  /** Until when the buyer has to look at it. */
  billUpdateTime: number
}
export interface Bill extends Kept {
  orders: MallOrder[]
}

const day = 86_400_000
const kept = records('bills', () => new Map<string, Kept>())

const periodOf = (time: number) => {
  const date = new Date(time)
  return `${date.getFullYear()}${String(date.getMonth() + 1).padStart(2, '0')}`
}

/** Cancelled orders don't count; received ones do, even if the buyer has deleted them since. */
const isOnBill = ({ paymentType, orderState, details }: MallOrder) =>
  paymentType === monthly &&
  ((orderState >= toLeave && orderState <= received) || (orderState === deleted && details.some(({ state }) => state)))

const amount = (orders: readonly MallOrder[]) => yuan(total(orders, ({ payMoney }) => centsOf(payMoney)))
export const openOrders = ({ orders }: Bill) => orders.filter(({ repayment }) => !repayment)
/** The latest first. */
export const repaymentsOf = ({ orders }: Bill) =>
  [...new Set(orders.flatMap(({ repayment }) => repayment ?? []))].sort((a, b) => b.payTime - a.payTime)

/** Pays for some orders of a bill. */
function repay(world: World, { billState }: Kept, orders: MallOrder[], more: Partial<Repayment> = {}) {
  const id = world.nextId()
  const repayment: Repayment = {
    id,
    payType: billState === running ? 0 : 1,
    payState: 0,
    payTime: Date.now(),
    payMoney: amount(orders),
    payIdentifier: `ZD${id}`,
    ...more,
  }
  for (const order of orders) order.repayment = repayment
  return repayment
}
function settle(bill: Bill) {
  if (bill.billState === toPay && bill.orders.every(({ repayment }) => repayment?.payState === 0))
    bill.billState = settled
}

/** A bill as it stands when the mall first hears of it: of older months nothing is left to pay. */
function begun(world: World, { userId, orderTime }: MallOrder, orders: MallOrder[]): Kept {
  const billPeriod = periodOf(orderTime)
  const date = new Date(orderTime)
  const billTime = new Date(date.getFullYear(), date.getMonth() + 1, 1).getTime()
  const isRunning = billTime > Date.now()
  const isLast = periodOf(billTime) === periodOf(Date.now())
  // Companies without anybody who signs in owe for a while.
  const isOwed = userId < 0 && Date.now() - billTime < 120 * day
  const bill = {
    billNo: `ZD${billPeriod}${String(userId).replace('-', '0')}`,
    userId,
    billPeriod,
    billState: isRunning ? running : isOwed ? toPay : isLast ? billed : settled,
    billTime,
    billUpdateTime: Math.max(billTime, isLast ? Date.now() : 0) + 5 * day,
  }
  const open = orders.filter(({ repayment }) => !repayment)
  if (bill.billState === settled && open.length)
    repay(world, bill, open, { payTime: Math.min(billTime + 8 * day, Date.now()) })
  return bill
}

/** All bills, the latest month first. */
export function bills(world: World): Bill[] {
  const groups = new Map<string, MallOrder[]>()
  for (const order of mallOrders(world).filter(isOnBill)) {
    const key = `${periodOf(order.orderTime)} ${order.userId}`
    groups.set(key, [...(groups.get(key) ?? []), order])
  }
  return [...groups]
    .map(([key, orders]) => {
      const known = kept(world).get(key) ?? begun(world, orders[0], orders)
      kept(world).set(key, known)
      if (known.billState === running && known.billTime <= Date.now()) {
        known.billState = billing
        world.later('the month is billed', () => (known.billState = billed), 10_000)
      }
      return Object.assign(known, { orders })
    })
    .sort((a, b) => b.billPeriod.localeCompare(a.billPeriod))
}

/** Administrators also see the bills of those who order for the same company. */
export function billsSeenBy(world: World, account: Account) {
  const { enterpriseType, propertyId, roleType } = account
  const colleagues = accounts(world).filter(
    one =>
      roleType === 0 && one.enterpriseType === enterpriseType && one.propertyId === propertyId && one.roleType === 1,
  )
  const holders = [account, ...colleagues].map(({ userId }) => userId)
  return bills(world).filter(({ userId }) => holders.includes(userId))
}

/** How many of somebody's own bills wait for them. */
export const billsWaiting = (world: World, { userId }: Account) =>
  bills(world).filter(
    bill =>
      bill.userId === userId &&
      (bill.billState === billed || (bill.billState === toPay && openOrders(bill).length > 0)),
  ).length

export function confirmBill(bill: Bill) {
  if (bill.billState !== billed) refuse('账单状态已变更，请刷新后重试')
  bill.billState = toPay
  settle(bill)
}

/** What can be paid now; refuses an amount that the buyer has not seen. */
export function payable(bill: Bill, payMoney: unknown) {
  if (![running, toPay].includes(bill.billState)) refuse('账单状态已变更，请刷新后重试')
  const open = openOrders(bill)
  if (!open.length) refuse('该账单已无待还金额')
  if (centsOf(payMoney) !== centsOf(amount(open))) refuse('账单金额已更新，请刷新后重试')
  return open
}
/** Alipay says that they are paid. Whatever was paid twice goes back to the buyer. */
export function paidByAlipay(world: World, bill: Bill, orders: MallOrder[]) {
  const open = orders.filter(({ repayment }) => !repayment)
  if (open.length) repay(world, bill, open)
  settle(bill)
}
export function transferAnnounced(world: World, bill: Bill, orders: MallOrder[]) {
  const repayment = repay(world, bill, orders, { payState: 1 })
  world.later(
    'the transfer arrives',
    () => {
      repayment.payState = 0
      settle(bill)
    },
    30_000,
  )
  return repayment
}

/** The figures of a bill, as its holder sees them. */
export function figuresOf(bill: Bill) {
  const paid = (state: number) => bill.orders.filter(({ repayment }) => repayment?.payState === state)
  return {
    unPaidMoney: amount(openOrders(bill)),
    paidMoney: amount(paid(0)),
    paidConfirmationMoney: amount(paid(1)),
    orderCount: bill.orders.length,
  }
}
/** 0 to be repaid, 1 on its way, 2 repaid. */
export const repaymentState = ({ repayment }: MallOrder) => (!repayment ? 0 : repayment.payState ? 1 : 2)
export const billMoney = ({ orders }: Bill) => amount(orders)
