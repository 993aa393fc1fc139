// The buildings, floors, restrooms and places of every site, as its survey has left them.
import { fits } from '../lists'
import { sites } from './sites'
import { records, type World } from '../world'

/** Where a device can hang: a cubicle, by its number in the restroom. */
export interface Position {
  id: number
  order: number
  /** 0 seat, 1 squat, 2 accessible. */
  wcType: 0 | 1 | 2
}
export interface Toilet {
  id: number
  /** Short name, such as "F1-男". */
  no: string
  name: string
  /** 0 men, 1 women, 2 mother and baby, 3 accessible, 4 family, 5 other. */
  gender: number
  positions: Position[]
  /** 0 cubicles on the left and on the right, 1 in rows, 2 to a plan of its own; seeded ones are of the first kind. */
  layoutType?: 0 | 1 | 2
  leftCount?: number
}
export interface Floor {
  id: number
  /** Its label, which some endpoints take in place of the id. */
  name: string
  toilets: Toilet[]
}
export interface Building {
  id: number
  name: string
  floors: Floor[]
  /** Where it stands on the map. */
  latitude?: number
  longitude?: number
  address?: string
}

const kinds = ['男厕', '女厕', '母婴室', '残障卫', '第三卫', '其他']

/** Ids tell what lies where: 101111 is the first restroom on the first floor of site 101's first building. */
function toilet(id: number, floor: string, gender: number, cubicles: number): Toilet {
  const positions = Array.from({ length: cubicles }, (_, nth) => ({
    id: id * 100 + nth + 1,
    order: nth + 1,
    wcType: nth === cubicles - 1 ? (2 as const) : ((nth % 3 ? 1 : 0) as 0 | 1),
  }))
  return { id, no: `${floor}-${kinds[gender][0]}`, name: `${floor}${kinds[gender]}`, gender, positions }
}

function building(districtId: number, nth: number, name: string, floors: number): Building {
  const id = districtId * 10 + nth
  return {
    id,
    name,
    floors: Array.from({ length: floors }, (_, level) => {
      const floor = id * 10 + level + 1
      const label = `F${level + 1}`
      const toilets = [toilet(floor * 10 + 1, label, 0, 4), toilet(floor * 10 + 2, label, 1, 5)]
      if (!level) toilets.push(toilet(floor * 10 + 3, label, 3, 1))
      return { id: floor, name: label, toilets }
    }),
  }
}

/** By site. The first one is large, the last one is still to be surveyed. */
const places = records('places', world => {
  const all = sites(world)
  const seeded = (id: number, nth: number): Building[] => {
    if (nth === all.length - 1) return []
    if (!nth) return [building(id, 1, 'A座', 4), building(id, 2, 'B座', 3), building(id, 3, '地下通道', 1)]
    return [building(id, 1, '主楼', 1 + (nth % 3)), ...(nth % 2 ? [building(id, 2, '附楼', 1)] : [])]
  }
  return new Map(all.map(({ id }, nth) => [id, seeded(id, nth)]))
})

/** The buildings of a site; what is changed in them stays changed. */
export function buildingsOf(world: World, districtId: unknown) {
  const all = places(world)
  const id = Number(districtId)
  if (!all.has(id)) all.set(id, [])
  return all.get(id)!
}

/** Everything above and beside a place. */
export interface Spot {
  districtId: number
  building: Building
  floor: Floor
  toilet: Toilet
  /** None for what hangs on the restroom's wall. */
  position?: Position
}

export function toiletsOf(world: World, districtId: unknown): Spot[] {
  return buildingsOf(world, districtId).flatMap(building =>
    building.floors.flatMap(floor =>
      floor.toilets.map(toilet => ({ districtId: Number(districtId), building, floor, toilet })),
    ),
  )
}

/** Whether a restroom lies in the part of a site that somebody has before them. */
export const isWithin =
  ({ buildingId, floor, gender }: { buildingId?: unknown; floor?: unknown; gender?: unknown }) =>
  (spot: Spot) =>
    fits(spot.building.id, buildingId) && fits(spot.floor.name, floor) && fits(spot.toilet.gender, gender)

export const find = {
  building: (world: World, id: unknown) =>
    [...places(world).values()].flat().find(building => building.id === Number(id)),
  toilet: (world: World, id: unknown) =>
    [...places(world).keys()].flatMap(site => toiletsOf(world, site)).find(({ toilet }) => toilet.id === Number(id)),
}

/** Where something hangs, by the ids that it keeps. */
export function spotOf(
  world: World,
  { districtId, toiletId, positionId }: { districtId: number; toiletId?: number; positionId?: number },
): Spot | undefined {
  const spot = toiletsOf(world, districtId).find(({ toilet }) => toilet.id === toiletId)
  return spot && { ...spot, position: spot.toilet.positions.find(({ id }) => id === positionId) }
}

export const spotName = (spot?: Spot) =>
  spot ? spot.building.name + spot.toilet.name + (spot.position ? `${spot.position.order}号` : '') : ''

/** Where something hangs, as the records of machines tell it; empty fields before it is installed. */
export function installOf(world: World, device: Parameters<typeof spotOf>[1]) {
  const spot = spotOf(world, device)
  return {
    address: spotName(spot),
    districtId: spot?.districtId,
    districtName: spot && sites(world).find(({ id }) => id === spot.districtId)?.districtName,
    buildingId: spot?.building.id,
    floorName: spot?.floor.name,
    toiletId: spot?.toilet.id,
  }
}
