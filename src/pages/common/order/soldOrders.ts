// What the user sells: to property companies as their customers, and to the agents below them.
import { service } from '@/common/services'
import type { Buyer } from '@/components/mall/buyers/buyer'
import { cancelled, received, shipped, signed, toConfirm, toLeave, toPay, toShip } from '@/components/mall/orders/order'
import { asking } from '@/composables/asking'

const { order } = service

export const pickAgent = asking<Buyer>('/pages/common/order/chooseAgents', { event: 'selectAgents' })
export const pickCustomer = asking<Buyer>('/pages/common/order/chooseCustomers', { event: 'selectAgents' })

export interface StateTab {
  id: number
  name: string
  /** Under which the servers count them; pre-orders are counted by their list. */
  count?: string
}
const tabs: readonly StateTab[] = [
  { id: toPay, name: '待付款', count: 'toBePaid' },
  { id: toLeave, name: '待出库', count: 'toBeDelivered' },
  { id: toShip, name: '待发货', count: 'toBeSendOut' },
  { id: shipped, name: '已发货', count: 'delivered' },
  { id: signed, name: '已签收', count: 'signed' },
  { id: received, name: '已收货', count: 'goodsReceived' },
  { id: cancelled, name: '已取消', count: 'cancel' },
]

export const soldTo = {
  agents: {
    title: '代理订单',
    all: '全部代理',
    /** What narrows the lists to one of them. */
    by: 'agentId',
    pick: pickAgent,
    list: order.orderPage,
    counts: order.agentOrderStatis,
    tabs,
  },
  customers: {
    title: '客户订单',
    all: '全部客户',
    by: 'propertyId',
    pick: pickCustomer,
    list: order.propertyOrderPage,
    counts: order.propertyOrderStatis,
    tabs: [{ id: toConfirm, name: '待确认' }, ...tabs],
  },
}
