// Which sites the cleaners have asked to join, and which have taken them in.
import { records, type World } from '../world'

export interface Membership {
  userId: number
  districtId: number
  /** 0 under review, 1 approved, 2 rejected. */
  status: 0 | 1 | 2
  /** The cleaner works here at present. */
  current: boolean
}

export const memberships = records('memberships', (world): Membership[] => {
  const apply = () => memberships(world).push({ userId: 17, districtId: 101, status: 0, current: false })
  world.later('a newcomer asks to join', apply, 180_000)
  return [
    { userId: 1, districtId: 101, status: 1, current: true },
    { userId: 1, districtId: 102, status: 1, current: false },
    { userId: 1, districtId: 106, status: 1, current: false },
    { userId: 1, districtId: 103, status: 2, current: false },
    ...[11, 12, 13, 14].map(userId => ({ userId, districtId: 101, status: 1 as const, current: true })),
    { userId: 15, districtId: 101, status: 0, current: false },
    { userId: 16, districtId: 101, status: 2, current: false },
  ]
})

/** The ids of the sites that have taken a cleaner in. */
export const sitesJoined = (world: World, cleaner: number) =>
  memberships(world).flatMap(({ userId, status, districtId }) =>
    userId === cleaner && status === 1 ? [districtId] : [],
  )
