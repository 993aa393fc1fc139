// What buyers and sellers do with orders of the mall.
import { pageOf } from '../lists'
import * as order from '../mall/order'
import { trace, type MallOrder } from '../mall/order'
import { isBuyer, mallOrders, orderBy, sells, shown } from '../mall/orders'
import { mall, refuse, whole, type Call } from '../server'

/**
 * The steps below lead from toLeave to toShip, and from shipped through signed to received. None
 * of them leads from toShip to shipped, so that change has to come from elsewhere.
 */
const { toConfirm, toPay, toLeave, toShip, shipped, signed, received, cancelled, deleted } = order

const own = ({ world, account }: Call) => mallOrders(world).filter(one => isBuyer(one, account))

/** By the number of a tab. */
const ownStates = [[toPay], [toLeave, toShip, shipped, signed], [received], [cancelled]]
/**
 * The states are filtered before paging, so that pages are full and the count fits the tab.
 */
const listed = (call: Call, states: number[]) => {
  const rows = own(call).filter(({ orderState }) => states.includes(orderState))
  return whole(pageOf(rows.map(shown), call.body))
}
// Tab 1 covers four states, from toLeave to signed. A number outside 0 to 3 finds no entry and
// gives an empty page instead of an error.
mall.post('/mallGoodsOrder/myOrderPage', call => listed(call, ownStates[Number(call.body.queryState)] ?? []))
mall.post('/mallGoodsOrder/myBeforehandOrderPage', call => listed(call, [toConfirm]))

mall.get('/mallGoodsOrder/queryLastBeforehandOrder', call => {
  const last = own(call).find(({ orderState }) => orderState === toConfirm)
  return last ? shown(last) : refuse('暂无待确认的订单')
})

mall.get('/mallGoodsOrder/orderDetail', ({ world, query, account }) => {
  const found = orderBy(world, query.orderNo)
  // Any truthy answer from sells is enough to look at an order; the seller right below needs
  // exactly 'ships' to act on it.
  if (!isBuyer(found, account) && !sells(world, found, account)) refuse('您无权查看该订单')
  return shown(found)
})

type Right = (call: Call, order: MallOrder) => boolean
const buyer: Right = ({ account }, order) => isBuyer(order, account)
const seller: Right = ({ world, account }, order) => sells(world, order, account) === 'ships'
/**
 * The deliverer must be on the shipping side and also have the mobile number that stands on the
 * order.
 */
const bringer: Right = (call, order) => seller(call, order) && order.mobile === call.account.mobile

/** A step that some may take while the order is in certain states. */
function step(name: string, rights: Right[], from: number[], take: (order: MallOrder, call: Call) => void) {
  mall.get(`/mallGoodsOrder/${name}`, call => {
    const found = orderBy(call.world, call.query.orderNo)
    // One matching right is enough. Rights are tested before the state, so a user without any
    // learns nothing about how far the order is.
    if (!rights.some(right => right(call, found))) refuse('您无权操作该订单')
    if (!from.includes(found.orderState)) refuse('订单状态已变更，请刷新后重试')
    // take may refuse as well, and does so before it changes the order.
    take(found, call)
  })
}
step('cancel', [buyer, seller], [toPay, toLeave], found => {
  // toLeave alone does not tell whether cancelling is still possible, so the same cancelButton
  // that the client is shown decides.
  if (!shown(found).cancelButton) refuse('该订单已付款，请联系商家取消')
  found.orderState = cancelled
})
// The buyer may confirm straight from shipped; the signature is not a condition.
step('confirmReceipt', [buyer], [shipped, signed], found => (found.orderState = received))
// The order stays in the records with another state. Since no tab contains deleted, it just
// disappears from the lists.
step('delete', [buyer], [received, cancelled], found => (found.orderState = deleted))
step('confirmWarehouseOut', [seller], [toLeave], found => {
  found.orderState = toShip
  trace(found, 1, '商品已出库')
})
step('startDelivery', [bringer], [shipped], (found, { account }) => {
  // Delivery is followed in logisticsState while orderState stays shipped: startDelivery moves it
  // from 2 to 3, and confirmSign needs that 3. Starting twice or signing too early is refused.
  if (found.logisticsState !== 2) refuse('该订单已开始派送')
  found.logisticsState = 3
  trace(found, 6, `派送员${account.name}（${account.mobile}）正在派送`)
})
step('confirmSign', [bringer], [shipped], found => {
  if (found.logisticsState !== 3) refuse('请先开始派送')
  found.orderState = signed
  trace(found, 7, `签收人：${found.mallShippingAddress.reveiveName}`)
})

/**
 * Pre-orders are asked for by id, not orderNo, so they do not go through step and have their own
 * check. Buyer and shipping seller may both act.
 */
const preOrder = (call: Call) => {
  const found = mallOrders(call.world).find(({ id }) => id === Number(call.query.id)) ?? refuse('订单不存在')
  if (!buyer(call, found) && !seller(call, found)) refuse('您无权操作该订单')
  return found
}
mall.get('/mallGoodsOrder/beforehandOrderDelete', call => {
  const found = preOrder(call)
  if (found.orderState !== toConfirm) refuse('订单状态已变更，请刷新后重试')
  found.orderState = deleted
})
mall.get('/mallGoodsOrder/beforehandOrderConfirm', call => {
  const found = preOrder(call)
  if (!found.isPaid) refuse('该预订单尚未付款')
  // The confirmed pre-order is put away like a deleted one, which takes it out of the list of
  // those to confirm.
  found.orderState = deleted
})
