// The pages of a purchase that answer another one.
import type { Choice } from '@/common/choices'
import { asking } from '@/composables/asking'
import type { ChosenActivity } from './offers/activity'

/** Given what the `msg` says so far. */
export const writeMessage = asking<{ msg: string }>('/pages/common/purchase/leaveMessage', { event: 'buyermsgs' })

/** Among the offers for the order that the cart's store holds. An empty record: none of them. */
export const pickActivity = asking<ChosenActivity | Record<string, never>>('/pages/common/purchase/activitys', {
  event: 'activityData',
})

/** Who sells to an agent, and, with the `type` "buy", for which of their companies they buy. */
export const pickSeller = asking<Choice>('/pages/common/purchase/checkCompany', { event: 'companyUpdate' })
export const pickBuyer = asking<Choice>('/pages/common/purchase/checkCompany', { event: 'buyCompanyUpdate' })

/** Given the `selectSiteId` that is chosen so far. */
export const pickSite = asking<Choice>('/pages/common/purchase/selectSimpleSite', { event: 'selectSite' })
