// Ordering at the mall: each way of payment makes the order itself.
import { contains, pageOf } from '../lists'
import { buyCompanies, orderFromCart, orderFromPreOrder, serviceCompanies } from '../mall/checkout'
import { monthly, toPay, type MallOrder } from '../mall/order'
import { isBuyer, orderBy, paid, transferred } from '../mall/orders'
import { alipayOrder, payeeAccount } from '../mall/payments'
import { buyerOf, customersAt } from '../mall/people'
import { mall, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'

/**
 * Marking the order as paid is handed over as a callback, so creating the payment does not itself
 * settle the order.
 */
const byAlipay = (call: Call, order: MallOrder) =>
  alipayOrder(call, order.orderNo, order.payMoney, () => paid(call.world, order))

/**
 * Each entry gives the paymentType to store and what the client needs next: payment content, the
 * payee's account, or null. The answer functions run after the order exists, as they read its
 * number, amount or identifier.
 */
const answers: Record<string, [paymentType: number, answer: (call: Call, order: MallOrder) => unknown]> = {
  aliPay: [1, (call, order) => ({ orderNo: order.orderNo, content: byAlipay(call, order) })],
  offlinePay: [2, (_, { payIdentifier }) => ({ payIdentifier, mallPaymentAccount: payeeAccount })],
  monthPay: [monthly, () => null],
  balancePay: [4, () => null],
  profitBalancePay: [5, () => null],
  activityBalancePay: [6, () => null],
}
for (const [name, [paymentType, answer]] of Object.entries(answers)) {
  mall.post(`/mallGoodsOrder/${name}`, call => {
    const { account: buyer, body } = call
    const { districtId } = body
    // With an orderNo the buyer is paying for a pre-order, otherwise the cart is turned into an
    // order. The paymentType of the route is handed over only in the second case.
    const order = body.orderNo ? orderFromPreOrder(call) : orderFromCart(call, { buyer, districtId, paymentType })
    return answer(call, order)
  })
}

/**
 * Guards both routes that pay again. Only the buyer gets through, and only while the order is
 * still in toPay, so an order that was paid or cancelled in the meantime is refused.
 */
function unpaid({ world, account, query }: Call) {
  const order = orderBy(world, query.orderNo)
  if (!isBuyer(order, account)) refuse('您无权操作该订单')
  if (order.orderState !== toPay) refuse('订单状态已变更，请刷新后重试')
  return order
}
mall.get('/mallGoodsOrder/aliPayAgain', call => byAlipay(call, unpaid(call)))
mall.get('/mallGoodsOrder/offlinePayAgain', call => {
  const order = unpaid(call)
  // Asking again also calls transferred, which the first offlinePay does not do here; the answer
  // names the account as account, not mallPaymentAccount.
  transferred(call.world, order)
  return { payIdentifier: order.payIdentifier, account: payeeAccount }
})

/** An agent orders for a customer, who then has to confirm; without that it goes on their monthly bill at once. */
mall.post('/mallGoodsOrder/beforehandOrder', call => {
  const { account: by, body } = call
  const buyer = buyerOf(call, body.userId)
  // Only an explicit 0 skips the confirmation: '0' gives false, while a missing value becomes NaN,
  // differs from 0 and makes a pre-order.
  const preOrder = Number(body.needConfirm) !== 0
  const paymentType = Number(body.paymentType)
  // Compares the account objects themselves, so an agent who turns out to be the buyer is refused.
  if (buyer === by) refuse('请选择客户')
  // Without confirmation the customer has no chance to pay, so only the monthly bill is possible.
  // All refusals come before orderFromCart, which leaves the cart as it was.
  if (!preOrder && paymentType !== monthly) refuse('此支付方式需要客户进行确认，请您修改后再进行提交')
  orderFromCart(call, { buyer, by, districtId: body.districtId, paymentType, preOrder })
})

mall.post('/mallGoodsOrder/selectDistrict', ({ world, account, body }) => {
  // The names are filtered over all sites before the page is cut, so the search is not limited to
  // one page.
  const found = sitesOf(world, account).filter(site => contains(site, body.districtName, 'districtName'))
  return pageOf(
    found.map(({ id, districtName }) => ({ key: id, value: districtName })),
    body,
  )
})
mall.get('/mallGoodsOrder/selectCustomer', ({ world, account, query }) => {
  // The customers of a site are given only to a user who has that site; another site is answered
  // as if it did not exist.
  if (!sitesOf(world, account).some(({ id }) => id === Number(query.districtId))) refuse('站点不存在')
  return customersAt(world, Number(query.districtId)).map(({ userId, name, mobile }) => ({
    userId,
    userName: name,
    mobile,
  }))
})

// Companies are kept by userId, and a user without an entry gets an empty list.
mall.get('/mallGoodsOrder/getBuyCompany', ({ world, account }) => buyCompanies(world)[account.userId] ?? [])
mall.get('/mallGoodsOrder/getServiceCompany', () => serviceCompanies)
// The first company is the default, so the order of serviceCompanies matters and the list must not
// be empty.
mall.get('/mallGoodsOrder/getDefaultServiceCompany', () => serviceCompanies[0].key)
