// What customers were sold, when it left the warehouse, what they have paid since and what was invoiced. Receivables,
// invoices and the figures of sales staff all follow from it.
import { agents } from '../people/agents'
import { monthly, received, shipped, signed, type MallOrder } from '../mall/order'
import { mallOrders } from '../mall/orders'
import { centsOf, total } from '../money'
import { staff } from '../people/staff'
import { sites, type Site } from '../sites/sites'
import { records, type World } from '../world'

const day = 86_400_000

export interface SaleLine {
  id: number
  materialNo: string
  materielFullName: string
  specifications: string
  materielUnit: string
  materialCount: number
  /** Of one piece, in cents, with tax. */
  price: number
  /** The application that asks for its invoice, if one does. */
  applied?: number
  invoicedAt?: number
}
export interface Sale {
  id: number
  orderNo: string
  /** Who ordered. */
  userName: string
  site: Site
  saler: Saler
  orderTime: number
  outTime: number
  /** Paid when it was ordered, not by the month. */
  prepaid: boolean
  receivableNo: string
  lines: SaleLine[]
  payments: { at: number; cents: number }[]
  /** The books know that somebody else is going to get the invoice. */
  transferred?: boolean
}
export interface Saler {
  userId: number
  userName: string
  agentId: number
  agentName: string
}

/** Each looks after some sites. */
export const salers = records('salers', (world): Saler[] => {
  const all = staff(world).filter(({ userId }) => userId === 18 || userId > 212)
  return all.slice(0, 13).map(({ userId, userName, companyName }) => {
    const agent = agents.find(({ name }) => name === companyName)!
    return { userId, userName, agentId: agent.id, agentName: agent.name }
  })
})
export const salerOf = (all: Saler[], { id }: Site) => all[(id - 101) % all.length]

/** The last moment of the month that lies so many months after a day's. */
export function monthEnd(time: number, after = 0) {
  const date = new Date(time)
  return new Date(date.getFullYear(), date.getMonth() + after + 1, 1).getTime() - 1
}
/** When an order is to be paid at the latest. */
export function dueTime({ site, orderTime, outTime, prepaid }: Sale) {
  if (prepaid) return orderTime
  const { billType } = site
  return monthEnd(outTime, billType === 'quarter' ? 3 - (new Date(outTime).getMonth() % 3) : parseInt(billType))
}

export const lineTotal = ({ price, materialCount }: SaleLine) => price * materialCount
export const saleTotal = ({ lines }: Sale) => total(lines, lineTotal)
export const paidBy = ({ payments }: Sale, time: number) =>
  total(
    payments.filter(({ at }) => at <= time),
    ({ cents }) => cents,
  )

const units: Record<string, string> = { 大卷厕纸: '箱', 大盘卷纸: '箱', 泡沫洗手液: '桶' }

/** How the books begin for an order that has left the warehouse. */
function entered(world: World, order: MallOrder, site: Site): Sale {
  const { id, orderNo, orderTime } = order
  const outTime = order.details.find(({ state }) => state === 1)?.createTime ?? orderTime
  const sale: Sale = {
    id,
    orderNo,
    userName: order.xiaDanRen,
    site,
    saler: salerOf(salers(world), site),
    orderTime,
    outTime,
    prepaid: order.paymentType !== monthly,
    receivableNo: `YS${orderNo.slice(2)}`,
    lines: order.orderDetailOutput.map(({ skuNo, spuName, spuModel, count, price }, nth) => ({
      id: id * 100 + nth,
      materialNo: skuNo,
      materielFullName: spuName,
      specifications: spuModel,
      materielUnit: units[spuName] ?? '台',
      materialCount: count,
      price: centsOf(price),
    })),
    payments: [],
  }
  // Most pay in the month in which they have to, some a part of it, a few never do.
  const habit = (id * 7) % 11
  const paidAt = sale.prepaid ? orderTime : dueTime(sale) - (3 + (id % 20)) * day
  if (sale.prepaid || (habit < 8 && paidAt < Date.now())) {
    const cents = !sale.prepaid && habit > 5 ? Math.floor(saleTotal(sale) / 3) : saleTotal(sale)
    sale.payments.push({ at: paidAt, cents })
  }
  // The invoices for older orders are written; at the first site nobody has asked for any.
  const invoicedAt = outTime + 40 * day
  if (site.id !== 101 && invoicedAt < Date.now()) for (const line of sale.lines) line.invoicedAt = invoicedAt
  return sale
}

const books = records('books', () => new Map<string, Sale>())

/** What sites have bought and got, the newest first. */
export const sales = (world: World) =>
  mallOrders(world)
    .filter(({ districtId, orderState }) => districtId && [shipped, signed, received].includes(orderState))
    .flatMap(order => {
      const site = sites(world).find(({ id }) => id === order.districtId)
      const known = books(world).get(order.orderNo) ?? (site && entered(world, order, site))
      // Its site has been given up.
      if (!known) return []
      books(world).set(order.orderNo, known)
      return known
    })
