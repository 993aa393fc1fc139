// Install orders, from the application to the end.
import {
  applied,
  draft,
  emptyApplication,
  ended,
  endedWithReturns,
  installs,
  shipped,
  submitted,
  type DeviceLine,
  type SentItem,
} from '../orders/installOrders'
import { fits, pageOf } from '../lists'
import type { Return } from '../orders/pickupOrders'
import { salesOrders } from '../orders/salesOrders'
import { workOrdersWaiting } from '../orders/waiting'
import { mall, refuse, type Call } from '../server'
import { serveActions, takeIn } from '../orders/workOrderActions'

const { allowed, find, list } = installs

mall.post('/installOrder/applyPageList', call =>
  list(call, {
    all: -1,
    applied: ['applyDateStart', 'applyDateEnd'],
    finished: ['finishDateStart', 'finishDateEnd'],
    // A draft is listed only for the user who applied with it; orders in another state pass this
    // test for everyone.
    more: order =>
      fits(order.installType, call.body.installType, -1) &&
      (order.orderState !== draft || order.applyUserId === call.account.userId),
  }),
)

mall.get('/installOrder/lookDetails', ({ world, query }) => {
  const order = find(world, query) ?? refuse('工单不存在')
  // Without a sales order of that number, linked stays undefined, and the answer then has neither
  // the order nor its address.
  const linked = salesOrders(world).find(({ orderNo }) => orderNo === order.mallOrderNo)
  // Setting sent to undefined after the spread keeps the shipped items out of the JSON answer;
  // getBackDetails is the route that gives them.
  return { ...order, sent: undefined, customerOrderOutput: linked, addressInfo: linked?.addressInfo }
})

mall.post('/installOrder/customerOrderPage', ({ world, body }) =>
  pageOf(
    salesOrders(world).filter(
      order => fits(order.districtId, body.districtId) && JSON.stringify(order).includes(String(body.name ?? '')),
    ),
    body,
  ),
)

/**
 * Both saving routes go through here. tempSave drops the result with void and checks nothing
 * first, while addOrUpDate passes the stored order on to submitted.
 */
const store = (call: Call) => takeIn(call, installs, emptyApplication, applied)
mall.post('/installOrder/tempSave', call => void store(call))

const required = ['hopeInstallDate', 'customerContact', 'contactMobile', 'projectAddress']
mall.post('/installOrder/addOrUpDate', call => {
  const { body } = call
  const devices: DeviceLine[] = body.installOrderDetails ?? []
  // These checks stand before store, so a refused application saves nothing. An empty string
  // counts as missing, and at least one device line is needed.
  if (required.some(field => !body[field]) || !devices.length) refuse('申请信息不完整')
  // The flag may come as text: Number makes '0' falsy, where the bare string '0' would count as
  // set. One line with '1' is enough to require a sales order.
  if (devices.some(({ devicePayFlag }) => Number(devicePayFlag)) && !body.mallOrderNo) refuse('请关联销售订单')
  submitted(store(call))
})

serveActions('/installOrder', installs, {
  day: ['installDate', 'trueInstallDate'],
  cooperate: 'installAndCooperate',
  reasons: ['客户取消安装', '项目信息填写有误', '现场不具备安装条件'],
  /** The warehouse has no part in the app. */
  dispatched: ({ world }, order) => world.later('the warehouse ships', () => void shipped(world, order), 15_000),
})

/**
 * Items of these sorts are grouped by byKind in getBackDetails; items of other sorts keep a line
 * each.
 */
const filledByNumber = ['电池', '充电箱']
/** Batteries of a kind come as one line: which of them return, their numbers say. */
const byKind = (lines: SentItem[]) =>
  [...new Set(lines.map(({ materielFullName }) => materielFullName))].map(name => {
    // The first item lends its fields to the whole group. Three items of one name become one line
    // with outCount 3 and returnCount 3, and no snCode, since that would name just one of them.
    const alike = lines.filter(({ materielFullName }) => materielFullName === name)
    return { ...alike[0], snCode: '', outCount: alike.length, returnCount: alike.length }
  })

/** What went out with the order, by sort. */
mall.post('/installOrder/getBackDetails', ({ world, body }) => {
  const { sent } = find(world, { id: body.id }) ?? refuse('工单不存在')
  // A Set keeps the order of insertion, so the sorts appear in the order in which they first occur
  // among the sent items.
  return [...new Set(sent.map(({ productSort }) => productSort))].map(productSort => {
    const lines = sent.filter(item => item.productSort === productSort)
    const details = filledByNumber.includes(productSort)
      ? byKind(lines)
      : lines.map(line => ({ ...line, returnCount: line.snCode ? 1 : 0 }))
    return { productSort, details }
  })
})

mall.get('/installOrder/handOrScanSnCode', ({ world, query }) => {
  const { sent } = find(world, { installOrderNo: query.installOrderNo }) ?? refuse('工单不存在')
  // The first test keeps items without a number from matching a request whose snCode is empty.
  return sent.find(({ snCode }) => snCode && snCode === query.snCode) ?? refuse('该物品不属于此工单')
})

mall.post('/installOrder/finishAndSubmit', call => {
  const { memo, fileList } = call.body
  // allowed is evaluated first, as an argument, so ended runs only for an order it has returned.
  ended(allowed(call, 'finishButton'), memo, fileList, call.account.name)
})

mall.post('/installOrder/pickUpAndSubmit', call => {
  const { world, body, account } = call
  const order = allowed(call, 'finishButton')
  const { sendMode, logisticsId, logisticsOrderNo } = body.orderToExpressInput
  // Grouped lines from getBackDetails have an empty snCode. They are dropped before counting, or
  // two such lines would look like the same item returned twice: ['', '', 'A'] leaves ['A'], which
  // has no duplicate.
  const numbers = (body as Return).pickUpDetails.map(({ snCode }) => snCode).filter(Boolean)
  if (new Set(numbers).size < numbers.length) refuse('返回物品重复')
  // Only sendMode 0 asks for a carrier and a tracking number, and then both must be there. This is
  // settled before endedWithReturns changes the order.
  if (Number(sendMode) === 0 && !(logisticsId && logisticsOrderNo)) refuse('请填写快递信息')
  endedWithReturns(world, order, body as Return, account.name)
})

mall.get('/installOrder/getWorkOrderCount', ({ world, account }) => workOrdersWaiting(world, account))
