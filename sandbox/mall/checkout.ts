// Turns chosen lines of a cart into an order. The mall computes every amount itself, and takes no order that was made
// with others in mind.
import type { Account } from '../people/accounts'
import { refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { records, type World } from '../world'
import { addresses } from './addresses'
import { draw, mustSuffice, purses, walletOf } from './balances'
import { goodsFor, linesOf, takeOut } from './carts'
import { priced, used } from './discounts'
import { skus, spus } from './goods'
import { monthly, type MallOrder, type OrderLine } from './order'
import { orderAsBefore, orderBy, placeOrder } from './orders'

/** Who has not paid an earlier month's bill, and so can't have more put on the next. */
export const overdue = records('overdueBuyers', () => [23])

/** The companies for which agents buy, by user id. */
export const buyCompanies = records('buyCompanies', (): Record<number, { key: number; value: string }[]> => ({
  3: [
    { key: 1, value: '浙江洁云设备服务有限公司' },
    { key: 2, value: '杭州洁云商贸有限公司' },
  ],
}))
/** Those that sell to them; one does both. */
export const serviceCompanies = [
  { key: 11, value: '维莫拉智能科技有限公司' },
  { key: 12, value: '维莫拉华东服务有限公司' },
  { key: 1, value: '浙江洁云设备服务有限公司' },
]

/** What the chosen lines are now; refuses those that have left the cart, as after an order. */
export function chosenLines({ world, body }: Call, buyer: Account) {
  const cart = linesOf(world, buyer)
  const chosen = ((body.goodsShoppings ?? []) as { id?: number; skuNo: string }[]).map(
    ({ id, skuNo }) =>
      cart.find(line => (id ? line.id === Number(id) : line.skuNo === skuNo)) ??
      refuse('商品已不在购物车中，请在我的订单中查看是否已下单'),
  )
  if (!chosen.length) refuse('请选择商品')
  return { chosen, lines: chosen.map(({ skuNo, count }) => goodsFor(world, buyer, skuNo, count)) }
}

export const addressOf = (world: World, buyer: Account, id: unknown) =>
  addresses(world).find(address => address.id === Number(id) && address.userId === buyer.userId) ??
  refuse('收货地址不存在，请重新选择')

const purseOf = (paymentType: number) => purses[paymentType as keyof typeof purses]

/** What has gone into an order is no longer in stock. */
function leaveStock(world: World, lines: readonly { skuNo: string; count: number }[]) {
  for (const { skuNo, count } of lines) {
    const sku = skus(world).find(sku => sku.skuNo === skuNo)
    if (sku) sku.stock = Math.max(0, sku.stock - count)
  }
}

interface Wanted {
  buyer: Account
  by?: Account
  districtId?: unknown
  paymentType: number
  preOrder?: boolean
}

/** An order from the cart. */
export function orderFromCart(call: Call, { buyer, by, districtId, paymentType, preOrder }: Wanted): MallOrder {
  const { world, body } = call
  if (districtId && !sitesOf(world, buyer).some(({ id }) => id === Number(districtId))) refuse('站点不存在')
  const { chosen, lines } = chosenLines(call, buyer)
  const address = addressOf(world, buyer, body.addressId)
  const price = priced(world, buyer.userId, lines, body.schemeNo)
  if (Number(body.payMoney) !== price.payMoney) refuse('商品价格已更新，请核对后重新提交')
  const isAgent = buyer.enterpriseType === 1
  if (paymentType === monthly && !isAgent) {
    if (lines.some(({ goodsType }) => !goodsType)) refuse('所选商品不支持月结付款')
    if (overdue(world).includes(buyer.userId)) refuse('有历史月结账单未付款')
  }
  const seller = serviceCompanies.find(({ key }) => key === Number(body.saleCompanyId))
  if (isAgent && ['Z', 'F'].includes(buyer.channelNo) && !seller) refuse('请选择销方公司')

  const purse = preOrder ? undefined : purseOf(paymentType)
  const wallet = walletOf(world, buyer.userId, address.city)
  if (purse) draw(wallet, purse, price.split)
  const order = placeOrder(world, {
    buyer,
    by,
    districtId: Number(districtId) || null,
    goods: lines satisfies OrderLine[],
    address,
    paymentType,
    memo: body.memo,
    discountMoney: price.discountMoney,
    saleCompany: seller?.value,
    preOrder,
  })
  if (price.discount) used(world).push({ userId: buyer.userId, no: price.discount.no })
  takeOut(world, chosen)
  if (!preOrder) leaveStock(world, lines)
  return order
}

/** The buyer confirms what an agent has ordered for them; its amounts were settled then. */
export function orderFromPreOrder({ world, account, body }: Call): MallOrder {
  const before = orderBy(world, body.orderNo)
  const isHard = ({ spuNo }: OrderLine) => (spus(world).find(spu => spu.spuNo === spuNo)?.spuType ?? 2) < 2
  const hard = before.orderDetailOutput.filter(isHard).reduce((sum, { price, count }) => sum + price * count, 0)
  const split = { hard, consumables: before.payMoney - hard }
  const purse = purseOf(before.paymentType)
  const wallet = walletOf(world, account.userId, before.mallShippingAddress.city)
  if (purse) mustSuffice(wallet, purse, split)
  const order = orderAsBefore(world, account, body.orderNo)
  if (purse) draw(wallet, purse, split)
  leaveStock(world, before.orderDetailOutput)
  return order
}
