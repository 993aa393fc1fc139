// An application for an invoice, as its form and its detail know it.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { fomatMoneyStyle, type DateValue } from '@/utils'

type Amount = number | string | null

/** A line of a receivable; the servers keep more in it than the app knows. */
export interface InvoiceLine {
  makeInvoiceNameId?: number | string
  makeInvoiceName?: string
  makeInvoiceNormsId?: number | string
  makeInvoiceNorms?: string
  materialNo?: string
  materielFullName?: string
  specifications?: string
  materielUnit?: string
  materialCount?: Amount
  taxPrice?: Amount
  taxTotalPrice?: Amount
  taxRate?: Amount
  taxAmount?: Amount
  notTaxPrice?: Amount
  notTaxAmount?: Amount
}

/** Whom an invoice is made out to. */
export const emptyTitle = () => ({
  invoiceName: '',
  accountBank: '',
  accountName: '',
  accountNo: '',
  identificationNumber: '',
  invoiceAddress: '',
  invoiceContact: '',
})
export type InvoiceTitle = ReturnType<typeof emptyTitle>

export interface LogEntry {
  operationTheme: number
  operationTime?: DateValue
  userName?: string
  memo?: string | null
  invoiceUrl?: { url: string; name: string }[] | null
}

export interface InvoiceRecord extends Partial<InvoiceTitle> {
  id: number
  customerId?: number
  orderType: number
  jinideName?: string
  applyOrderNo?: string
  invoiceDate?: string
  invoiceType?: number
  invoiceCount?: number
  invoiceMoney?: Amount
  memo?: string | null
  receivableCount?: number
  mallOrderNos?: string[] | null
  details?: InvoiceLine[] | null
  processOut?: LogEntry[] | null
}

export const categories = [
  ['销售增值税专用发票', 0],
  ['销售普通发票', 1],
] as const

export const fetchInvoice = (id?: string) => post<Envelope<InvoiceRecord | null>>(service.invoice.lookDetails, { id })

/** What was sold, as forms and receivables show it. */
export const lineRows = (line: InvoiceLine) =>
  [
    ['物料编号', line.materialNo],
    ['产品名称', line.materielFullName],
    ['产品规格型号', line.specifications],
    ['单位', line.materielUnit],
    ['数量', line.materialCount],
    ['含税单价', fomatMoneyStyle(line.taxPrice)],
    ['价税合计', fomatMoneyStyle(line.taxTotalPrice)],
    ['税率（%）', line.taxRate],
    ['税额', fomatMoneyStyle(line.taxAmount)],
    ['不含税单价', fomatMoneyStyle(line.notTaxPrice)],
    ['不含税金额', fomatMoneyStyle(line.notTaxAmount)],
  ] as const

/** A single line has no number. */
export const lineTitle = (index: number, count: number) => (count === 1 ? '开票明细' : `开票明细${index + 1}`)
