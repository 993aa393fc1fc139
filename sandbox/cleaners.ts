// Which sites the cleaners have asked to join, and where they work.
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
])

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
