// Removal orders, from the application to the end.
import { fits } from '../lists'
import type { Return } from '../orders/pickupOrders'
import { applied, emptyRemoval, ended, removals } from '../orders/removeOrders'
import { mall, refuse } from '../server'
import { goodsAt } from '../orders/siteGoods'
import { serveActions, takeIn } from '../orders/workOrderActions'

/**
 * These functions are called without removals in front of them, so they must not rely on this.
 */
const { allowed, find, list, step } = removals

mall.post('/withdrawOrder/applyPageList', call =>
  list(call, {
    all: -1,
    applied: ['applyTimeStart', 'applyTimeEnd'],
    finished: ['finishTimeStart', 'finishTimeEnd'],
    // Narrows the list by type, on top of the time ranges. The types are 0 and 1, so -1 cannot be
    // mistaken for one of them.
    more: order => fits(order.type, call.body.type, -1),
  }),
)
mall.get('/withdrawOrder/lookDetails', ({ world, query }) => find(world, query) ?? refuse('工单不存在'))

/** Single devices; what is only counted is not. */
mall.get('/withdrawOrder/queryCustomerListCount', ({ world, query }) =>
  goodsAt(world, query.districtId).reduce(
    (count, { details }) => count + details.filter(({ snCode }) => snCode).length,
    0,
  ),
)

mall.post('/withdrawOrder/addOrUpDate', call => {
  const { body, account } = call
  // The type must be the number 0 or 1: includes converts nothing, so the text "1" is refused. The
  // test for the memo stops an empty one.
  if (!body.memo || ![0, 1].includes(body.type)) refuse('申请信息不完整')
  // The order is taken in first, and only what takeIn returns is moved on by the step, under the
  // name of the account.
  step(takeIn(call, removals, emptyRemoval, applied), 'apply', account.name)
})

serveActions('/withdrawOrder', removals, {
  day: ['withdrawDate', 'trueWithdrawDate'],
  cooperate: 'withdrawAndCooperate',
  reasons: ['客户续签合同', '撤机信息填写有误'],
})

mall.post('/pickup/withdradFinish', call => {
  // The right to finish comes before the body is read, so an order that may not be finished is
  // refused whatever was filled in.
  const order = allowed(call, 'finishButton')
  const { sendMode, logisticsId, logisticsOrderNo } = (call.body as Return).orderToExpressInput
  // A sendMode of 0, as number or text, needs both the carrier and the number of the parcel; one
  // of the two is not enough. With 1 neither is asked for.
  if (Number(sendMode) === 0 && !(logisticsId && logisticsOrderNo)) refuse('请填写快递信息')
  // Runs only after both checks, so a refusal leaves the order as it was.
  ended(call.world, order, call.body as Return, call.account.name)
})
