// Where the mall delivers to.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { asking } from '@/composables/asking'

declare module '@/framework/events' {
  interface AppEvents {
    /** An address was added, changed or deleted. */
    updateAddressList: void
  }
}

export interface Address {
  id: number | string
  reveiveName: string
  reveiveNumber: string
  province: string
  city: string
  countyseat: string
  address: string
  districtId?: number | string | null
}

/** The user's own, or those of the customer for whom they order. */
export const getAddresses = (userId?: string) =>
  get<Envelope<Address[] | null>>(service.order.getOrderAddress, { userId })

/** Given the `addressId` that is chosen so far, and the `customerId`. */
export const pickAddress = asking<Address>('/pages/common/order/myAddress', { event: 'updateAddress' })
