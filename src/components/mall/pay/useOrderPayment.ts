// Orders at the mall and pays. The pages that do so then go where it says: to the page that ends a purchase, or to the
// order, if it is still to be paid.
import { dataOf, get, getSilent, post, Refusal, succeeded, type Envelope } from '@/common/commonRequest'
import { once, sentTime } from '@/common/once'
import { service } from '@/common/services'
import { keepUntil } from '@/composables/useUnsent'
import { masked, showChoice, showMessage, showModal } from '@/framework/dialogs'
import { openPage, pageStack, type PageAddress, type Params } from '@/framework/pages'
import { useCommonStore } from '@/store/modules/common'
import { useShopCartStore } from '@/store/modules/shopCart'
import { useTriesStore } from '@/store/modules/tries'
import { dueOf, toConfirm, toLeave, toPay } from '../orders/order'
import { pay, prepare, usePayment } from './usePayment'
import { balance, inAlipay, payWays, type Way } from './ways'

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
/** Both lists open where an order that was just made would stand. */
const showOrders = ({ again }: Way['settled']) => openPage('/pages/common/order/myOrder', { state: again ? 0 : 1 })
function showSoldOrders(isPreOrder: boolean) {
  useCommonStore().setOrderType('icon-kehudingdan')
  openPage('/pages/common/order/customer', { state: isPreOrder ? toConfirm : toLeave })
}

const unknownWay = '当前版本不支持该付款方式，请更新应用'

export function useOrderPayment() {
  const cart = useShopCartStore()
  const { page, paying, alone } = usePayment()

  /** Orders, and pays. Says nothing when the order was refused. */
  async function order(
    what: string,
    data: OrderData,
    { endpoint, settled }: Way,
    placed?: () => unknown,
  ): Promise<Next | undefined> {
    const send = () => masked(post(service.purchase[endpoint], data))
    const show = () => showOrders(settled)
    const prepared = await prepare(page, settled, () => once(what, send, show))
    if (!prepared) return
    placed?.()
    const { orderNo = '' } = prepared
    // Who has left without the answer is not taken to another app.
    if (!pageStack.includes(page)) {
      const there = { content: '订单已生成，请在我的订单中查看', cancelText: '知道了', confirmText: '查看订单' }
      if (await showModal(there)) show()
      return
    }
    const due = dueOf({ orderNo, orderState: toPay })
    const ending = await pay(page, { settled, amount: data.payMoney, due }, prepared)
    cart.CLEAR_READY_SKUS()
    if (ending !== 'paid') return orderNo ? toOrder(orderNo) : { address: '/pages/common/order/myOrder' }
    const params = { type: settled.finish, siteId: data.districtId, orderNo: settled === inAlipay ? orderNo : null }
    return { address: '/pages/common/purchase/orderFinish', params }
  }

  async function payOrder(data: OrderData) {
    const way = payWays[Number(data.paymentType)]
    if (!way) return void showMessage(unknownWay, 'fail')
    const next = await order('order', data, way)
    // Prices and stock may be others by now.
    if (!next) await cart.refresh()
    return next
  }

  /** An agent orders for a customer, who then confirms and pays. */
  async function orderFor(data: OrderData & { userId: Id; needConfirm: Id }): Promise<Next> {
    try {
      const send = () => masked(dataOf(post(service.purchase.beforehandOrder, data), '下单失败'))
      const show = () => showSoldOrders(Number(data.needConfirm) !== 0)
      await keepUntil(page, once(`order for ${data.userId}`, send, show))
    } catch (failure) {
      // Prices and stock may be others by now.
      if (failure instanceof Refusal) void cart.refresh()
      throw failure
    }
    // The order is there, whatever becomes of this.
    void cart.refresh()
    if (!pageStack.includes(page)) showMessage('代客下单成功')
    return { address: '/pages/common/purchase/orderFinish', params: { type: 3 } }
  }

  /** The buyer confirms a pre-order: it is paid as the agent has chosen, and the servers hear that it is confirmed. */
  async function payPreOrder(pre: PreOrder, confirmed?: () => unknown) {
    const { addressId, goodsMoney, orderDetailOutput, memo, payMoney, paymentType, postageMoney, orderNo } = pre
    const { id, districtId } = pre
    const what = `pre-order ${orderNo}`
    const tries = useTriesStore()

    /** Until they have heard of it, what is ordered seems to wait for its buyer. */
    async function confirm(ask = getSilent) {
      const settle = tries.note(what)
      const reply = await ask<Envelope>(service.order.beforehandOrderConfirm, { id, districtId })
      if (!succeeded(reply)) return showMessage(reply.data.err || '确认失败', 'fail')
      settle()
      confirmed?.()
    }
    const at = tries.sentAt(what)
    if (at) {
      const about = `${sentTime(at)} 已提交过`
      const question = { about, content: '我的订单中已有该订单吗？', cancelText: '没有', confirmText: '已有' }
      const isThere = await showChoice(question)
      if (isThere) await keepUntil(page, masked(confirm(get)))
      if (isThere !== false) return
      tries.set(what)
    }
    const amounts = { goodsMoney, payMoney, postageMoney }
    const goodsShoppings = orderDetailOutput
    const data = { addressId, ...amounts, goodsShoppings, memo, paymentType, orderNo, districtId }
    const chosen = payWays[Number(paymentType ?? balance)]
    if (!chosen) return void showMessage(unknownWay, 'fail')
    const way = chosen.ownOrdersOnly ? payWays[balance]! : chosen
    return order(what, data, way, () => void confirm().catch(() => {}))
  }
  // Each says where to go then; nothing when there is no order.
  return {
    paying,
    alone,
    payOrder: (data: OrderData) => alone(() => payOrder(data)),
    orderFor: (data: Parameters<typeof orderFor>[0]) => alone(() => orderFor(data)),
    payPreOrder: (...given: Parameters<typeof payPreOrder>) => alone(() => payPreOrder(...given)),
  }
}
