// Invoices, from the receivable to the file.
import {
  applicationDetail,
  applicationRow,
  applicationsDue,
  apply,
  bookedSales,
  cancel,
  confirm,
  find,
  issue,
  life,
  mayBeTransferred,
  resubmit,
  seenBy,
} from '../finance/applications'
import { customerOf, customerRow, invoiceCustomers, receivableRow, salesTo } from '../finance/customers'
import { markInvoiceRead } from '../finance/inbox'
import { sales } from '../finance/sales'
import { invoiceItems, titlesFor } from '../finance/titles'
import { contains, fits, pageOf, within } from '../lists'
import { decided } from '../orders/workOrderActions'
import { mall, refuse } from '../server'

mall.post('/invoice/invoiceCustomerPageList', ({ world, body }) => {
  const names = ['jinideName', 'customerName', 'saleName', 'agentName']
  // The search works on the customers themselves, before their rows are made, so sales are
  // gathered only for those who match.
  const found = invoiceCustomers(world).filter(
    customer => fits(customer.orderType, body.orderType) && contains(customer, body.name, ...names),
  )
  return pageOf(
    found.map(customer => customerRow(customer, salesTo(world, customer, bookedSales(world)))),
    body,
  )
})

mall.post('/invoice/receivableOrderPage', ({ world, body }) => {
  const customer = customerOf(world, body.id) ?? refuse('客户不存在')
  // The filters run in a fixed order: transferred sales, then orders without details, then the
  // search. The search comes last because it looks at fields of the finished row.
  const open = salesTo(world, customer, bookedSales(world))
    // Under the customer's own name the books no longer have what somebody else gets the invoice for.
    .filter(({ transferred }) => !transferred || !body.jinideName)
    .map(receivableRow)
    .filter(({ orderDetails }) => orderDetails.length)
  return pageOf(
    open.filter(row => contains(row, body.name, 'districtName', 'orderNo', 'receivableNo', 'payMoney')),
    body,
  )
})

mall.post('/invoice/invocieList', ({ world, body }) => titlesFor(world, body.id, body.invoiceType))

mall.post('/invoice/transferOrderVerify', ({ world, body }) => {
  // An answer without content means yes. Otherwise the transfer is scheduled and this request is
  // still refused, so the user has to ask again later, when the sales are marked.
  if (mayBeTransferred(world, body.orderNo)) return
  // Whoever is told so asks the bookkeepers.
  world.later(
    'the bookkeepers transfer receivables',
    () => {
      // The sales are read when the job runs, not when it is scheduled, so the marks go to the
      // records as they are then.
      for (const sale of sales(world)) if (body.orderNo.includes(sale.orderNo)) sale.transferred = true
    },
    20_000,
  )
  refuse('应收单尚未转销')
})

// An id means that an existing application is sent in again; without one a new application is
// made.
mall.post('/invoice/addOrUpDate', call => (call.body.id ? resubmit(call) : apply(call)))

mall.get('/invoice/getInvoiceNameAndNorms', ({ world, query }) =>
  invoiceItems(world)
    .filter(({ type }) => type === Number(query.type))
    .map(({ key, value }) => ({ key, value })),
)
mall.post('/invoice/addInvoiceNameAndNorms', ({ world, body }) => {
  const value = String(body.content ?? '')
  // Whatever is not 0 becomes 1, so only two types are ever stored: '0' gives 0, while '1', '2'
  // and a missing type give 1.
  const type = Number(body.type) === 0 ? 0 : 1
  if (!value) refuse('请输入名称')
  // A name must be unique within its type only; the same text may stand once under each.
  if (invoiceItems(world).some(item => item.type === type && item.value === value)) refuse('该名称已存在')
  invoiceItems(world).push({ key: world.nextId(), type, value })
})
mall.get('/invoice/deleteInvoiceNameAndNorms', ({ world, query }) => {
  const place = invoiceItems(world).findIndex(({ key }) => key === Number(query.id))
  // findIndex gives -1 for an unknown key, and splice(-1, 1) would remove the last entry, so the
  // refusal has to come first.
  if (place < 0) refuse('该名称已删除')
  invoiceItems(world).splice(place, 1)
})

/** "Ended" are those with their invoice and those that were given up. */
const ended = 3
mall.post('/invoice/invoiceApplyPageList', ({ world, account, body }) => {
  // State, type and dates are tested on the application, the name on the finished row. An
  // applyState of 3 finds states 3 and 5 together; other values go through fits, with -1 as its
  // third argument.
  const found = seenBy(world, account)
    .filter(
      one =>
        (body.applyState === ended
          ? one.applyState === 3 || one.applyState === 5
          : fits(one.applyState, body.applyState, -1)) &&
        fits(one.orderType, body.orderType, -1) &&
        within(one.applyDate, body.applyDateStart, body.applyDateEnd) &&
        within(one.handleDate, body.handleDateStart, body.handleDateEnd) &&
        within(one.invoicingDate, body.invoicingDateStart, body.invoicingDateEnd),
    )
    .map(one => applicationRow(world, one, account))
  const names = ['agentName', 'applyUserName', 'propertyName', 'custerName', 'invoiceName']
  return pageOf(
    found.filter(row => contains(row, body.name, ...names)),
    body,
  )
})
mall.post('/invoice/lookDetails', ({ world, account, body }) => {
  const application = find(world, body.id) ?? refuse('开票申请不存在')
  // Opening the details is what marks the application as read for this account, so this request
  // changes data although it only seems to look.
  markInvoiceRead(world, account, application)
  return applicationDetail(application)
})

mall.post('/invoice/audit', call => {
  const { world, account, body } = call
  // life.allow gets the account and the name of the button, and the step below works on the
  // application it returns. The confirm and cancel routes begin in the same way, each with its own
  // button.
  const application = life.allow(world, find(world, body.id), account, 'auditButton')
  const { pass, said } = decided(call)
  // Both verdicts are recorded as a step, with the person who decided and what was said.
  life.step(application, pass ? 'pass' : 'reject', { userId: account.userId, userName: account.name }, said)
})
mall.post('/invoice/confirm', call => {
  const { world, account, body } = call
  const application = life.allow(world, find(world, body.id), account, 'invoiceConfirmButton')
  const { pass, said } = decided(call)
  // A rejection is an ordinary step, as in the audit, and ends here. Only a confirmed application
  // goes on to confirm and to the scheduled issue.
  if (!pass) return life.step(application, 'reject', { userId: account.userId, userName: account.name }, said)
  confirm(world, application, account, said.memo)
  // The invoice is not there when the request returns; it is issued by this later job, which is
  // scheduled only after confirm has gone through.
  world.later('the office issues invoices', () => issue(world, application), 15_000)
})
mall.get('/invoice/cancelReason', () => ['客户信息有误', '客户暂不需要发票', '重复申请', '其他原因'])
mall.post('/invoice/cancel', ({ world, account, body }) => {
  const application = life.allow(world, find(world, body.id), account, 'cancelButton')
  // The arguments are evaluated before cancel is called, so an empty reason is refused while the
  // application is still unchanged.
  cancel(world, application, account, body.memo || refuse('请选择取消原因'))
})
mall.get('/invoice/toDoCount', ({ world, account }) => applicationsDue(world, account))
