// Pages on which the parts of an expense bill are picked.
import { asking } from '@/composables/asking'
import type { Amount, Claim, Leg, MallOrder, Payee } from './bill'

/** Terms that were agreed on for a site. */
export type AgreedTerms = Partial<Omit<Claim, 'mallOrderList'>> & { marketingSpuCount?: number }
export interface PickedOrders {
  /** With the commission on each line. */
  checkOrders: MallOrder[]
  marketingCustomerId?: string
  customTheoryAmount?: Amount
  customActualAmount?: Amount
  index?: string
}

const folder = '/pages/common/marketingExpenses/expenses'
/** For the claim at a place of the form, which comes back with the answer. */
export const pickTerms = asking<{ site: AgreedTerms; index?: string }>(`${folder}/siteList`, {
  event: 'updateCustomerSite',
})
export const pickOrders = asking<PickedOrders, MallOrder[]>(`${folder}/marketingOrders`, {
  event: 'updateAddFormCheckMarketingOrders',
  key: 'checkMarketingOrders',
})
/** Gives those that are left. */
export const reviewOrders = asking<
  MallOrder[],
  { checkOrders: MallOrder[]; marketingCustomerId?: string; index?: string }
>(`${folder}/checkOrders`, { event: 'updateCheckMarketingOrders', key: 'checkMarketingOrders' })
export const pickPayee = asking<Omit<Payee, 'theoryAmount' | 'actualAmount'>>(`${folder}/personalRecieveInfo`, {
  event: 'updatePersonalAccount',
})
export const pickLeg = asking<Leg>(`${folder}/companyPayInfo`, { event: 'updateExpensesCompanyPayInfo' })

declare module '@/framework/events' {
  interface AppEvents {
    /** The user has another account to which commission can be paid. */
    updateAccountList: void
  }
}
