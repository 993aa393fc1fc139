// Who is in which cubicle, and what is to be cleaned.
import { airDetectors } from '../devices/airDetectors'
import { toiletsOf, type Building, type Spot, type Toilet } from './places'
import { sites } from './sites'
import { onFrame } from '../sockets'
import { siteOfCleaner } from '../people/cleaners'
import { records, type World } from '../world'

/**
 * Kept apart from the position in the building's plan and tied to it by positionId alone.
 */
export interface Cubicle {
  districtId: number
  toiletId: number
  positionId: number
  /** 0 free, 1 in use, 2 nobody knows. */
  serviceStatus: 0 | 1 | 2
  /** 0 cleaned, 1 to be cleaned. */
  isClean: 0 | 1
}

/**
 * A fixed pattern over the restroom's index in its site and the cubicle's in its restroom, with
 * "unknown" tested first. Room 1, cubicle index 3: 1 + 9 = 10, so unknown. Room 0, index 1: 3
 * misses that, but 0 + 1 leaves 1 when divided by 3, so in use. Room 0, index 3 is free and still
 * to be cleaned.
 */
export const cubicles = records('cubicles', (world): Cubicle[] =>
  sites(world).flatMap(({ id }) =>
    toiletsOf(world, id).flatMap(({ toilet }, room) =>
      toilet.positions.map((position, nth) => ({
        districtId: id,
        toiletId: toilet.id,
        positionId: position.id,
        serviceStatus: (room + nth * 3) % 11 === 10 ? 2 : (room * 2 + nth) % 3 === 1 ? 1 : 0,
        isClean: (room + nth) % 4 === 3 ? 1 : 0,
      })),
    ),
  ),
)

/**
 * Counts over the whole site, whatever floor is being looked at. Without a site no cubicle
 * matches, and all three values are 0.
 */
export function countStates(world: World, districtId?: number) {
  const here = cubicles(world).filter(cubicle => cubicle.districtId === districtId)
  const count = (status: number) => here.filter(({ serviceStatus }) => serviceStatus === status).length
  return [
    { key: '使用中', value: count(1) },
    { key: '空闲', value: count(0) },
    { key: '未知状态', value: count(2) },
  ]
}

/** The buildings of a site with what the map needs to know of their floors. */
export const mapOf = (buildings: Building[], origin: string) =>
  buildings.map(({ id, name, floors }) => ({
    id,
    name,
    floor: floors.map(floor => ({
      floor: floor.name,
      manFloorpic: `${origin}/floorPlan/${floor.id}/0`,
      womanFloorpic: `${origin}/floorPlan/${floor.id}/1`,
      toiletMap: `${origin}/floorPlan/${floor.id}/all`,
      toilet: floor.toilets.map(({ id, no, name, gender }) => ({ id, no, name, gender })),
    })),
  }))

/**
 * Joins three records by id: the restroom's plan, the state of its cubicles and the detectors that
 * hang in it.
 */
function detail(world: World, { districtId, toilet }: Spot) {
  // Detectors that are offline count for nothing here: neither their readings nor their numbers go
  // out.
  const detectors = airDetectors(world).filter(({ toiletId, online }) => toiletId === toilet.id && online === 1)
  // One probe above its limit is enough to mark the restroom.
  const bad = detectors.some(({ probeOutputList }) => probeOutputList.some(({ exceedStandard }) => exceedStandard))
  const row = (cubiclePosition: 0 | 1, positions: Toilet['positions']) => ({
    cubiclePosition,
    arr: positions.map(({ id, order, wcType }) => {
      // A position without a state of its own, such as one added to the plan later, shows as
      // unknown and clean.
      const { serviceStatus, isClean } = cubicles(world).find(({ positionId }) => positionId === id) ?? {
        serviceStatus: 2,
        isClean: 0,
      }
      // The detector hangs at the first cubicle.
      const exceedStandard = bad && order === 1
      // Each cubicle carries the number of the first detector, though only the first one can show
      // the bad air. Without a detector online, airmac is undefined and drops out of the JSON.
      return { order, wcType, serviceStatus, isClean, exceedStandard, airmac: detectors[0]?.snCode }
    }),
  })
  // The odd cubicle goes to the first row: 5 are split into 3 and 2. For property 5 all of them
  // stand in the first row, and the second is still sent, but empty.
  const { installType, propertyId } = sites(world).find(({ id }) => id === districtId)!
  // One company builds them in a single row.
  const half = propertyId === 5 ? toilet.positions.length : Math.ceil(toilet.positions.length / 2)
  // Door side and status are worked out from the id, so they stay the same from one answer to the
  // next: 101111 gives 3 and 1.
  return {
    no: toilet.no,
    installType,
    gateAzimuth: toilet.id % 4,
    status: toilet.id % 2,
    latrineArr: [row(0, toilet.positions.slice(0, half)), row(1, toilet.positions.slice(half))],
    toiletAirqualityOutputList: detectors.map(({ snCode, probeOutputList }) => ({ airmac: snCode, probeOutputList })),
  }
}

/** The restrooms of one kind on a floor, cubicle by cubicle. */
export const detailsOf = (world: World, districtId: number | undefined, wanted: Record<string, unknown>) =>
  toiletsOf(world, districtId)
    .filter(
      ({ building, floor, toilet }) =>
        building.id === Number(wanted.buildingId) &&
        floor.name === wanted.floor &&
        toilet.gender === Number(wanted.toiletType),
    )
    .map(spot => detail(world, spot))

// Answers a frame with the numbers of the user's site and the restrooms that the frame asks for.
// The site comes from the user's id, not from the frame. Without a site the counts are 0 and the
// list is empty; without parmaters only the list is empty, as no building has the id NaN.
onFrame('0x001', (world, { parmaters = {} }, userId) => {
  const site = siteOfCleaner(world, userId)?.id
  return { command: '0x001', data1: countStates(world, site), data2: detailsOf(world, site, parmaters) }
})
