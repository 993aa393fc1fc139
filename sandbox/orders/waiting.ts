import type { Account } from '../people/accounts'
import type { World } from '../world'
import { deliveries } from './deliveryOrders'
import { installs } from './installOrders'
import { moves } from './moveOrders'
import { pickups } from './pickupOrders'
import { removals } from './removeOrders'

/** How many orders of each kind wait for the user. */
export const workOrdersWaiting = (world: World, account: Account) => ({
  installCount: installs.due(world, account),
  deliveryCount: deliveries.due(world, account),
  pickupCount: pickups.due(world, account),
  withdrawCount: removals.due(world, account),
  relocationOrderCount: moves.due(world, account),
})
