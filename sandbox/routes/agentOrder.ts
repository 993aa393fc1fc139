// What agents sell: the orders of their customers and of the agents below them.
import { agents } from '../people/agents'
import { files } from '../files'
import { contains, fits, pageOf } from '../lists'
import { agentsBelow, customersFound } from '../mall/companies'
import { shipped, toConfirm, trace, type MallOrder } from '../mall/order'
import { agentOrders, customerOrders, orderBy, sells, shown } from '../mall/orders'
import { addressOf } from '../mall/photos'
import { mall, refuse, whole, type Call } from '../server'

/** The dealer companies, as lists are narrowed by them. */
mall.post('/agentOrder/queryAgent', () => agents)

mall.post('/agentOrder/queryAgentNew', ({ world, body }) =>
  pageOf(
    agentsBelow(world).filter(agent => contains(agent, body.name, 'name')),
    body,
  ),
)
mall.post('/agentOrder/queryPropertyNew', customersFound)

/**
 * Both the counts and the pages start from this narrowed list, so the figures on the tabs agree
 * with the rows for the same agent. ofCustomers does the same for customers.
 */
const ofAgents = ({ world, account, body }: Call) =>
  agentOrders(world, account).filter(({ agentId }) => fits(agentId, body.agentId, 0))
const ofCustomers = ({ world, account, body }: Call) =>
  customerOrders(world, account).filter(({ propertyId }) => fits(propertyId, body.propertyId, 0))

/**
 * The position is the orderState: toBePaid is 0, signed 4, cancel 6. Reordering the names would
 * put the counts under the wrong headings.
 */
const counted = ['toBePaid', 'toBeDelivered', 'toBeSendOut', 'delivered', 'signed', 'goodsReceived', 'cancel']
/**
 * Every name gets a figure, 0 included; states beyond the list are not counted. Orders in states
 * 0, 0 and 4 give toBePaid 2, signed 1 and 0 for the rest.
 */
const counts = (orders: MallOrder[]) =>
  Object.fromEntries(
    counted.map((name, state) => [name, orders.filter(({ orderState }) => orderState === state).length]),
  )
mall.post('/agentOrder/agentOrderStatis', call => counts(ofAgents(call)))
mall.post('/agentOrder/propertyOrderStatis', call => counts(ofCustomers(call)))

/**
 * Filters the raw orders before shown turns them into rows. A missing queryState becomes NaN,
 * which equals no state, so the page is empty.
 */
const page = ({ body }: Call, orders: MallOrder[], state: number) => {
  const rows = orders.filter(({ orderState, mobile }) => orderState === state && fits(mobile, body.mobile))
  return whole(pageOf(rows.map(shown), body))
}
mall.post('/agentOrder/orderPage', call => page(call, ofAgents(call), Number(call.body.queryState)))
mall.post('/agentOrder/propertyOrderPage', call => page(call, ofCustomers(call), Number(call.body.queryState)))
// The state is fixed here, so a queryState in the body has no effect.
mall.post('/agentOrder/beforehandOrderPage', call => page(call, ofCustomers(call), toConfirm))

mall.post('/agentOrder/mallGoodOrderSubmitCertificate', ({ world, account, body, origin }) => {
  const order = orderBy(world, body.orderNo)
  if (!sells(world, order, account)) refuse('您无权操作该订单')
  // Goes by the same certificateButton flag that shown gives the lists, so an upload is taken only
  // where the row offers it and the order has reached shipped.
  if (order.orderState < shipped || !shown(order).certificateButton) refuse('订单状态已变更，请刷新后重试')
  // Ids are compared as strings, so either form will do. Unknown ones drop out quietly; the call
  // is refused only when no file is left.
  const vouchers = files(world).filter(({ fileId }) => (body.fileIds ?? []).map(String).includes(String(fileId)))
  if (!vouchers.length) refuse('上传凭证不能为空')
  const pictures = vouchers.map(file => addressOf(origin, file))
  // Written last, after all refusals, so a rejected upload leaves no trace on the order.
  trace(order, 13, `${account.name}上传了凭证`, pictures)
})
