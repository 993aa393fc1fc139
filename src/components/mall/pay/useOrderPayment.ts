// Orders at the mall and pays. The pages that do so then go where it says: to the page that ends a purchase, or to the
// order, if it is still to be paid.
import { dataOf, get, post, Refusal, type Envelope } from '@/common/commonRequest'
import { once } from '@/common/once'
import { service } from '@/common/services'
import { masked, showMessage, showModal } from '@/framework/dialogs'
import type { PageAddress, Params } from '@/framework/pages'
import { useShopCartStore } from '@/store/modules/shopCart'
import { goodsIn, latestOrders, ownLists, soldLists } from '../orders/latestOrders'
import { pay, usePayment } from './usePayment'
import { balance, payWays, type Way } from './ways'

type Id = number | string

/** What the servers need to know of an order. */
export interface OrderData {
  addressId?: Id
  goodsMoney: number
  /** Lines of the cart, or those of a pre-order. */
  goodsShoppings: readonly object[]
  memo: string
  payMoney: number
  paymentType: Id
  postageMoney: number
  districtId?: Id
  /** Of the pre-order that is confirmed. */
  orderNo?: string
}
/** What an agent has ordered for a customer, who pays for it. */
export interface PreOrder extends Omit<OrderData, 'goodsShoppings'> {
  id: Id
  orderNo: string
  orderDetailOutput: readonly object[]
}
/** Where to go once there is an order. */
export interface Next {
  address: PageAddress
  params?: Params
}
const toOrder = (orderNo: string): Next => ({
  address: '/pages/common/order/orderDetails',
  params: { type: 'myOrder', orderNo },
})

const toOrders: Next = { address: '/pages/common/order/myOrder' }

export function useOrderPayment() {
  const cart = useShopCartStore()
  const { paying, alone } = usePayment()

  /** Says nothing when the order was refused. */
  async function send(data: OrderData, { endpoint, settled }: Way, placed: () => Promise<unknown>) {
    let following: Promise<unknown> | undefined
    const ending = await pay({
      settled,
      amount: data.payMoney,
      send: () => post(service.purchase[endpoint], data),
      placed() {
        following = placed()
        // It is waited for below, after the user has paid.
        following.catch(() => {})
      },
    })
    await following
    if (!ending) return
    cart.CLEAR_READY_SKUS()
    const { payment, orderNo } = ending
    if (payment !== 'paid') return orderNo ? toOrder(orderNo) : toOrders
    const params = { type: settled.finish, siteId: data.districtId }
    return { address: '/pages/common/purchase/orderFinish', params } as const
  }

  /** What else a new order needs is done by `placed`: without it nothing counts as ordered. */
  async function order(data: OrderData, placed?: () => Promise<unknown>): Promise<Next | undefined> {
    const chosen = payWays[Number(data.paymentType)]
    if (!chosen) return void showMessage('当前版本不支持该付款方式，请更新应用', 'fail')
    const isPreOrder = !!data.orderNo
    const way = isPreOrder && chosen.ownOrdersOnly ? payWays[balance]! : chosen
    const next = await once<Next | undefined>({
      about: isPreOrder ? `pre-order ${data.orderNo}` : 'order',
      // What a cart holds may change before it is ordered again; a pre-order stays as it is.
      look: () => latestOrders(ownLists, isPreOrder ? goodsIn(data.goodsShoppings) : undefined),
      send: made =>
        send(data, way, async () => {
          await placed?.()
          made()
        }),
      async found([orderNo]) {
        await placed?.()
        if (!isPreOrder) void cart.refresh()
        const content = `订单已生成，请在我的订单中查看${isPreOrder ? '' : '。\n未下单的商品仍在购物车中'}`
        await showModal({ content, showCancel: false, confirmText: '查看订单', markClose: false })
        return toOrder(orderNo)
      },
    })
    // Prices and stock may be others by now.
    if (!next && !isPreOrder) await cart.refresh()
    return next
  }

  /** An agent orders for a customer, who then confirms and pays. */
  async function orderFor(data: OrderData & { userId: Id; needConfirm: Id }): Promise<Next> {
    const goods = goodsIn(data.goodsShoppings)
    try {
      await once({
        about: `order for ${data.userId}: ${goods}`,
        look: () => latestOrders(soldLists, goods),
        send: () => masked(dataOf(post(service.purchase.beforehandOrder, data), '下单失败')),
        found: async () => null,
      })
    } catch (failure) {
      // Prices and stock may be others by now.
      if (failure instanceof Refusal) void cart.refresh()
      throw failure
    }
    // The order is there, whatever becomes of this.
    void cart.refresh()
    return { address: '/pages/common/purchase/orderFinish', params: { type: 3 } }
  }

  /** The buyer confirms a pre-order: it is paid as the agent has chosen, and the servers hear that it is confirmed. */
  function payPreOrder(pre: PreOrder, confirmed?: () => unknown) {
    const { addressId, goodsMoney, orderDetailOutput, memo, payMoney, paymentType, postageMoney, orderNo } = pre
    const { id, districtId } = pre
    const amounts = { goodsMoney, payMoney, postageMoney }
    const goodsShoppings = orderDetailOutput
    const data = { addressId, ...amounts, goodsShoppings, memo, paymentType, orderNo, districtId }
    return alone(() =>
      order(data, async () => {
        const tell = () => get<Envelope>(service.order.beforehandOrderConfirm, { id, districtId })
        // What seems unconfirmed could be paid for again.
        const { data: answer } = await tell().catch(tell)
        if (Number(answer.code) === 0) confirmed?.()
        else showMessage(answer.err || '确认失败', 'fail')
      }),
    )
  }
  // Each says where to go then; nothing when there is no order.
  return {
    paying,
    alone,
    payOrder: (data: OrderData) => alone(() => order(data)),
    orderFor: (data: Parameters<typeof orderFor>[0]) => alone(() => orderFor(data)),
    payPreOrder,
  }
}
