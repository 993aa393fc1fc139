// Move orders, from the application to the end.
import { applied, devicesAt, emptyMove, ended, move, moves, submitted, targetsAt } from '../orders/moveOrders'
import { mall, refuse, type Call } from '../server'
import { serveActions, takeIn } from '../orders/workOrderActions'

const { allowed, find, list } = moves

mall.post('/relocationOrder/applyPageList', call =>
  list(call, {
    all: -1,
    applied: ['applyTimeStart', 'applyTimeEnd'],
    finished: ['finishTimeStart', 'finishTimeEnd'],
    // Drafts are their applicant's own.
    more: order => order.orderState !== 0 || order.applyUserId === call.account.userId,
  }),
)
mall.get('/relocationOrder/lookDetails', ({ world, query }) => find(world, query) ?? refuse('工单不存在'))

mall.post('/relocationOrder/deviceList', ({ world, body }) =>
  devicesAt(world, body.districtId, Number(body.deviceType)),
)
mall.get('/relocationOrder/queryTartarPosition', ({ world, query }) => targetsAt(world, query.districtId))

/**
 * Drafts and submissions are taken in the same way, through the shared takeIn with emptyMove and
 * applied; what sets a submission apart is the checks before it and submitted after it.
 */
const store = (call: Call) => takeIn(call, moves, emptyMove, applied)
// A draft may be incomplete, so nothing is checked here, and void keeps the stored order out of
// the answer.
mall.post('/relocationOrder/tempSave', call => void store(call))
mall.post('/relocationOrder/addOrUpDate', call => {
  const { relocationReason, hopeRelocationDate, detailsInputs } = call.body
  if (!relocationReason || !hopeRelocationDate) refuse('申请信息不完整')
  // Refuses a missing list as well as an empty one. This has to come before store, or a refused
  // application would still be saved.
  if (!detailsInputs?.length) refuse('请选择需要移机的设备')
  // store must return the order first, since submitted works on the stored record.
  submitted(store(call))
})

serveActions('/relocationOrder', moves, {
  day: ['trueRelocationDate', 'trueRelocationDate'],
  cooperate: 'relocationAndCooperate',
  reasons: ['客户取消移机', '移机信息填写有误'],
})

mall.post('/relocationOrder/finish', call => {
  const order = allowed(call, 'finishButton')
  const { memo, certificates, detailsInputs } = call.body
  if (!detailsInputs?.length) refuse('移机信息不能为空')
  // The devices are moved before the order is ended, and both steps get the same detailsInputs.
  // The checks above come first, so a refusal moves nothing.
  move(call.world, order, detailsInputs)
  ended(order, { memo, certificates, detailsInputs }, call.account.name)
})
