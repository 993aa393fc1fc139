// Marketing customers, from the application to the agreed terms.
import { markCustomerRead } from '../finance/inbox'
import { contains, fits, pageOf, within } from '../lists'
import { commissionDue } from '../marketing/bills'
import { cancel, confirm, customerOrders, customerRow, find, life, submit } from '../marketing/customers'
import { agreeableGoods } from '../marketing/goods'
import { seenBy, someone } from '../marketing/people'
import { decided } from '../orders/workOrderActions'
import { mall, refuse } from '../server'

// An application is listed, opened, audited, confirmed or cancelled here, while its rules live in
// the imported customers module. Each action looks the order up by id, has life.allow check it
// against the button that stands for the action, and only then changes it. Lists and details go
// through seenBy, so an account works from the orders it may see.
mall.get('/marketingCustermer/getWorkOrderCount', ({ world, account }) => commissionDue(world, account))

mall.post('/marketingCustermer/applyPageList', ({ world, account, body }) => {
  // The rows are built before the filter because the conditions are put to fields of the row, not
  // of the stored order.
  const found = seenBy(world, customerOrders(world), account)
    .map(order => customerRow(world, order, account))
    .filter(
      row =>
        fits(row.orderState, body.orderState, -1) &&
        fits(row.marketingMethod, body.marketingMethod, -1) &&
        fits(row.deductMethod, body.deductMethod, -1) &&
        within(row.applyTime, body.applyTimeStart, body.applyTimeEnd) &&
        within(row.finishTime, body.finishTimeStart, body.finishTimeEnd) &&
        contains(row, body.name, 'agentName', 'districtName', 'propertyName', 'applyUserName', 'orderNo'),
    )
  return pageOf(found, body)
})

mall.post('/marketingCustermer/spuPageList', ({ world, body }) =>
  pageOf(
    agreeableGoods(world).filter(
      good => fits(good.spuType, body.spuType, '-1') && contains(good, body.name, 'spuName', 'spuNo'),
    ),
    body,
  ),
)

mall.post('/marketingCustermer/addOrUpDate', submit)
mall.get('/marketingCustermer/lookDetails', ({ world, account, query }) => {
  // An order that the account may not see gets the same answer as one that does not exist.
  const order =
    seenBy(world, customerOrders(world), account).find(({ orderNo }) => orderNo === query.orderNo) ??
    refuse('单据不存在')
  // Opening the details is what marks the order as read, so this request changes state although it
  // is a GET.
  markCustomerRead(world, account, order)
  return order
})

mall.post('/marketingCustermer/audit', call => {
  const { world, account, body } = call
  // The right is settled before the decision is read from the call, so a refused account leaves
  // the order as it was.
  const order = life.allow(world, find(world, body.id), account, 'auditButton')
  const { pass, said } = decided(call)
  life.step(order, pass ? 'pass' : 'reject', someone(account), said)
})
mall.post('/marketingCustermer/confirm', call => {
  const { world, account, body } = call
  const order = life.allow(world, find(world, body.id), account, 'confirmButton')
  const { pass, said } = decided(call)
  // An agreed confirmation takes its own path through confirm. A refused one is a 'sendBack', a
  // different step from the 'reject' of the audit.
  if (pass) confirm(order, account, said.memo)
  else life.step(order, 'sendBack', someone(account), said)
})
mall.get('/marketingCustermer/cancelReason', () => ['客户已终止合作', '提成信息填写有误', '重复申请', '其他原因'])
mall.post('/marketingCustermer/cancel', ({ world, account, body }) => {
  const order = life.allow(world, find(world, body.id), account, 'cancelButton')
  // The reason is evaluated before cancel is called, so an empty one is refused with the order
  // unchanged. The text is not compared with the list of reasons above.
  cancel(order, account, body.memo || refuse('请选择取消原因'))
})
