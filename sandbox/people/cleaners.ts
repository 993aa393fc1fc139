// Where the cleaners work, and which restrooms they look after.
import { accounts } from './accounts'
import { memberships, type Membership } from './memberships'
import { toiletsOf } from '../sites/places'
import { refuse } from '../server'
import { sites } from '../sites/sites'
import { push } from '../sockets'
import { records, type World } from '../world'

/** Who looks after a restroom: user ids by the restroom's id. */
const caretakers = records('caretakers', world => {
  const team = cleanersAt(world, 101).map(({ userId }) => userId)
  // The last of them is new, and has no restroom yet.
  const busy = team.slice(0, -1)
  return new Map(
    toiletsOf(world, 101).map(({ toilet }, nth) => [toilet.id, [busy[nth % busy.length], ...(nth % 3 ? [] : [1])]]),
  )
})
export const caretakersOf = (world: World, toiletId: number) => [...new Set(caretakers(world).get(toiletId))]
export const setCaretakers = (world: World, toiletId: number, userIds: number[]) =>
  void caretakers(world).set(toiletId, userIds)
/** The restrooms of a site that somebody looks after. */
export const toiletsInCare = (world: World, districtId: unknown, userId: number) =>
  toiletsOf(world, districtId).filter(({ toilet }) => caretakersOf(world, toilet.id).includes(userId))

/** The accounts of those whom a site has taken in. */
export function cleanersAt(world: World, districtId: unknown) {
  const here = memberships(world).filter(one => one.districtId === Number(districtId) && one.status === 1)
  return accounts(world).filter(({ userId }) => here.some(one => one.userId === userId))
}

/** The same, as those see them who choose among them. */
export const teamOf = (world: World, districtId: unknown) =>
  cleanersAt(world, districtId).map(({ userId, name, sex, mobile }) => ({
    id: userId,
    name,
    sex,
    mobile,
    manageMemo: toiletsInCare(world, districtId, userId).length,
  }))

export function siteByNumber(world: World, districtNumber: unknown) {
  const site = sites(world).find(site => site.districtNumber === districtNumber)
  return site ?? refuse('站点编号不存在，请核对后重新输入')
}

/** The site where a cleaner works; nothing for those whom none has taken in. */
export function siteOfCleaner(world: World, userId: number) {
  const here = memberships(world).find(one => one.userId === userId && one.current)
  return sites(world).find(site => site.id === here?.districtId)
}

/** Takes a cleaner in, or turns them down; those who are taken in learn it at once. */
export function decide(world: World, application: Membership, accepted: boolean) {
  const { userId, districtId } = application
  application.status = accepted ? 1 : 2
  if (!accepted) return
  application.current = !siteOfCleaner(world, userId)
  const memo = sites(world).find(({ id }) => id === districtId)?.districtName
  push(world, { command: '0x011', data1: JSON.stringify({ memo }) }, { userId })
}

/** Ends a cleaner's work at a site; they go on at another that has taken them in. */
export function dismiss(world: World, membership: Membership) {
  const all = memberships(world)
  all.splice(all.indexOf(membership), 1)
  const { userId, districtId, current } = membership
  for (const { toilet } of toiletsInCare(world, districtId, userId))
    setCaretakers(
      world,
      toilet.id,
      caretakersOf(world, toilet.id).filter(id => id !== userId),
    )
  const next = current && all.find(one => one.userId === userId && one.status === 1)
  if (next) next.current = true
}

/** Files an application. When the site's manager does not look at it for long, a colleague of theirs approves. */
export function askToJoin(world: World, userId: number, districtNumber: unknown) {
  const { id: districtId } = siteByNumber(world, districtNumber)
  const all = memberships(world)
  const former = all.find(one => one.userId === userId && one.districtId === districtId)
  if (former && former.status !== 2) refuse('您已申请过该站点')
  const application: Membership = former ?? { userId, districtId, status: 0, current: false }
  application.status = 0
  if (!former) all.push(application)
  const approve = () => application.status === 0 && all.includes(application) && decide(world, application, true)
  world.later('the manager approves', approve, 60_000)
}
