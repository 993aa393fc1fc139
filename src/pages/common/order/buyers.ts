/*
 * Asks the user for an agent or a customer on two pages sharing one event.
 */
import type { Buyer } from '@/components/mall/buyers/buyer'
import { asking } from '@/composables/asking'

export const pickAgent = asking<Buyer>('/pages/common/order/chooseAgents', { event: 'selectAgents' })
export const pickCustomer = asking<Buyer>('/pages/common/order/chooseCustomers', { event: 'selectAgents' })
