// What customers owe and have paid: by sales person, by site, by bill and by order.
import {
  bills,
  bySaler,
  bySite,
  isSaler,
  narrowed,
  orderRow,
  ordersOf,
  receivables,
  siteRow,
  targets,
} from '../finance/repayments'
import { pageOf } from '../lists'
import { billTypes } from '../sites/terms'
import { mall } from '../server'

/**
 * Builds the paths that share this long beginning: at('Page') gives
 * '/salerRepayment/salerRepaymentPage'.
 */
const at = (name: string) => `/salerRepayment/salerRepayment${name}`

// bySaler returns one group of orders for each row. The sales person is read from the first order,
// so a group must not be empty; the figures from targets are spread last and win over fields of
// the same name.
mall.post(at('Page'), ({ world, account, body }) =>
  pageOf(
    bySaler(world, account, body).map(orders => ({ ...orders[0].sale.saler, ...targets(orders, body.period) })),
    body,
  ),
)
// flat joins the groups into one list, so the same targets function gives the totals over all
// sales persons.
mall.post(at('Statistics'), ({ world, account, body }) => targets(bySaler(world, account, body).flat(), body.period))
mall.post('/salerRepayment/isSalerCheck', ({ world, account }) => isSaler(world, account))

mall.post(at('CustomerStatisticsPage'), ({ world, body }) =>
  pageOf(
    bySite(world, body).map(orders => siteRow(world, orders, body.period)),
    body,
  ),
)
// Takes the same groups as the page above, joined into one list, so the figures cover all pages.
mall.post(at('CustomerStatistics'), ({ world, body }) => receivables(bySite(world, body).flat(), body.period))
mall.get('/salerRepayment/selectBillType', () => Object.entries(billTypes).map(([key, value]) => ({ key, value })))

mall.post(at('BillPage'), ({ world, body }) => pageOf(bills(ordersOf(world, body)), body))
// Narrowing comes before paging, so pages are cut from the orders that remain.
mall.post(at('CustomerOrderPage'), ({ world, body }) =>
  pageOf(narrowed(ordersOf(world, body), body).map(orderRow), body),
)
