// The pages on which agents choose for a customer or a site.
import type { Choice } from '@/common/choices'
import { asking } from '@/composables/asking'
import type { Sku, SiteState } from './site/site'

const folder = '/pages/agent/children/customer/children/'

/** Who looks after a customer. */
export interface Saler {
  salesId: number
  userName: string
  mobile: string
  companyName: string
}
export interface Dealer {
  agentId: number
  agentName: string
}
export const pickSaler = asking<Saler>(`${folder}chooseSaler`, { event: 'chooseSaler' })
export const pickDealer = asking<Dealer>(`${folder}chooseServeCompany`, { event: 'updateServerCompany' })

export const pickState = asking<SiteState>(`${folder}chooseState`, { event: 'chooseDistrictState' })
export const pickSiteType = asking<Choice>(`${folder}siteTypes`, { event: 'siteTypes' })
/** The day of the month; -1 its last. */
export const pickBillDay = asking<number>(`${folder}chooseDate`, { event: 'chooseBillDate' })
export const pickBillType = asking<Choice>(`${folder}billTypes`, { event: 'updateBillType' })
export const pickServiceCompany = asking<Choice>(`${folder}chooseCompanys`, { event: 'updateServiceCompany' })
export const pickLabels = asking<Choice[]>(`${folder}setLabel`, { event: 'setTag' })
/** What a lump sum covers. */
export const pickGoods = asking<Sku[]>(`${folder}chooseGoods`, { event: 'updateSkus', key: 'checkSkus' })
