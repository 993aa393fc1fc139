// The orders of the mall: what property companies and agents have bought, from the payment to the receipt. Work orders,
// bills and collections point to these records by their number.
import type { Account } from '../people/accounts'
import { refuse } from '../server'
import { sitesOf } from '../sites/sites'
import { records, type World } from '../world'
import { ownCompany } from './companies'
import {
  cancelled,
  monthly,
  newOrder,
  shipped,
  signed,
  toConfirm,
  toLeave,
  toPay,
  toShip,
  trace,
  type MallOrder,
  type Purchase,
} from './order'
import { sampleOrders } from './sampleOrders'

const kept = records('mallOrders', sampleOrders)

/** All orders, the newest first. Those that nobody paid in time are cancelled. */
export function mallOrders(world: World) {
  const all = kept(world)
  for (const order of all) {
    if (order.orderState === toPay && order.endEffectiveTime <= Date.now()) order.orderState = cancelled
  }
  return all
}
export const orderBy = (world: World, orderNo: unknown) =>
  mallOrders(world).find(order => order.orderNo === String(orderNo)) ?? refuse('订单不存在')

/**
 * Somebody orders. What is paid by Alipay or by transfer then waits for `paid`; for everything else the money must have
 * been taken before.
 */
export function placeOrder(world: World, purchase: Purchase) {
  const order = newOrder(world, purchase)
  mallOrders(world).unshift(order)
  if (order.paymentType === 2 && order.orderState === toPay) transferred(world, order)
  if (order.orderState === toLeave) goesOut(world, order)
  return order
}

/** Paying a pre-order makes a new order, each time: only the word of the buyer's phone then removes the pre-order. */
export function orderAsBefore(world: World, buyer: Account, orderNo: unknown) {
  const before = orderBy(world, orderNo)
  if (before.userId !== buyer.userId) refuse('订单不存在')
  if (before.orderState !== toConfirm) refuse('该预订单已处理')
  const { districtId, orderDetailOutput: goods, mallShippingAddress: address, paymentType, memo } = before
  const { postageMoney, discountMoney, saleCompany } = before
  const money = { postageMoney, discountMoney, saleCompany }
  before.isPaid = true
  return placeOrder(world, { buyer, districtId, goods, address, paymentType, memo, ...money })
}

/** The money is there. */
export function paid(world: World, order: MallOrder) {
  if (order.orderState !== toPay) return
  order.orderState = toLeave
  goesOut(world, order)
}
export const transferred = (world: World, order: MallOrder) =>
  world.later('the transfer arrives', () => paid(world, order), 30_000)

/** Who sells to property companies works in the app; what agents buy comes from a warehouse that does not. */
function goesOut(world: World, order: MallOrder) {
  trace(order, 0, '订单已生成，等待出库')
  if (order.districtId) return
  world.later(
    'the warehouse ships',
    () => {
      if (order.orderState !== toLeave) return
      trace(order, 1, '商品已出库')
      sent(world, order, { sendMode: 0, logisticsName: '顺丰速运', logisticsOrderNo: `SF${order.id}` })
    },
    30_000,
  )
}

/** It is on its way, with a courier whose every step the mall hears of, or with somebody who still has to set off. */
export function sent(
  world: World,
  order: MallOrder,
  by: Partial<Pick<MallOrder, 'sendMode' | 'logisticsName' | 'logisticsOrderNo' | 'logisticsSelfNo' | 'mobile'>>,
  pictures: string[] = [],
) {
  Object.assign(order, by, { orderState: shipped, logisticsState: by.sendMode ? 2 : null })
  trace(order, 2, '商家已发货', pictures)
  if (by.sendMode) return
  const steps = [
    [3, '快件已被揽收'],
    [4, '快件已到达【杭州转运中心】'],
    [6, '快递员正在派送，请保持电话畅通'],
    [7, '快件已签收，签收人：前台'],
  ] as const
  const go = ([[state, memo], ...rest]: readonly (typeof steps)[number][]) =>
    world.later(
      'the courier moves on',
      () => {
        if (order.orderState !== shipped) return
        trace(order, state, memo)
        if (state === 7) order.orderState = signed
        else go(rest)
      },
      20_000,
    )
  go(steps)
}

export const isBuyer = (order: MallOrder, { userId }: Account) => order.userId === userId
const isAgent = ({ enterpriseType }: Account) => enterpriseType === 1
/** 0: may handle the orders of other agents; 1: may only watch them. */
export const authorityOf = ({ roleType }: Account) => (roleType === 0 ? 0 : 1)

/** Orders of property companies, at the sites that an agent looks after. */
export function customerOrders(world: World, account: Account) {
  if (!isAgent(account)) return []
  const own = new Set(sitesOf(world, account).map(({ id }) => id))
  return mallOrders(world).filter(({ districtId }) => districtId !== null && own.has(districtId))
}
/** Orders of the agents below an agent. */
export const agentOrders = (world: World, account: Account) =>
  isAgent(account)
    ? mallOrders(world).filter(({ districtId, agentId }) => districtId === null && agentId !== ownCompany.agentId)
    : []

/** Whether somebody may ship an order, or only see it. */
export function sells(world: World, order: MallOrder, account: Account): 'ships' | 'sees' | undefined {
  if (customerOrders(world, account).includes(order)) return 'ships'
  if (agentOrders(world, account).includes(order)) return authorityOf(account) === 0 ? 'ships' : 'sees'
}

/** How many orders wait for somebody, by the tile that leads to them. */
export function ordersWaiting(world: World, account: Account): Record<string, number> {
  const inState = (orders: MallOrder[], ...states: number[]) =>
    orders.filter(({ orderState }) => states.includes(orderState)).length
  const own = mallOrders(world).filter(order => isBuyer(order, account))
  return {
    我的订单: inState(own, toConfirm, toPay),
    代理订单: authorityOf(account) === 0 ? inState(agentOrders(world, account), toLeave, toShip) : 0,
    客户订单: inState(customerOrders(world, account), toLeave, toShip),
  }
}

/** Only what is not paid yet can be taken back without returning money. */
const canCancel = ({ orderState, paymentType, repayment }: MallOrder) =>
  orderState === toPay || (orderState === toLeave && paymentType === monthly && !repayment)

/** An order as the app gets it. */
export const shown = (order: MallOrder) => ({
  ...order,
  orderDetailOutput: order.orderDetailOutput.map(line => ({ ...line, skuStatus: line.status })),
  cancelButton: canCancel(order),
  certificateButton: [shipped, signed].includes(order.orderState),
  details: undefined,
  isPaid: undefined,
  repayment: undefined,
})
