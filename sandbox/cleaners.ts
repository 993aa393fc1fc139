// Which sites the cleaners have asked to join, where they work, and which restrooms they look after.
import { accounts } from './accounts'
import { toiletsOf } from './places'
import { refuse } from './server'
import { sites } from './sites'
import { push } from './sockets'
import { records, type World } from './world'

export interface Membership {
  userId: number
  districtId: number
  /** 0 under review, 1 approved, 2 rejected. */
  status: 0 | 1 | 2
  /** The cleaner works here at present. */
  current: boolean
}

export const memberships = records('memberships', (): Membership[] => [
  { userId: 1, districtId: 101, status: 1, current: true },
  { userId: 1, districtId: 102, status: 1, current: false },
  { userId: 1, districtId: 106, status: 1, current: false },
  { userId: 1, districtId: 103, status: 2, current: false },
  ...[11, 12, 13, 14].map(userId => ({ userId, districtId: 101, status: 1 as const, current: true })),
])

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

export function siteByNumber(world: World, districtNumber: unknown) {
  const site = sites(world).find(site => site.districtNumber === districtNumber)
  return site ?? refuse('站点编号不存在，请核对后重新输入')
}

/** The ids of the sites that have taken a cleaner in. */
export const sitesJoined = (world: World, cleaner: number) =>
  memberships(world).flatMap(({ userId, status, districtId }) =>
    userId === cleaner && status === 1 ? [districtId] : [],
  )

/** The site where a cleaner works; nothing for those whom none has taken in. */
export function siteOfCleaner(world: World, userId: number) {
  const here = memberships(world).find(one => one.userId === userId && one.current)
  return sites(world).find(site => site.id === here?.districtId)
}

/** Files an application, which the site's manager approves after a while. */
export function askToJoin(world: World, userId: number, districtNumber: unknown) {
  const { id: districtId, districtName } = siteByNumber(world, districtNumber)
  const all = memberships(world)
  const former = all.find(one => one.userId === userId && one.districtId === districtId)
  if (former && former.status !== 2) refuse('您已申请过该站点')
  const application: Membership = former ?? { userId, districtId, status: 0, current: false }
  application.status = 0
  if (!former) all.push(application)
  world.later(
    'the manager approves',
    () => {
      application.status = 1
      application.current = !siteOfCleaner(world, userId)
      push(world, { command: '0x011', data1: JSON.stringify({ memo: districtName }) }, { userId })
    },
    15_000,
  )
}
