// Faults at the sites, told by users or by the devices themselves, until they are mended.
import { devices } from '../devices/devices'
import { accounts } from '../people/accounts'
import { spotName, spotOf } from './places'
import { sites } from './sites'
import { records, type World } from '../world'

export interface MaintenanceAssignment {
  id: number
  /** Who has told it; 0 the device. */
  userId: number
  /**
   * The only link to a site: faultsAt finds the site through the device with this number.
   */
  snCode: string
  typeContent: string
  memo: string
  toiletNo: string
  positions: string
  handlerName?: string
  handlerMobile?: string
  createTime: number
  /** 0 reported, 1 handed out, 2 taken on, 3 on the way, 4 being solved, 5 solved. */
  status: number
  /** Addresses of what went with the report. */
  voice?: string
  pictures?: string[]
}
/**
 * Every other status counts as open.
 */
export const solved = 5

const faults = ['不出纸', '纸仓门打不开', '二维码损坏', '出纸长度不对', '屏幕不亮', '语音不响']
const hour = 3_600_000

/**
 * Mixes two sources: 23 faults told by a person, and one for each installed device whose own
 * status is not 1.
 */
export const maintenanceAssignments = records('maintenanceAssignments', world => {
  const [cleaner] = accounts(world)
  // The seeded accounts must hold one with role 1, or reading its name below throws.
  const handler = accounts(world).find(({ roleId }) => roleId === 1)!
  const told = Array.from({ length: 23 }, (_, nth): MaintenanceAssignment => {
    // The first six go through 0 to 5 and the other 17 are solved, which leaves five open.
    const status = nth < 6 ? nth : solved
    // The first three devices take turns, so there must be at least three, each at a site that
    // exists.
    const { snCode, districtId } = devices(world)[nth % 3]
    const { districtName } = sites(world).find(({ id }) => id === districtId)!
    // Ids fall as the faults get older. These run from 5000 down to 4978, well above those of the
    // sensed ones, which start at 4000. A handler is named only from status 2 on; below that,
    // spreading false adds no fields.
    return {
      id: 5000 - nth,
      userId: cleaner.userId,
      snCode,
      typeContent: faults[nth % faults.length],
      memo: nth % 2 ? '' : '早上巡检时发现，重启后没有恢复。',
      toiletNo: String(101 + (nth % 10)),
      positions: `${districtName} 一楼 ${nth % 2 ? '男' : '女'}卫生间 ${(nth % 6) + 1}号位`,
      createTime: Date.now() - nth * 31 * hour,
      status,
      ...(status > 1 && { handlerName: handler.name, handlerMobile: handler.mobile }),
    }
  })
  const sensed = devices(world)
    .filter(({ status, toiletId }) => status !== 1 && toiletId)
    .map((device, nth): MaintenanceAssignment => {
      // A device can keep a toiletId that its site no longer has; then there is no spot, and
      // number and place stay empty.
      const spot = spotOf(world, device)
      const { districtName } = sites(world).find(({ id }) => id === device.districtId)!
      return {
        id: 4000 - nth,
        userId: 0,
        snCode: device.snCode,
        typeContent: device.status === 3 ? '设备离线' : '电机故障',
        memo: '',
        toiletNo: spot?.toilet.no ?? '',
        positions: `${districtName} ${spotName(spot)}`,
        createTime: Date.now() - (nth + 1) * 7 * hour,
        status: 0,
      }
    })
  // The two lists overlap in time, with steps of 31 and of 7 hours, so only sorting them together
  // puts the newest first.
  return [...told, ...sensed].sort((one, other) => other.createTime - one.createTime)
})

/**
 * Goes by where a device belongs now, not where it was when the fault was told: if it moves to
 * another site, its old faults move with it.
 */
export const faultsAt = (world: World, siteIds: readonly number[]) => {
  const here = new Set(
    devices(world)
      .filter(({ districtId }) => siteIds.includes(districtId))
      .map(({ snCode }) => snCode),
  )
  return maintenanceAssignments(world).filter(({ snCode }) => here.has(snCode))
}
/**
 * The id may come as text from a request, and includes compares strictly, so "101" has to become
 * 101 first.
 */
export const openFaultsAt = (world: World, siteId: unknown) =>
  faultsAt(world, [Number(siteId)]).filter(({ status }) => status !== solved).length
