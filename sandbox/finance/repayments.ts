// What customers owe and have paid, month by month. Every sum is that of its orders, whatever they are grouped by.
import { contains, fits } from '../lists'
import { centsOf, total, yuan } from '../money'
import { type Account } from '../people/accounts'
import type { World } from '../world'
import { bookedSales } from './applications'
import { invoiceCustomers } from './customers'
import { dueTime, lineTotal, monthEnd, paidBy, salers, saleTotal, type Sale } from './sales'

/**
 * Works out for a chosen month what each booked order owed, what was repaid and what was invoiced,
 * then sums it by sales person, site or bill. `figuresOf` does the arithmetic for one order in
 * cents, and `ordersIn` keeps those that matter in the month. `bySaler` and `bySite` group them
 * for rows such as `targets` and `siteRow`; `ordersOf` picks the orders of one site, which
 * `narrowed`, `orderRow` and `bills` can take further. Conversion to yuan comes last, after the
 * summing.
 */
const day = 86_400_000

function month(period: string) {
  // A time without a zone is read as local time, which matches `monthEnd`. Text that isn't a month
  // makes both bounds NaN; comparisons with them fail, and no order counts.
  const start = new Date(`${period}-01T00:00`).getTime()
  return { start, end: monthEnd(start) }
}

/** One order in a month, in cents. */
function figuresOf(sale: Sale, period: string) {
  const { start, end } = month(period)
  // A past month is seen as it stood at its end, the current one as it stands now.
  const now = Math.min(end, Date.now())
  const due = dueTime(sale)
  const order = saleTotal(sale)
  // `paidBy` includes the moment it is given, so one millisecond earlier keeps a payment at the
  // very start inside this month. With 90000 cents ordered, 30000 paid before and 30000 during the
  // month, 60000 were open, 30000 are unpaid and 30000 repaid.
  const openBefore = order - paidBy(sale, start - 1)
  const unpaid = order - paidBy(sale, now)
  // An order due only after this month adds nothing here, though an early payment for it still
  // counts as repaid.
  const receivable = due <= end ? openBefore : 0
  const repaid = openBefore - unpaid
  // Due on 31 January means late once April is over. This looks at dates only, not at whether
  // anything is unpaid.
  const isLate = monthEnd(due, 3) < now
  const invoiced = sale.lines.filter(({ invoicedAt }) => invoicedAt)
  return {
    sale,
    due,
    order,
    unpaid,
    receivable,
    repaid,
    /** By more than three months. */
    isLate,
    isOverdue: due < now && unpaid > 0,
    invoiced: total(
      invoiced.filter(({ invoicedAt }) => invoicedAt! >= start && invoicedAt! <= end),
      lineTotal,
    ),
    uninvoiced: order - total(invoiced, lineTotal),
    counts: sale.outTime <= end && openBefore > 0,
  }
}
type Figures = ReturnType<typeof figuresOf>

/** The orders that count in a month: delivered by its end, and not paid before it. */
export const ordersIn = (world: World, period: string) =>
  bookedSales(world)
    .map(sale => figuresOf(sale, period))
    .filter(({ counts }) => counts)

/**
 * Keeps one decimal: 1 of 3 gives 33.3. With nothing owed it gives 0 instead of dividing by zero.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0)
const sumOf = (orders: Figures[], what: 'receivable' | 'repaid' | 'order' | 'invoiced' | 'unpaid') =>
  total(orders, order => order[what])

/** Owed and repaid, by how late it is; `owed` says how the servers call the first. */
function classes(orders: Figures[], owed: 'Target' | 'Receivable') {
  const groups = {
    pending: orders.filter(({ isLate }) => !isLate),
    overdue: orders.filter(({ isLate }) => isLate),
    total: orders,
  }
  // The keys are put together: `pending` with `Target` gives `pendingTargetAmount`,
  // `pendingRepaymentAmount` and `pendingTargetAmountPercent`. TypeScript can't follow that, hence
  // the cast.
  return Object.assign(
    {},
    ...Object.entries(groups).map(([name, some]) => ({
      [`${name}${owed}Amount`]: yuan(sumOf(some, 'receivable')),
      [`${name}RepaymentAmount`]: yuan(sumOf(some, 'repaid')),
      [`${name}${owed}AmountPercent`]: percent(sumOf(some, 'repaid'), sumOf(some, 'receivable')),
    })),
  ) as Record<string, number>
}

function summed(orders: Figures[], period: string) {
  const sitesIn = (some: Figures[]) => new Set(some.map(({ sale }) => sale.site.id)).size
  // Unpaid past the due date is enough here, while the overdue amounts in `classes` begin three
  // months later.
  const late = orders.filter(({ isOverdue }) => isOverdue)
  return {
    period,
    overdueCustomerCount: sitesIn(late),
    totalCustomerCount: sitesIn(orders),
    totalReceivableAmount: yuan(sumOf(orders, 'receivable')),
    totalOrderAmount: yuan(sumOf(orders, 'order')),
    overdueOrderCount: late.length,
    totalOrderCount: orders.length,
    invoiceAmount: yuan(sumOf(orders, 'invoiced')),
  }
}
export const targets = (orders: Figures[], period: string) => ({
  ...summed(orders, period),
  ...classes(orders, 'Target'),
})
export const receivables = (orders: Figures[], period: string) => ({
  ...summed(orders, period),
  ...classes(orders, 'Receivable'),
})

function groupBy(orders: Figures[], key: (order: Figures) => string | number) {
  const groups = new Map<string | number, Figures[]>()
  // The Map keeps the order in which keys first appear, and no group is ever empty, so callers may
  // read element 0.
  for (const order of orders) groups.set(key(order), [...(groups.get(key(order)) ?? []), order])
  return [...groups.values()]
}

