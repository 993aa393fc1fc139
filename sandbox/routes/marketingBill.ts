// What commission has come to, site by site.
import { contains, pageOf, within } from '../lists'
import { bills, siteTotals } from '../marketing/bills'
import { seenBy } from '../marketing/people'
import { centsOf, total, yuan } from '../money'
import { mall, type Call } from '../server'

/**
 * Both routes draw on found, so for the same conditions the summary adds up all the rows that the
 * list shows page by page. Bills are first narrowed by viewer, state and time of application, then
 * summed by siteTotals, and only then filtered by amount and name.
 */
const [toPay, paid] = [2, 3]

function found({ world, account, body }: Call) {
  const { createTimeStart, createTimeEnd, costMin, costMax, name, orderStateS = [toPay, paid] } = body
  const included = seenBy(world, bills(world), account).filter(
    ({ orderState, applyTime }) =>
      orderStateS.includes(orderState) && within(applyTime, createTimeStart, createTimeEnd),
  )
  // The limits apply to the sum of a site, not to a single bill, and include their own value. An
  // empty limit becomes 0 or Infinity. The negated comparisons let a limit that is not a number
  // exclude nothing.
  const fitsCost = (amount: number) => !(amount < Number(costMin || 0)) && !(amount > Number(costMax || Infinity))
  return siteTotals(included).filter(
    row => fitsCost(row.mallOrderActualAmount) && contains(row, name, 'districtName', 'saleUserName', 'agentName'),
  )
}

mall.post('/marketingBill/pageList', call =>
  pageOf(
    found(call).map(row => ({ ...row, customerIds: undefined })),
    call.body,
  ),
)
mall.post('/marketingBill/summary', call => {
  const rows = found(call)
  // A customer that occurs in several rows counts once. Amounts are added in cents, as sums of
  // fractions would drift.
  return {
    marketingCustomerCount: new Set(rows.flatMap(({ customerIds }) => customerIds)).size,
    marketingCount: total(rows, ({ marketingCount }) => marketingCount),
    mallOrderActualAmount: yuan(total(rows, ({ mallOrderActualAmount }) => centsOf(mallOrderActualAmount))),
  }
})
