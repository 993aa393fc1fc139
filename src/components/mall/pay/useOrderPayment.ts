// Orders at the mall and pays. The pages that do so then go where it says: to the page that ends a purchase, or to the
// order, if it is still to be paid.
import { dataOf, get, post, Refusal, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { masked, showMessage } from '@/framework/dialogs'
import type { PageAddress, Params } from '@/framework/pages'
import { useShopCartStore, type CartLine } from '@/store/modules/shopCart'
import { pay, usePayment } from './usePayment'
import { balance, payWays } from './ways'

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
  /** Of the pre-order that becomes this order. */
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

export function useOrderPayment() {
  const cart = useShopCartStore()
  const { paying, alone } = usePayment()

  async function isPlaced({ orderNo, goodsShoppings }: OrderData) {
    if (orderNo) {
      const asked = get<Envelope<{ orderState: number }>>(service.order.orderDetail, { orderNo })
      return Number((await dataOf(asked))?.orderState) !== -1
    }
    // What has been ordered has left the cart.
    if (!(await cart.refresh())) throw new Refusal(undefined, '暂时无法确认订单是否已生成，请稍后再试')
    return !(goodsShoppings as CartLine[]).some(({ id }) => cart.skus.some(line => line.id === id))
  }
  /** No answer came to the last order: it may be there. */
  let unsure = false
  /** Orders, unless that has been done by a request whose answer was lost. */
  async function once<Answer>(data: OrderData, send: () => Promise<Answer>) {
    if (unsure && (await isPlaced(data))) return 'placed'
    unsure = false
    try {
      return await send()
    } catch (failure) {
      if (failure !== undefined) throw failure
      unsure = true
      if (await isPlaced(data)) return 'placed'
      unsure = false
      throw failure
    }
  }

  async function order(data: OrderData, placed?: () => unknown): Promise<Next | undefined> {
    const chosen = Number(data.paymentType)
    // An agent's profits pay for nothing that their customers confirm.
    const way = payWays[chosen] && !(data.orderNo && chosen > balance) ? chosen : balance
    const { endpoint, finish } = payWays[way]!
    const send = () => post(service.purchase[endpoint], data)
    const ending = await once(data, () => pay({ way, send, placed }))
    if (!ending) {
      // Prices and stock may be others by now.
      if (!data.orderNo) await cart.refresh()
      return
    }
    cart.CLEAR_READY_SKUS()
    if (ending === 'placed') {
      showMessage('订单已生成，请在我的订单中查看')
      return { address: '/pages/common/order/myOrder' }
    }
    if (ending.paid) {
      return { address: '/pages/common/purchase/orderFinish', params: { type: finish, siteId: data.districtId } }
    }
    const { orderNo } = ending
    if (!orderNo) return { address: '/pages/common/order/myOrder' }
    return { address: '/pages/common/order/orderDetails', params: { type: 'myOrder', orderNo } }
  }

  /** An agent orders for a customer, who then confirms and pays. */
  async function orderFor(data: OrderData & { userId: Id; needConfirm: Id }): Promise<Next> {
    await once(data, () => masked(dataOf(post(service.purchase.beforehandOrder, data), '下单失败')))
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
