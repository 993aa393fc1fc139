// The monthly bills of those who buy on account.
import { pageOf } from '../lists'
import * as bills from '../mall/bills'
import type { Bill } from '../mall/bills'
import { shown } from '../mall/orders'
import { alipayOrder, payeeAccount } from '../mall/payments'
import { accounts } from '../people/accounts'
import { mall, refuse, whole, type Call } from '../server'
import { mailboxes } from './mallBillMail'

/**
 * Bills are shown, confirmed and paid here, by Alipay or by transfer. The routes start from the
 * bills that the account may see, and most pick one of them by number through asked. Both ways to
 * pay let bills.payable determine the orders from the amount sent, before any payment is set up or
 * announced.
 */
const seen = ({ world, account }: Call) => bills.billsSeenBy(world, account)
/**
 * The number may come in the query or the body and is compared as text. A bill of somebody else
 * looks like one that does not exist.
 */
const asked = (call: Call) =>
  seen(call).find(({ billNo }) => billNo === String(call.query.billNo ?? call.body.billNo)) ?? refuse('账单不存在')

/**
 * Stands in for a month without a bill, so that the page still gets its figures.
 */
const none = { billNo: '', billState: null, unPaidMoney: 0, paidMoney: 0, paidConfirmationMoney: 0, orderCount: 0 }

/**
 * Works without a bill too, which is why the user and the period are passed separately. mailCount
 * takes in only the user's mailboxes in state 1.
 */
function shownBill({ world }: Call, userId: number, billPeriod: unknown, bill?: Bill) {
  const { billNo, billState, billTime, billUpdateTime } = bill ?? {}
  return {
    billPeriod,
    ...(bill ? { billNo, billState, billTime, billUpdateTime, ...bills.figuresOf(bill) } : none),
    mailCount: mailboxes(world).filter(box => box.userId === userId && box.state === 1).length,
    userName: accounts(world).find(one => one.userId === userId)?.name ?? '',
  }
}
mall.post('/myBill/queryBill', call => {
  const { account, body } = call
  const period = String(body.bill_period)
  const all = seen(call).filter(({ billPeriod }) => billPeriod === period)
  // The account's own bill may be missing; myBill is then filled from none, and all bills found go
  // into otherBill.
  const own = all.find(({ userId }) => userId === account.userId)
  return {
    myBill: shownBill(call, account.userId, period, own),
    otherBill: all.filter(bill => bill !== own).map(bill => shownBill(call, bill.userId, period, bill)),
  }
})
mall.get('/myBill/queryBillState', call => ({ billState: asked(call).billState }))
mall.get('/myBill/confirmBill', call => bills.confirmBill(asked(call)))

mall.post('/myBill/queryBillDetail', call => {
  const { billState } = call.body
  // An empty or absent state means all orders. It has to be tested first, as Number('') would be 0
  // and filter by that.
  const orders = asked(call).orders.filter(
    order => billState === '' || billState === undefined || bills.repaymentState(order) === Number(billState),
  )
  return whole(pageOf(orders.map(shown), call.body))
})

mall.get('/myBill/getPayMethod', call => {
  const { billNo } = asked(call)
  return [
    { id: '1', name: '支付宝', payIdentifier: `ZFB${billNo}` },
    { id: '2', name: '线下付款', payIdentifier: `XX${billNo}` },
  ]
})
mall.post('/myBill/alipay', call => {
  const bill = asked(call)
  // These orders are settled on now; the callback below marks the same ones, even if the bill has
  // changed by the time the money arrives.
  const open = bills.payable(bill, call.body.payMoney)
  // Alipay takes money for a number only once.
  const number = `${bill.billNo}-${bill.orders.length - open.length}-${open.length}`
  const paid = () => bills.paidByAlipay(call.world, bill, open)
  return { content: alipayOrder(call, number, Number(call.body.payMoney), paid) }
})
mall.post('/myBill/offlinePay', call => {
  const bill = asked(call)
  // The transfer is only announced here. The buyer gets the identifier to quote and the account to
  // pay into.
  const { payIdentifier } = bills.transferAnnounced(call.world, bill, bills.payable(bill, call.body.payMoney))
  return { payIdentifier, mallPaymentAccount: payeeAccount }
})

mall.get('/myBill/paidRecord', call => bills.repaymentsOf(asked(call)))
mall.get('/myBill/offPayInfoByReId', call => {
  // The request names no bill, so the repayment is sought in all bills that the account may see.
  // One outside them is refused as missing.
  const repayment = seen(call)
    .flatMap(bills.repaymentsOf)
    .find(({ id }) => id === Number(call.query.repaymentId))
  return { account: payeeAccount, payIdentifier: repayment?.payIdentifier ?? refuse('还款记录不存在') }
})
