// Who gets invoices: each direct customer with a site, and dealers with their sites in a city.
import { getDate } from '../../src/utils/dates'
import { total, yuan } from '../money'
import { sites } from '../sites/sites'
import { records, type World } from '../world'
import { lineTotal, salerOf, salers, sales, type Sale, type SaleLine } from './sales'

/**
 * Turns the world's sites into customers that invoices can be addressed to, and their sales into
 * rows about money. Sites outside the dealer cities become one customer apiece, while those in a
 * dealer city are gathered under its dealer. The `siteIds` built that way tie a customer to its
 * sales: `salesTo` selects by them, and `customerRow` sums the lines of the sales it is given.
 * Amounts are added up in cents and become yuan only when a row is written.
 */
export interface InvoiceCustomer {
  id: number
  /** 1 direct, 0 through a dealer. */
  orderType: 0 | 1
  /** What kind of dealer. */
  channelNo: string
  serialnumber: string
  identifier: string
  /** As the books know them; somebody has to enter it before the first invoice. */
  jinideName: string | null
  customerName: string
  saleName: string
  /** The seller, or the dealer. */
  agentName: string
  superAgentName?: string
  siteIds: number[]
}

/**
 * Since a city listed here is left out of the direct customers, each site belongs to exactly one
 * customer and no sale is counted for two.
 */
const dealers: Record<string, string> = { 深圳市: 'D', 成都市: 'Z', 重庆市: 'F' }

export const invoiceCustomers = records('invoiceCustomers', world => {
  // Site 101 gets id 3101, WY3101 and KH3101; dealers count from 4000. The two ranges stay apart
  // as long as site ids are below 1000.
  const numbers = (id: number) => ({ id, serialnumber: `WY${id}`, identifier: `KH${id}` })
  const direct = sites(world).filter(({ city }) => !dealers[city])
  return [
    ...direct.map((site, nth): InvoiceCustomer => {
      const { userName: saleName, agentName } = salerOf(salers(world), site)
      return {
        ...numbers(3000 + site.id),
        orderType: 1,
        channelNo: '',
        jinideName: nth % 6 === 2 ? null : `${site.districtName}运营管理有限公司`,
        customerName: site.propertyName,
        saleName,
        agentName,
        siteIds: [site.id],
      }
    }),
    ...Object.entries(dealers).map(([city, channelNo], nth): InvoiceCustomer => {
      const name = `${city.slice(0, 2)}洁源环保科技有限公司`
      return {
        ...numbers(4000 + nth),
        orderType: 0,
        channelNo,
        jinideName: name,
        customerName: '绿城服务',
        saleName: '',
        agentName: name,
        superAgentName: channelNo === 'D' ? '浙江洁云设备服务有限公司' : undefined,
        siteIds: sites(world)
          .filter(site => site.city === city)
          .map(({ id }) => id),
      }
    }),
  ]
})
/** Ids may arrive as text. */
export const customerOf = (world: World, id: unknown) =>
  invoiceCustomers(world).find(customer => customer.id === Number(id))

export const salesTo = (world: World, { siteIds }: InvoiceCustomer, all = sales(world)) =>
  all.filter(({ site }) => siteIds.includes(site.id))

/** Neither invoiced nor applied for. */
export const isOpen = ({ applied, invoicedAt }: SaleLine) => !applied && !invoicedAt

export function customerRow(customer: InvoiceCustomer, sold: Sale[]) {
  const lines = sold.flatMap(({ lines }) => lines)
  // A line that is applied for but not yet invoiced falls into neither of the two sums.
  const invoiced = lines.filter(({ invoicedAt }) => invoicedAt)
  // `siteIds` has to be blanked after the spread, or the customer's own value would win; JSON then
  // omits it.
  return {
    ...customer,
    siteIds: undefined,
    unInvoiceMoney: yuan(total(lines.filter(isOpen), lineTotal)),
    invoiceMoney: yuan(total(invoiced, lineTotal)),
    lastInvoiceTime: invoiced.length ? Math.max(...invoiced.map(({ invoicedAt }) => invoicedAt!)) : null,
  }
}

const taxRate = 13

/** A line as receivables and invoices tell it. */
export function lineRow(line: SaleLine) {
  const { id, materialNo, materielFullName, specifications, materielUnit, materialCount, price } = line
  const gross = lineTotal(line)
  // The price includes the tax, so 13 of 113 parts are tax: 1000 cents give 885 net, and the tax
  // is the remaining 115. Subtracting instead of rounding twice keeps net plus tax equal to gross.
  const net = Math.round((gross * 100) / (100 + taxRate))
  return {
    ...{ id, materialNo, materielFullName, specifications, materielUnit, materialCount },
    taxPrice: yuan(price),
    taxTotalPrice: yuan(gross),
    taxRate,
    taxAmount: yuan(gross - net),
    notTaxPrice: Math.round((price * 10_000) / (100 + taxRate)) / 10_000,
    notTaxAmount: yuan(net),
  }
}

/** What of a sale can still be invoiced. */
export function receivableRow({ id, site, receivableNo, orderNo, outTime, lines }: Sale) {
  const open = lines.filter(isOpen)
  return {
    id,
    districtName: site.districtName,
    receivableNo,
    orderNo,
    payMoney: yuan(total(lines, lineTotal)),
    notInvoiceMoney: yuan(total(open, lineTotal)),
    outOrderTime: getDate(outTime, 'date'),
    receivableTime: outTime,
    orderDetails: open.map(lineRow),
  }
}
