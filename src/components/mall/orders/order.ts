// An order of the mall as the servers send it, and how lists, its own page and bills put it into words.
import { rowsIn } from '@/composables/useRows'
import type { MallGoods } from '../goods/goods'

export interface Address {
  reveiveName?: string
  reveiveNumber?: string
  province?: string
  city?: string
  countyseat?: string
  address?: string
}

export interface MallOrder {
  orderNo: string
  /** Of a pre-order, by which it is confirmed and deleted. */
  id: number | string
  orderState: number
  paymentType: number
  orderTime: number | string
  /** Until then it can be paid. */
  endEffectiveTime?: number | string
  mallShippingAddress?: Address | null
  addressId?: number | string
  orderDetailOutput: (MallGoods & { skuStatus?: number | null })[]
  goodsMoney: number
  discountMoney?: number | null
  postageMoney: number
  payMoney: number
  memo: string
  xiaDanRen?: string
  saleCompany?: string
  districtId?: number | string
  /** Of the person who brings the goods. */
  mobile?: number | string | null
  /** 2: that person has not set off yet; from 3 on they are on their way. */
  logisticsState?: number | null
  cancelButton?: boolean
  certificateButton?: boolean
  propertyName?: string
  agentName?: string
  districtName?: string
  /** It is not to be listed. */
  hide?: boolean
}

export const [toConfirm, toPay, toLeave, toShip, shipped, signed, received, cancelled, deleted] = [
  -1, 0, 1, 2, 3, 4, 5, 6, 7,
]

interface State {
  label: string
  icon?: string
}
export const states: Record<number, State | undefined> = {
  [toConfirm]: { label: '待确认' },
  [toPay]: { label: '待付款', icon: 'icon-daifukuan' },
  [toLeave]: { label: '待出库', icon: 'icon-daichuku' },
  [toShip]: { label: '待发货', icon: 'icon-daifahuo' },
  [shipped]: { label: '已发货', icon: 'icon-yifahuo' },
  [signed]: { label: '已签收', icon: 'icon-yiqianshou' },
  [received]: { label: '已收货', icon: 'icon-yishouhuo' },
  [cancelled]: { label: '已取消', icon: 'icon-yiquxiao' },
}

/** What an agent has ordered for a customer is only going to be an order. */
export const before = ({ orderState }: MallOrder) => (orderState === toConfirm ? '预' : '')
export const isMonthly = ({ paymentType }: MallOrder) => Number(paymentType) === 3

/** Names its payment, as long as nobody knows whether it was made: the order goes on when the mall hears of the money. */
export const dueOf = ({ orderNo, orderState }: Pick<MallOrder, 'orderNo' | 'orderState'>) =>
  `order ${orderNo} ${orderState}`

/** The goods, with their state where lists and the order's own page have it. */
export const linesOf = ({ orderDetailOutput }: MallOrder) =>
  rowsIn(orderDetailOutput).map(line => ({ ...line, status: line.skuStatus ?? line.status }))

/** Milliseconds in days, hours and minutes, of which those that are nought stay out; the last minute counts whole. */
export function remaining(ms: number) {
  const minutes = Math.max(ms > 0 ? 1 : 0, Math.floor(ms / 60_000))
  const parts = [Math.floor(minutes / 1440), Math.floor(minutes / 60) % 24, minutes % 60]
  return parts.map((count, nth) => (count > 0 ? count + ['天', '小时', '分'][nth] : '')).join('')
}

declare module '@/framework/events' {
  interface AppEvents {
    /**
     * An order has gone on to its next state. `stays` is what is new of one that keeps its place in the lists, `ends` says
     * that there is nothing left to look at.
     */
    orderChanged: { orderNo: string; stays?: Partial<MallOrder>; ends?: boolean }
  }
}
