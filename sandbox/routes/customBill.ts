// The monthly bills of an agent's customers, as far as the agent has sold what stands on them.
import { fits, pageOf } from '../lists'
import { billMoney, bills } from '../mall/bills'
import { customersFound } from '../mall/companies'
import { customerOrders, shown } from '../mall/orders'
import { mall, refuse, whole, type Call } from '../server'

/**
 * Shows each monthly bill cut down to the orders that belong to the agent's customers. The bills
 * are copied with a shorter list of orders, so the stored ones stay whole, and bills left without
 * orders drop out. The counts, the pages and the details all start from these copies.
 */
function sold({ world, account }: Call) {
  const own = new Set(customerOrders(world, account))
  return bills(world)
    .map(bill => ({ ...bill, orders: bill.orders.filter(order => own.has(order)) }))
    .filter(({ orders }) => orders.length)
}
/**
 * The first order stands for the customer of the whole bill; it is there because sold has dropped
 * empty bills.
 */
const narrowed = (call: Call) =>
  sold(call).filter(({ orders }) => fits(orders[0].propertyId, call.body.propertyId, 0, '0'))

mall.post('/customBill/billStatis', call => {
  // A bill whose state is not 0, 2, 3 or 4 appears in none of the four counts.
  const count = (state: number) => narrowed(call).filter(({ billState }) => billState === state).length
  return { notBill: count(0), toBill: count(2), notPaid: count(3), paid: count(4) }
})
mall.post('/customBill/propertyBillPage', call => {
  const rows = narrowed(call).filter(({ billState }) => billState === Number(call.body.billState))
  return whole(
    pageOf(
      rows.map(bill => ({
        billNo: bill.billNo,
        billPeriod: bill.billPeriod,
        propertyName: bill.orders[0].propertyName,
        billTime: bill.billTime,
        billMoney: billMoney(bill),
      })),
      call.body,
    ),
  )
})
mall.post('/customBill/queryPropertyNew', customersFound)
mall.get('/customBill/queryBillDetail', call => {
  // Searching the cut-down bills means that one without orders of this agent is answered as
  // missing.
  const bill = sold(call).find(({ billNo }) => billNo === call.query.billNo) ?? refuse('账单不存在')
  return bill.orders.map(shown)
})
