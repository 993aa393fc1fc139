/*
 * Sets up the question for a customer, answered through the selectAgents event.
 */
import type { Buyer } from '@/components/mall/buyers/buyer'
import { asking } from '@/composables/asking'

export const pickBillCustomer = asking<Buyer>('/pages/common/bills/chooseCustomer', { event: 'selectAgents' })
