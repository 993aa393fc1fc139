// What a site holds of the company's goods: its devices, and what belongs to them.
import { airDetectors } from '../devices/airDetectors'
import { devices, foamMachines, type Place } from '../devices/devices'
import { gateways } from '../devices/gateways'
import { materialOf, type Material } from './materials'
import { installOf } from '../sites/places'
import type { World } from '../world'

export interface SiteGood extends Material {
  snCode: string
  warehouseName: string
  address: string
  installAddress: string
  /** 4 in use, 5 not yet. */
  state: number
  /** How many there are. */
  currentInventory: number
  outCount: number
}
export interface GoodsGroup {
  productSort: string
  details: SiteGood[]
}

/** Spare parts of a site with so many dispensers, counted and without serial numbers of their own. */
const parts = (dispensers: number): [material: number, count: number][] => [
  [5, Math.ceil(dispensers / 10)],
  [6, Math.ceil(dispensers / 50)],
  [7, Math.ceil(dispensers / 10)],
  [8, 2],
  [9, dispensers],
]

export function goodsAt(world: World, districtId: number | string): GoodsGroup[] {
  const good = (material: number, count: number, snCode = '', address = '') => ({
    ...materialOf(material)!,
    snCode,
    warehouseName: '杭州总仓',
    address,
    installAddress: address,
    state: 4,
    currentInventory: count,
    outCount: count,
  })
  const machines = (material: number, all: (Place & { snCode: string; online: number })[]) => ({
    productSort: materialOf(material)!.productSort,
    details: all
      .filter(device => String(device.districtId) === String(districtId) && device.online)
      .map(device => good(material, 1, device.snCode, installOf(world, device).address)),
  })
  const dispensers = machines(
    1,
    devices(world).filter(({ snCode }) => !snCode.startsWith('X4')),
  )
  return [
    dispensers,
    machines(2, airDetectors(world)),
    machines(3, foamMachines(world)),
    machines(4, gateways(world)),
    ...parts(dispensers.details.length).map(([material, count]) => ({
      productSort: materialOf(material)!.productSort,
      details: count ? [good(material, count)] : [],
    })),
  ].filter(({ details }) => details.length)
}

/** Devices that leave their site hang nowhere and are in nobody's service. */
export function takeDown(world: World, numbers: (string | undefined)[]) {
  for (const device of [...devices(world), ...airDetectors(world), ...foamMachines(world), ...gateways(world)]) {
    if (numbers.includes(device.snCode))
      Object.assign(device, { online: 0, toiletId: undefined, positionId: undefined })
  }
}
