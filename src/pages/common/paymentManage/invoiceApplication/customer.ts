// Who can get an invoice.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { DateValue } from '@/utils'

export interface Customer {
  id: number
  /** 1 direct, 0 through a dealer. */
  orderType: number
  channelNo?: string | null
  /** In the books; no invoice without it. */
  jinideName?: string | null
  customerName?: string
  saleName?: string | null
  agentName?: string
  unInvoiceMoney?: number | null
  invoiceMoney?: number
  lastInvoiceTime?: DateValue
  serialnumber?: string
  identifier?: string
}
/** Under these names pages hand a customer on. */
export interface CustomerKey {
  id: string
  orderType: string
  jinideName: string
}

export const customerHint = '公司名称\\销售人员\\物业\\站点\\客户名称\\开票名称搜索'
export const fetchCustomers = (query: object) =>
  post<Envelope<{ rows: Customer[] }>>(service.invoice.invoiceCustomerPageList, { ...query, rows: 20 })
