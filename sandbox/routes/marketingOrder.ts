// Expense bills, from the orders on which commission is claimed to the payment.
import { markBillRead } from '../finance/inbox'
import { salerOf, salers } from '../finance/sales'
import { contains, fits, pageOf, within } from '../lists'
import {
  billRow,
  bills,
  billTotals,
  cancel,
  claimed,
  find,
  life,
  paidThrough,
  pay,
  rowOf,
  submit,
} from '../marketing/bills'
import { claimableOrders, priced } from '../marketing/claims'
import { termsBy, validTerms } from '../marketing/customers'
import { seenBy, someone } from '../marketing/people'
import { yuan } from '../money'
import { decided } from '../orders/workOrderActions'
import { company } from '../people/staff'
import { mall, refuse } from '../server'
import { sites } from '../sites/sites'

// These routes follow an expense bill from the choice of customer and orders, through the
// calculation of amounts and the submission, to audit, confirmation and payment. The routes that
// choose orders and work out amounts store nothing themselves; they pass claimed(world) along so
// that all of them reckon with the same claims. Later steps find the bill by id and need
// life.allow to let the account act before life.step, pay or cancel moves it on.
mall.post('/marketingOrder/marketingOrderListByPage', ({ world, account, body }) => {
  // Each bill becomes a row first, since the filters look at fields of the row.
  const found = seenBy(world, bills(world), account)
    .map(bill => billRow(world, bill, account))
    .filter(
      row =>
        fits(row.orderState, body.orderState) &&
        within(row.applyTime, body.startCreateTime, body.endCreateTime) &&
        within(row.finishTime, body.startFinishTime, body.endFinishTime) &&
        contains(row, body.queryStr, 'applyAgentName', 'customName', 'applyUserName', 'marketingNo'),
    )
  return pageOf(found, body)
})
mall.get('/marketingOrder/marketingOrderScan', ({ world, account, query }) => {
  const { marketingNo } = query
  const bill =
    seenBy(world, bills(world), account).find(bill => bill.marketingNo === marketingNo) ?? refuse('单据不存在')
  // Reached only for a bill that the account may see; looking at it marks it as read.
  markBillRead(world, account, bill)
  return bill
})

mall.post('/marketingOrder/marketingCuntomerListByPage', ({ world, body }) => {
  // Fetched once for all sites and then divided among them by districtId.
  const terms = validTerms(world)
  const found = sites(world).flatMap(site => {
    const own = terms.filter(({ districtId }) => districtId === site.id)
    const row = {
      districtName: site.districtName,
      propertyName: site.propertyName,
      agentName: company,
      salerName: salerOf(salers(world), site).userName,
      customList: own.map(one => ({ ...rowOf(one), marketingSpuCount: one.spuDetails.length })),
    }
    const isFound = contains(row, body.queryStr, 'districtName', 'propertyName', 'agentName', 'salerName')
    // A site without valid terms is left out, and so is one that the search word does not match;
    // flatMap makes the empty list vanish.
    return own.length && isFound ? [row] : []
  })
  return pageOf(found, body)
})

mall.post('/marketingOrder/marketingMallOrderListByPage', ({ world, body }) => {
  // The page may still hold a customer whose terms have ended since; without terms there is
  // nothing to claim.
  const terms = termsBy(world, body.marketingCustomerId) ?? refuse('该客户的提成信息已失效')
  const word = body.queryStr
  // An order is found by its number or by any one of its lines. It then comes back whole, with the
  // lines that did not match as well.
  const found = claimableOrders(world, terms, claimed(world)).filter(
    order =>
      contains(order, word, 'orderNoMGO') ||
      order.orderDetailOutputList.some(line => contains(line, word, 'spuName', 'skuNo', 'skuLable')),
  )
  return pageOf(found, body)
})

mall.post('/marketingOrder/getTheoryAmountByMarketingGoodsDetails', ({ world, body }) => {
  // The amounts are worked out anew from the terms and the chosen orders, and turned into yuan
  // only for the answer.
  const { mallOrderList, theory, actual } = priced(world, body.marketingCustomerId, body.mallOrderList, claimed(world))
  return { mallOrderList, customTheoryAmount: yuan(theory), customActualAmount: yuan(actual) }
})
mall.post('/marketingOrder/getTotalTheoryAmount', ({ world, body }) =>
  billTotals(world, body.marketingAmountOutputList, claimed(world)),
)
// Works on the body alone: the actual amount is laid against the payment list sent along, and
// nothing is looked up or stored.
mall.post('/marketingOrder/getPaymentByActualAmount', ({ body }) => ({
  paymentList: paidThrough(body.userAccount.actualAmount, body.paymentList),
}))
mall.post('/marketingOrder/marketingOrderSubmit', submit)

mall.post('/marketingOrder/auditMarketingOrder', call => {
  const { world, account, body } = call
  // The three decisions share one pattern but differ in the flag that life.allow checks and in the
  // step that follows: 'pass' or 'reject' for the audit, 'confirm' or 'sendBack' for the
  // confirmation, payment or 'refusePayment' for the finance department.
  const bill = life.allow(world, find(world, body.id), account, 'isAudit')
  const { pass, said } = decided(call)
  life.step(bill, pass ? 'pass' : 'reject', someone(account), said)
})
mall.post('/marketingOrder/comfirmMarketingOrder', call => {
  const { world, account, body } = call
  const bill = life.allow(world, find(world, body.id), account, 'isConfirm')
  const { pass, said } = decided(call)
  life.step(bill, pass ? 'confirm' : 'sendBack', someone(account), said)
})
mall.post('/marketingOrder/financeAuditMarketingOrder', call => {
  const { world, account, body } = call
  const bill = life.allow(world, find(world, body.id), account, 'isPayment')
  const { pass, said } = decided(call)
  // Payment has its own function because it also takes the files that came with the request; a
  // refusal is an ordinary step.
  if (pass) pay(bill, account, said.memo, body.fileList)
  else life.step(bill, 'refusePayment', someone(account), said)
})
mall.post('/marketingOrder/cancelMarketingOrder', ({ world, account, body }) => {
  // The flag is spelled 'isCancle' here; changing it on this side alone would part it from the
  // name that life.allow is given to check.
  const bill = life.allow(world, find(world, body.id), account, 'isCancle')
  cancel(bill, account, body.memo || refuse('请选择取消原因'))
})
