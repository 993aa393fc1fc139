// Batteries of devices, and what was found when somebody inspected them.
import { refuse } from '../server'
import { timeAt } from '../sites/eventRepairs'
import { sites } from '../sites/sites'
import { records, type World } from '../world'

export interface Battery {
  snCode: string
  productionDate: string
}
export interface Inspection extends Battery {
  id: number
  districtId: number
  districtName: string
  agentName: string
  checkUserName: string
  checkTime: string
  /** 1: a major one. */
  checkType: 0 | 1
  memo: string
  /** Findings, and two measurements. */
  [finding: `checkRecord${number}`]: unknown
}

const day = 86_400_000

/**
 * Forty batteries, DC24100 to DC24139. The month is nth % 9 + 1, so it stays a single digit and
 * fits behind the fixed zero.
 */
export const batteries = records('batteries', () =>
  Array.from({ length: 40 }, (_, nth): Battery => ({
    snCode: `DC24${String(100 + nth)}`,
    productionDate: `2024-0${(nth % 9) + 1}-12`,
  })),
)

/**
 * Just the first 23 batteries have been inspected, one record each, six days apart: nth 4 lies 24
 * days back. The fixed texts for checkRecord3 and checkRecord4 stand after the spread, so they
 * replace the generated 0 or 1.
 */
export const inspections = records('batteryInspections', (world): Inspection[] =>
  batteries(world)
    .slice(0, 23)
    .map((battery, nth) => {
      // Needs at least four sites, or site is undefined and reading its id throws.
      const site = sites(world)[nth % 4]
      return {
        ...battery,
        id: world.nextId(),
        districtId: site.id,
        districtName: site.districtName,
        agentName: '浙江洁云设备服务有限公司',
        checkUserName: nth % 3 ? '吴安装' : '李代理',
        checkTime: timeAt(Date.now() - nth * 6 * day),
        checkType: nth % 3 ? 1 : 0,
        memo: nth % 5 ? '' : '触点已用橡皮清理',
        ...Object.fromEntries(
          Array.from({ length: 14 }, (_, index) => [`checkRecord${index + 1}`, Number((nth + index) % 7 === 6)]),
        ),
        checkRecord3: '21',
        checkRecord4: '12.6',
      }
    }),
)

export const batteryOf = (world: World, snCode: unknown) =>
  batteries(world).find(battery => battery.snCode === snCode) ?? refuse('电池SN号不存在')

/**
 * Undefined when nothing falls within 30 days. A checkTime that does not parse gives NaN, which
 * compares as false and counts as not inspected.
 */
export const inspectedLately = (world: World, snCode: string) =>
  inspections(world).find(record => record.snCode === snCode && Date.parse(record.checkTime) > Date.now() - 30 * day)