type Query = Record<string, unknown>

export const isSaler = (world: World, { userId }: Account) => salers(world).some(saler => saler.userId === userId)

/** One group for each sales person; these see only themselves. */
export function bySaler(world: World, account: Account, { period, queryStr }: Query) {
  const seen = ordersIn(world, String(period)).filter(
    ({ sale: { saler } }) =>
      contains(saler, queryStr, 'userName', 'agentName') &&
      (!isSaler(world, account) || saler.userId === account.userId),
  )
  return groupBy(seen, ({ sale }) => sale.saler.userId)
}

/** Between two bounds in yuan, of which either may be left out; what is no number bounds nothing. */
const within = (value: number, from: unknown, to: unknown, unit = centsOf) => {
  // Blank values are caught first because `Number('')` and `Number(null)` are 0, and an upper
  // bound of 0 would shut out anything above it. NaN makes both comparisons below false, and
  // negating them lets the value through; `>=` and `<=` would not.
  const bound = (text: unknown) => (text === '' || text === null || text === undefined ? NaN : unit(text))
  return !(value < bound(from)) && !(value > bound(to))
}

const customerNames = (world: World, { sale: { site, saler } }: Figures) => {
  // In a dealer's city this finds the dealer, whose name then stands for all its sites.
  const customer = invoiceCustomers(world).find(({ siteIds }) => siteIds.includes(site.id))
  return {
    customerName: customer?.jinideName ?? site.propertyName,
    propertyName: site.propertyName,
    districtName: site.districtName,
    agentName: saler.agentName,
  }
}

/** One group for each site of a sales person. */
export function bySite(world: World, query: Query) {
  const own = ordersIn(world, String(query.period)).filter(
    ({ sale }) => sale.saler.userId === Number(query.salerUserId) && fits(sale.site.billType, query.billType),
  )
  return groupBy(own, ({ sale }) => sale.site.id).filter(orders => {
    const names = customerNames(world, orders[0])
    const isLate = orders.some(({ isLate, receivable }) => isLate && receivable)
    return (
      contains(names, query.queryStr, ...Object.keys(names)) &&
      fits(Number(isLate), query.overdueStatus) &&
      within(sumOf(orders, 'receivable'), query.startTotalReceivableAmount, query.endTotalReceivableAmount)
    )
  })
}
export function siteRow(world: World, orders: Figures[], period: string) {
  const { site, saler } = orders[0].sale
  return {
    ...receivables(orders, period),
    ...customerNames(world, orders[0]),
    salerUserId: saler.userId,
    districtId: site.id,
    propertyId: site.propertyId,
    paperSalesType: site.paperSalesType,
    billType: site.billType,
  }
}

/** The orders of a site are billed by the month in which they were delivered. */
const billOf = ({ sale: { site, outTime } }: Figures) => {
  const date = new Date(outTime)
  const text = `${date.getFullYear()}-${String(date.getMonth() + 1).padStart(2, '0')}`
  // Site 101 in May 2024 gets ZD202405101, so each pair of site and month has its own bill.
  return { billNo: `ZD${text.replace('-', '')}${site.id}`, billPeriod: text }
}

export const ordersOf = (world: World, query: Query) =>
  ordersIn(world, String(query.period)).filter(
    order =>
      order.sale.saler.userId === Number(query.salerUserId) &&
      order.sale.site.id === Number(query.districtId) &&
      fits(billOf(order).billNo, query.billNo),
  )

export const bills = (orders: Figures[]) =>
  groupBy(orders, order => billOf(order).billNo).map(some => ({
    ...billOf(some[0]),
    totalOrderCount: some.length,
    totalReceivableAmount: yuan(sumOf(some, 'receivable')),
    totalRepaymentAmount: yuan(sumOf(some, 'repaid')),
    unReceivableAmount: yuan(sumOf(some, 'unpaid')),
  }))

export function orderRow({ sale, due, order, unpaid, receivable, repaid, invoiced, uninvoiced }: Figures) {
  const last = sale.payments.at(-1)
  // `overdueDays` drops begun days: due three and a half days ago gives 3. It runs up to this
  // moment, even when the figures are for a past month.
  return {
    orderNo: sale.orderNo,
    userName: sale.userName,
    orderTime: sale.orderTime,
    totalReceivableAmount: yuan(receivable),
    totalOrderAmount: yuan(order),
    totalRepaymentAmount: yuan(repaid),
    unpayAmout: yuan(unpaid),
    invoiceAmount: yuan(invoiced),
    uninvoiceAmount: yuan(uninvoiced),
    overdueTime: due,
    overdueDays: unpaid ? Math.max(0, Math.floor((Date.now() - due) / day)) : 0,
    totalDays: Math.round((due - sale.outTime) / day),
    payTime: unpaid ? null : last?.at,
  }
}

/** The orders that the filters of their list leave. */
export function narrowed(orders: Figures[], query: Query) {
  return orders.filter(one => {
    const row = orderRow(one)
    // 2 is fully invoiced, 1 partly and 0 not at all: of 300 yuan, 100 without an invoice give 1.
    const invoiceState = !row.uninvoiceAmount ? 2 : row.uninvoiceAmount < row.totalOrderAmount ? 1 : 0
    return (
      contains(row, query.queryStr, 'userName', 'orderNo') &&
      fits(invoiceState, query.orderInvoiceState) &&
      fits(Number(one.isOverdue), query.overdueStatus) &&
      within(one.order, query.startTotalOrderAmount, query.endTotalOrderAmount) &&
      within(one.receivable, query.startTotalReceivableAmount, query.endTotalReceivableAmount) &&
      within(row.overdueDays, query.startOverdueDays, query.endOverdueDays, Number)
    )
  })
}
