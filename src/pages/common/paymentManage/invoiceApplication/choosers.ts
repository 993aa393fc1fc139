// Pages on which the user picks or changes something for an application.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { asking } from '@/composables/asking'
import type { InvoiceTitle } from '../invoice/application'

/** A customer's name, number and account for invoices, as the servers keep them. */
export interface TitleEntry extends InvoiceTitle {
  id?: number
  customerId?: number | string
  customerName?: string
  /** The customer's own: 1 direct, 0 through a dealer. */
  type?: number | string
  /** 0 a company, 1 a person. */
  invoiceType?: number | ''
  memo: string
  /** 1: taken unless the user picks another. */
  defaultFlag: number
  modifyName?: string
  modifyTime?: number
}

const folder = '/pages/common/paymentManage/invoiceApplication'
export const pickTitle = asking<TitleEntry>(`${folder}/invoiceInfoList`, { event: 'updateInvoiceInfo' })
/** Gives the entry as it was saved. */
export const editTitle = asking<TitleEntry>(`${folder}/editInvoiceInfo`, { event: 'updateEditInvoiceInfo' })
/** All that a customer has had entered for such invoices. */
export const askTitles = (customerId?: number | string, orderType?: number | string, invoiceType?: number | string) =>
  post<Envelope<TitleEntry[] | null>>(service.invoice.invocieList, { id: customerId, orderType, invoiceType })
/** A name under which goods stand on an invoice, or their size: the sort is given as `type`. */
export const pickItem = asking<{ key: number | string; value: string }>(`${folder}/chooseMakeInvoiceName`, {
  event: 'updateInvoice',
})

declare module '@/framework/events' {
  interface AppEvents {
    /** A title has been changed, which a form may have taken before. */
    updateEditInvoiceInfo: TitleEntry
    /** There is another name for goods. */
    updateMakeInvocies: void
  }
}
