import { defineStore } from 'pinia'
import { setters } from '../setters'

/** A site in a marketing form, with the goods chosen for it. */
export interface MarketingCustomer {
  districtId?: number | string
  districtName?: string
  propertyName?: string
  spuDetails?: object[] | null
  [field: string]: unknown
}

const state = () => ({
  /** The lines of the form now open, so that the goods picker sees what each holds. */
  customers: [] as MarketingCustomer[],
})

export const useMarketingCustomerStore = defineStore('marketingCustomer', {
  state,
  actions: setters<ReturnType<typeof state>>()({ updateCustomers: 'customers' }),
})
