// What can be done with an order, who may do it, and how the user is asked and told.
import { service } from '@/common/services'
import type { PageAddress } from '@/framework/pages'
import { received, shipped, signed, toConfirm, toLeave, toPay, toShip, cancelled, type MallOrder } from './order'

interface Action {
  label: string
  tone?: 'orange' | 'blue' | 'green'
  /** A page that is opened with the order's number. */
  page?: PageAddress
  ask?: { content: string; cancelText?: string; confirmText?: string }
  send?: string
  /** What names the order to the servers, if not its number. */
  by?: 'id'
  done?: string
  /** Said when no answer came. */
  failed?: string
  /** What becomes of an order that stays in its list. */
  stays?: Partial<MallOrder>
  /** There is nothing left to look at. */
  ends?: true
}

const { order } = service

export const actions = {
  cancel: {
    label: '取消订单',
    ask: { content: '取消订单后，可以在我的订单\n“已取消”中查看。' },
    send: order.cancel,
    done: '取消成功',
    failed: '取消失败',
  },
  /** How an order is paid for, the ways of payment know. */
  pay: { label: '去付款', tone: 'orange' },
  remove: {
    label: '删除订单',
    ask: { content: '删除后，将无法查看该订单及订\n单详情。' },
    send: order.deleteOrder,
    done: '删除成功',
    failed: '删除失败',
    ends: true,
  },
  logistics: { label: '查看物流', page: '/pages/common/order/logisticsDetails' },
  receive: {
    label: '确认收货',
    tone: 'blue',
    ask: { content: '您是否收到该订单商品？', cancelText: '未收货', confirmText: '已收货' },
    send: order.confirmReceipt,
    done: '收货成功',
    failed: '收货失败',
  },
  leave: {
    label: '确认出库',
    ask: { content: '出库后需及时发货' },
    send: order.confirmWarehouseOut,
    done: '出库成功',
    failed: '出库失败',
  },
  ship: { label: '去发货', tone: 'orange', page: '/pages/common/order/deliver' },
  deliver: {
    label: '开始派送',
    tone: 'orange',
    ask: { content: '现在开始派送吗？' },
    send: order.startDelivery,
    failed: '派送失败',
    stays: { logisticsState: 3 },
  },
  sign: {
    label: '确认签收',
    tone: 'blue',
    ask: { content: '请务必确认客户收到货后，再\n点击确认签收按钮。' },
    send: order.confirmSign,
    done: '签收成功',
    failed: '签收失败',
  },
  vouchers: { label: '上传凭证', tone: 'green', page: '/pages/common/order/orderUpImg' },
  removePreOrder: {
    label: '删除订单',
    ask: { content: '确认删除该订单吗？' },
    send: order.beforehandOrderDelete,
    by: 'id',
    done: '删除成功',
    failed: '删除失败',
    ends: true,
  },
  confirm: { label: '确认下单', tone: 'orange', ask: { content: '确认下单后我们将尽快给您发货' } },
} satisfies Record<string, Action>
export type ActionName = keyof typeof actions
export const actionOf = (name: ActionName): Action => actions[name]

/**
 * Whose orders somebody looks at: their own, those of their customers, or those of the agents below them. What stands on a
 * customer's bill is only sold.
 */
export type Side = 'own' | 'customers' | 'agents' | 'sold'
export interface Viewer {
  /** None for those who may only look. */
  side?: Side
  /** Their own number. */
  phone: string
  /** 0: may ship the orders of other agents; 1: may see where they are. */
  authority?: number
  /** They see it among others. */
  inList?: boolean
}

type Rule = (order: MallOrder, viewer: Viewer) => unknown
const within =
  (...states: number[]): Rule =>
  ({ orderState }) =>
    states.includes(orderState)
const isOwn = ({ side }: Viewer) => side === 'own'
const ships = ({ side, authority }: Viewer) => side === 'customers' || authority === 0
/** The goods are theirs to bring. */
const brings = ({ orderState, mobile }: MallOrder, viewer: Viewer) =>
  ships(viewer) && orderState === shipped && !!mobile && String(mobile) === viewer.phone

const rules: Record<ActionName, Rule> = {
  cancel: ({ orderState, cancelButton }, viewer) =>
    cancelButton && [toPay, toLeave].includes(orderState) && (isOwn(viewer) || viewer.inList),
  pay: within(toPay),
  remove: within(received, cancelled),
  logistics: ({ orderState }, viewer) =>
    [shipped, signed, received, isOwn(viewer) ? toShip : cancelled].includes(orderState),
  receive: within(shipped, signed),
  leave: ({ orderState }, viewer) => ships(viewer) && orderState === toLeave,
  ship: ({ orderState }, viewer) => ships(viewer) && orderState === toShip,
  deliver: (order, viewer) => brings(order, viewer) && Number(order.logisticsState) === 2,
  sign: (order, viewer) => brings(order, viewer) && Number(order.logisticsState) >= 3,
  vouchers: ({ certificateButton }) => certificateButton,
  removePreOrder: within(toConfirm),
  confirm: within(toConfirm),
}
const buttons: Record<Side, ActionName[]> = {
  own: ['cancel', 'pay', 'remove', 'logistics', 'receive', 'removePreOrder', 'confirm'],
  customers: ['cancel', 'leave', 'ship', 'logistics', 'deliver', 'sign', 'vouchers', 'removePreOrder'],
  sold: [],
  agents: ['cancel', 'leave', 'ship', 'logistics', 'vouchers', 'deliver', 'sign'],
}

/** What a viewer may do with an order, as the buttons stand side by side. */
export function actionsFor(order: MallOrder, viewer: Viewer) {
  const { side, authority } = viewer
  const watches = authority === 1 && order.orderState >= shipped && order.orderState <= cancelled
  if (!side || (side === 'agents' && authority !== 0 && !watches)) return []
  return buttons[side].filter(name => rules[name](order, viewer))
}
