// A customer of an agent: a property company with its sites.
import type { ImageContract } from '@/components/imageContracts/imageContract'
import { heldOf, without } from '@/components/forms/held'
import type { SiteRecord } from './site/site'

export const newCustomer = {
  id: '' as number | string,
  serialnumber: '',
  name: '',
  province: '',
  city: '',
  countyseat: '',
  address: '',
  contact: '',
  phone: '',
  mail: '',
  memo: '',
  /** Who sells to them. */
  userId: '' as number | string | null,
  userName: '' as string | null,
  account: '' as string | null,
  channelNo: '',
  /** The dealer that looks after them. */
  agentId: '' as number | string,
  agentName: '',
}
export type Customer = typeof newCustomer

export interface CustomerInfo {
  properytEntity?: Customer | null
  districtEntities?: SiteRecord[] | null
  contracts?: ImageContract[] | null
  /** In the view of a single contract. */
  contract?: ImageContract | null
}

const knownThere = ['id', 'serialnumber', 'userId', 'userName', 'account', 'channelNo', 'agentName'] as const
/** What the servers store beside the sales person. */
export const customerBody = (customer: Customer) => without(heldOf(newCustomer, customer) as Customer, ...knownThere)
