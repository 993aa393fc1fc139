// Pages on which the sites and goods of a marketing customer are picked.
import { asking } from '@/composables/asking'
import type { PaidGood } from '../terms/terms'

export interface SiteRow {
  id: number | string
  districtName?: string
  propertyName?: string
  agentName?: string
  salesName?: string
}

const folder = '/pages/common/marketingExpenses/customers'
/** For the site at a place of the form, which comes back with the answer. */
export const pickSite = asking<{ site: SiteRow; index?: string }>(`${folder}/siteList`, { event: 'updateCustomer' })
export const pickGoods = asking<{ goods: PaidGood[]; index?: string }>(`${folder}/marketingGoods`, {
  event: 'updateCustomerGoods',
})
/** Gives those that are left. */
export const reviewGoods = asking<PaidGood[]>(`${folder}/checkGoods`, {
  event: 'updateCheckGoods',
  key: 'customerCheckGoods',
})
