// One order of the mall as it is written down: what was bought, by whom, for how much, and its way to the buyer.
import { sum, times } from '../../src/utils/money'
import type { Account } from '../people/accounts'
import { sites } from '../sites/sites'
import type { World } from '../world'
import { headquarters, ownCompany } from './companies'

const hour = 3_600_000

export const [toConfirm, toPay, toLeave, toShip, shipped, signed, received, cancelled, deleted] = [
  -1, 0, 1, 2, 3, 4, 5, 6, 7,
]
/** By the mall's numbers for the ways to pay: what is paid by these is not yet paid when the order is placed. */
const paidLater = [1, 2]
export const monthly = 3

export interface OrderLine {
  spuNo: string
  skuNo: string
  picUrl: string
  spuName: string
  spuModel: string
  skuLable: string
  /** 1: paid with the monthly bill. */
  goodsType: number
  price: number
  count: number
  /** 1 on sale, 0 out of stock, 2 no longer sold. */
  status: number
  /** How many of them have gone out with work orders. */
  outCount?: number
}

export interface Address {
  id: number
  reveiveName: string
  reveiveNumber: string
  province: string
  city: string
  countyseat: string
  address: string
}

export interface MallOrder {
  id: number
  orderNo: string
  orderState: number
  paymentType: number
  orderTime: number
  endEffectiveTime: number
  /** Whose order it is. */
  userId: number
  xiaDanRen: string
  /** The site it is for; none for what agents buy for themselves. */
  districtId: number | null
  districtName: string
  propertyId: number | null
  propertyName: string
  /** The agent who sells it to a property company, or buys it. */
  agentId: number
  agentName: string
  saleCompany: string
  addressId: number
  mallShippingAddress: Address
  orderDetailOutput: OrderLine[]
  goodsMoney: number
  discountMoney: number
  postageMoney: number
  payMoney: number
  memo: string
  /** What the buyer quotes with a transfer. */
  payIdentifier: string
  /** Of the person who brings the goods, when no courier does. */
  mobile: string
  /** 2 waits for that person, 3 on the way. */
  logisticsState: number | null
  sendMode: number
  logisticsName: string
  logisticsOrderNo: string
  logisticsSelfNo: string
  /** Its way so far, the latest step first. */
  details: Trace[]
  /** Of a pre-order: there is an order of it. */
  isPaid?: true
  /** Of the monthly bill on which it stands, once it is paid or about to be. */
  repayment?: Repayment
}

/** Of a monthly bill. */
export interface Repayment {
  id: number
  /** 0 before the month was billed, 1 when it was due, 2 written down by the office. */
  payType: 0 | 1 | 2
  /** 1: the transfer has not arrived yet. */
  payState: 0 | 1
  payTime: number
  payMoney: number
  /** What the buyer quotes with the transfer. */
  payIdentifier: string
}

/** A step on an order's way. */
export interface Trace {
  /** 0 written, 1 out of the warehouse, 2 shipped, 3 taken in, 4 on the way, 5 to be fetched, 6 being brought, 7 signed for, 13 vouchers. */
  state: number
  memo: string
  createTime: number
  /** Addresses, joined by semicolons. */
  picList?: string
}
export function trace(order: MallOrder, state: number, memo: string, pictures: string[] = [], at = Date.now()) {
  order.details.unshift({ state, memo, createTime: at, ...(pictures.length && { picList: pictures.join(';') }) })
}

export interface Purchase {
  buyer: Account
  /** Who orders for the buyer, if they don't do so themselves. */
  by?: Account
  districtId?: number | null
  /** With the prices that the mall makes for this buyer. */
  goods: OrderLine[]
  address: Address
  paymentType: number
  memo?: string
  discountMoney?: number
  postageMoney?: number
  saleCompany?: string
  /** The buyer has to confirm it. */
  preOrder?: boolean
  at?: number
}

export const amountOf = (lines: readonly { price: number; count: number }[]) =>
  sum(lines.map(({ price, count }) => times(price, count)))

/** What the mall writes down when somebody orders. */
export function newOrder(world: World, purchase: Purchase): MallOrder {
  const { buyer, by = buyer, districtId = null, goods, address, paymentType, preOrder, at = Date.now() } = purchase
  const { memo = '', discountMoney = 0, postageMoney = 0, saleCompany = headquarters } = purchase
  const id = world.nextId()
  const site = sites(world).find(site => site.id === Number(districtId))
  const goodsMoney = amountOf(goods)
  const orderState = preOrder ? toConfirm : paidLater.includes(Number(paymentType)) ? toPay : toLeave
  return {
    id,
    orderNo: `${preOrder ? 'YD' : 'XS'}${new Date(at).toISOString().slice(0, 10).replaceAll('-', '')}${id}`,
    orderState,
    paymentType: Number(paymentType),
    orderTime: at,
    endEffectiveTime: at + 24 * hour,
    userId: buyer.userId,
    xiaDanRen: by.name,
    districtId: site?.id ?? null,
    districtName: site?.districtName ?? '',
    propertyId: site?.propertyId ?? null,
    propertyName: site?.propertyName ?? '',
    ...ownCompany,
    saleCompany,
    addressId: address.id,
    mallShippingAddress: address,
    orderDetailOutput: goods,
    goodsMoney,
    discountMoney,
    postageMoney,
    payMoney: sum([goodsMoney, -discountMoney, postageMoney]),
    memo,
    payIdentifier: `FH${id}`,
    mobile: '',
    logisticsState: null,
    sendMode: 1,
    logisticsName: '',
    logisticsOrderNo: '',
    logisticsSelfNo: '',
    details: [],
  }
}
