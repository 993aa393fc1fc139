// What a site holds of the company's goods: its devices, and what belongs to them.
import { airDetectors } from './airDetectors'
import { devices, foamMachines, type Place } from './devices'
import { gateways } from './gateways'
import { installOf } from './places'
import type { World } from './world'

export interface SiteGood {
  /**
   * Empty for spare parts; takeDown finds devices by this number.
   */
  snCode: string
  materielFullName: string
  specifications: string
  /**
   * 1 to 4 for the kinds of devices, 5 to 9 for the spare parts in the order of their list.
   */
  materielDefinitionId: number
  warehouseName: string
  address: string
  installAddress: string
  /** 4 in use, 5 not yet. */
  state: number
  /** How many there are. */
  currentInventory: number
  /**
   * The same number as currentInventory: 1 for a device, the whole count for a spare part.
   */
  outCount: number
}
export interface GoodsGroup {
  productSort: string
  /**
   * Not empty in what goodsAt returns, since groups without details are dropped there.
   */
  details: SiteGood[]
}

/** Spare parts of a site with so many dispensers, counted and without serial numbers of their own. */
const parts = (dispensers: number): [sort: string, name: string, specifications: string, count: number][] => [
  ['电池', '锂电池', '12V 5Ah', Math.ceil(dispensers / 10)],
  ['充电箱', '充电箱', '10路', Math.ceil(dispensers / 50)],
  ['电池充电器', '充电器', '12V 2A', Math.ceil(dispensers / 10)],
  ['电源适配器', '电源适配器', '24V 5A', 2],
  ['其他', '安装支架', '不锈钢', dispensers],
]

/**
 * Puts the list together anew on each call from the device records, so a device that goes offline
 * or changes its site is gone from the next answer. One entry stands for one device, while a spare
 * part has a single entry with its count.
 */
export function goodsAt(world: World, districtId: number | string): GoodsGroup[] {
  const good = (nth: number, name: string, specifications: string, count: number, snCode = '', address = '') => ({
    snCode,
    materielFullName: name,
    specifications,
    materielDefinitionId: nth,
    warehouseName: '杭州总仓',
    address,
    installAddress: address,
    state: 4,
    currentInventory: count,
    outCount: count,
  })
  // Ids are compared as texts because districtId may be a number or come as text. Devices that are
  // not online are left out.
  const machines = (
    nth: number,
    productSort: string,
    model: string,
    all: (Place & { snCode: string; online: number })[],
  ) => ({
    productSort,
    details: all
      .filter(device => String(device.districtId) === String(districtId) && device.online)
      .map(device => good(nth, productSort, model, 1, device.snCode, installOf(world, device).address)),
  })
  // Devices with numbers that start with X4 are left out here, so they don't add to the spare
  // parts either.
  const dispensers = machines(
    1,
    '智慧分纸机器人',
    'FZ-200',
    devices(world).filter(({ snCode }) => !snCode.startsWith('X4')),
  )
  // Twelve dispensers online give 2 batteries, 1 charging box, 2 chargers, 2 adapters and 12
  // brackets. Without dispensers only the 2 adapters remain, as their count is fixed. Empty groups
  // are dropped last, so that the ids from nth don't shift.
  return [
    dispensers,
    machines(2, '智慧空气检测器', 'KQ-10', airDetectors(world)),
    machines(3, '泡沫洗手机', 'PM-30', foamMachines(world)),
    machines(4, '蓝牙网关', 'WG-1', gateways(world)),
    ...parts(dispensers.details.length).map(([productSort, name, specifications, count], nth) => ({
      productSort,
      details: count ? [good(5 + nth, name, specifications, count)] : [],
    })),
  ].filter(({ details }) => details.length)
}

/** Devices that leave their site hang nowhere and are in nobody's service. */
export function takeDown(world: World, numbers: (string | undefined)[]) {
  // The spread makes a new list of the same device objects, so the change reaches the records
  // themselves. With online at 0, goodsAt no longer lists them; districtId stays as it was.
  for (const device of [...devices(world), ...airDetectors(world), ...foamMachines(world), ...gateways(world)]) {
    if (numbers.includes(device.snCode))
      Object.assign(device, { online: 0, toiletId: undefined, positionId: undefined })
  }
}
