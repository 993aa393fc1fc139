// The survey of a site: it makes and takes away the places in which devices hang.
import { airDetectors } from '../devices/airDetectors'
import { devices, foamMachines } from '../devices/devices'
import { isStaff } from '../devices/dispenserCommands'
import { gateways } from '../devices/gateways'
import { buildingsOf, type Building, type Position, type Toilet } from './places'
import { refuse, type Call } from '../server'
import { sitesOf } from './sites'
import { records, type World } from '../world'

/** The plans and views of restrooms, by restroom; they may come before the restroom itself. */
export const plans = records('plans', () => new Map<number, { url: string; fileName: string }[]>())

export const mustSurvey = ({ account }: Call) => isStaff(account) || refuse('您没有勘测权限')

/** A building at one of the user's sites. */
export function ownBuilding(call: Call, id: unknown) {
  const { world, account } = call
  mustSurvey(call)
  const all = sitesOf(world, account).flatMap(site => buildingsOf(world, site.id))
  return all.find(building => building.id === Number(id)) ?? refuse('楼座不存在')
}
export const floorOf = (building: Building, name: unknown) =>
  building.floors.find(floor => floor.name === name) ?? refuse('楼层不存在')

/** What hangs in restrooms that are taken away hangs nowhere and is out of service. */
export function takeDown(world: World, toilets: Toilet[]) {
  const gone = new Set(toilets.map(({ id }) => id))
  for (const device of [...devices(world), ...airDetectors(world), ...foamMachines(world), ...gateways(world)]) {
    if (!gone.has(device.toiletId ?? 0)) continue
    device.toiletId = device.positionId = undefined
    device.online = 0
  }
}

export const cubicles = (toiletId: number, count: number): Position[] =>
  Array.from({ length: count }, (_, nth) => ({ id: toiletId * 100 + nth + 1, order: nth + 1, wcType: 1 }))

/** A restroom as the survey shows it. */
export function surveyed(world: World, { id, name, gender, positions, layoutType = 0, leftCount }: Toilet) {
  const count = positions.length
  const left = leftCount ?? Math.ceil(count / 2)
  return {
    toiletId: id,
    name,
    gender,
    layoutType,
    leftCount: layoutType ? 0 : left,
    rightCount: layoutType ? 0 : count - left,
    latrinesCount: layoutType ? count : 0,
    imageList: plans(world).get(id) ?? null,
  }
}
