// For whom somebody acts at the mall: themselves, or, as an agent, a customer.
import { accounts, type Account } from '../people/accounts'
import { refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import type { World } from '../world'

/** Who may order for a site. */
export const customersAt = (world: World, districtId: number) =>
  accounts(world).filter(
    account => account.enterpriseType === 2 && sitesOf(world, account).some(({ id }) => id === districtId),
  )

/** Whose cart, addresses or order is meant; without a name the caller's own. */
export function buyerOf({ world, account }: Call, userId?: unknown): Account {
  if (!Number(userId) || Number(userId) === account.userId) return account
  const customer = accounts(world).find(one => one.userId === Number(userId))
  const isSeller =
    account.enterpriseType === 1 && sitesOf(world, account).some(({ id }) => customersAt(world, id).includes(customer!))
  return isSeller ? customer! : refuse('无权为该用户操作')
}
