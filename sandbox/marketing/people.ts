// Who has which part in the marketing business: sales staff apply, the head of their department audits, the finance staff
// confirm and pay.
import { accounts, type Account } from '../people/accounts'
import { salers } from '../finance/sales'
import type { World } from '../world'

const [head, finance] = [5, 10]

export const someone = ({ userId, name }: Account) => ({ userId, userName: name })

export function peopleOf(world: World, { applyUserId, applyUserName }: { applyUserId: number; applyUserName: string }) {
  const who = (id: number) =>
    accounts(world)
      .filter(({ userId }) => userId === id)
      .map(someone)
  return { applicant: [{ userId: applyUserId, userName: applyUserName }], head: who(head), finance: who(finance) }
}

/** Sales staff see their own. */
export const seenBy = <Thing extends { applyUserId: number }>(world: World, things: Thing[], { userId }: Account) =>
  salers(world).some(saler => saler.userId === userId)
    ? things.filter(({ applyUserId }) => applyUserId === userId)
    : things

/** Those who act in the records from before the app was opened. */
export const cast = (world: World) => {
  const who = (id: number) => accounts(world).find(({ userId }) => userId === id)!
  return { manager: who(3), saler: who(18), head: who(head), finance: who(finance) }
}
