/*
 * Looks up an agent's customers by name, twenty to a page, and opens the details of a chosen one.
 */
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { openPage } from '@/framework/pages'

/** A customer in a list. */
export interface CustomerRow {
  properytId: number
  name: string
}
export const listCustomers = (name: string, page: number) =>
  post<Envelope<{ rows: CustomerRow[] }>>(service.customer.managementPageList, { name, page, rows: 20 })

/**
 * The row spells its key properytId; the page is given propertyId.
 */
export const openCustomer = ({ properytId }: CustomerRow) =>
  openPage('/pages/agent/children/customer/children/customerDetails', { type: 1, propertyId: properytId })
