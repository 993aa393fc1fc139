// What a site holds of the company's goods: its devices, and what belongs to them.
import { airDetectors } from './airDetectors'
import { devices, foamMachines } from './devices'
import { gateways } from './gateways'
import { installOf } from './places'
import type { World } from './world'

export interface SiteGood {
  snCode: string
  materielFullName: string
  specifications: string
  materielDefinitionId: number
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
const parts = (dispensers: number): [sort: string, name: string, specifications: string, count: number][] => [
  ['电池', '锂电池', '12V 5Ah', Math.ceil(dispensers / 10)],
  ['充电箱', '充电箱', '10路', Math.ceil(dispensers / 50)],
  ['电池充电器', '充电器', '12V 2A', Math.ceil(dispensers / 10)],
  ['电源适配器', '电源适配器', '24V 5A', 2],
  ['其他', '安装支架', '不锈钢', dispensers],
]

export function goodsAt(world: World, districtId: number | string): GoodsGroup[] {
  const here = <Kind extends { districtId: number; online: number }>(all: Kind[]) =>
    all.filter(device => String(device.districtId) === String(districtId) && device.online)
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
  const machines = (nth: number, name: string, specifications: string, all: [snCode: string, place: object][]) =>
    all.map(([snCode, place]) =>
      good(nth, name, specifications, 1, snCode, installOf(world, place as Parameters<typeof installOf>[1]).address),
    )
  const dispensers = here(devices(world)).filter(({ snCode }) => !snCode.startsWith('X4'))
  return [
    {
      productSort: '智慧分纸机器人',
      details: machines(
        1,
        '智慧分纸机器人',
        'FZ-200',
        dispensers.map(device => [device.snCode, device]),
      ),
    },
    {
      productSort: '智慧空气检测器',
      details: machines(
        2,
        '智慧空气检测器',
        'KQ-10',
        here(airDetectors(world)).map(device => [device.snCode, device]),
      ),
    },
    {
      productSort: '泡沫洗手机',
      details: machines(
        3,
        '泡沫洗手机',
        'PM-30',
        here(foamMachines(world)).map(device => [device.snCode, device]),
      ),
    },
    {
      productSort: '蓝牙网关',
      details: machines(
        4,
        '蓝牙网关',
        'WG-1',
        here(gateways(world)).map(device => [device.snCode, device]),
      ),
    },
    ...parts(dispensers.length).map(([productSort, name, specifications, count], nth) => ({
      productSort,
      details: count ? [good(5 + nth, name, specifications, count)] : [],
    })),
  ].filter(({ details }) => details.length)
}

/** Devices that leave their site hang nowhere and are in nobody's service. */
export function takeDown(world: World, numbers: (string | undefined)[]) {
  for (const device of [...devices(world), ...foamMachines(world), ...gateways(world), ...airDetectors(world)]) {
    if (numbers.includes(device.snCode))
      Object.assign(device, { online: 0, toiletId: undefined, positionId: undefined })
  }
}
