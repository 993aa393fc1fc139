// The life of a move order: devices change their place within a site.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { airDetectors } from '../devices/airDetectors'
import { devices, foamMachines, type Place } from '../devices/devices'
import { samplePicture, type FileRecord } from '../files'
import { buildingsOf, spotName, spotOf, type Spot } from '../sites/places'
import { hour, siteFields, untilStaffed } from './sampleOrders'
import { refuse } from '../server'
import { sites } from '../sites/sites'
import { workedRights } from './workOrderActions'
import { workOrders, type WorkOrder } from './workOrders'
import { records, type World } from '../world'

/** By their type in move orders. */
const machines: ((world: World) => (Place & { snCode: string; online: number })[])[] = [
  devices,
  airDetectors,
  foamMachines,
]
/** Cubicles, and the walls of restrooms: each has ids of its own. */
const [cubicle, wall] = [0, 1]

/** A site as its pickers show it, with what they find in each restroom. */
const siteTree = <Entry>(world: World, districtId: number | string, entriesIn: (restroom: Spot) => Entry[]) =>
  buildingsOf(world, districtId).map(building => ({
    buildingId: building.id,
    buildingName: building.name,
    floorDetails: building.floors.map(floor => ({
      floorName: floor.name,
      deviceDetails: floor.toilets.flatMap(toilet =>
        entriesIn({ districtId: Number(districtId), building, floor, toilet }),
      ),
    })),
  }))

/**
 * The device type is an index into machines: 0, 1 or 2, and another number is refused once a
 * restroom is looked at. Devices that are offline are left out, while buildings and floors without
 * a match stay in the tree with an empty list.
 */
export const devicesAt = (world: World, districtId: number | string, deviceType: number) =>
  siteTree(world, districtId, ({ toilet }) =>
    (machines[deviceType] ?? refuse('设备类型不存在'))(world)
      .filter(device => device.online && device.toiletId === toilet.id)
      .map(device => ({
        snCode: device.snCode,
        sourcePosition: spotName(spotOf(world, device)),
        sourceGender: toilet.gender,
        deviceType,
      })),
  )

/**
 * Each restroom offers its cubicles and then its wall. A wall's id is the restroom's own and may
 * equal that of a cubicle, so an id means something only together with its type. The serial number
 * shows which device of type 0 hangs in a cubicle; it is empty for a free cubicle and for walls.
 */
export const targetsAt = (world: World, districtId: number | string) =>
  siteTree(world, districtId, restroom => [
    ...restroom.toilet.positions.map(position => ({
      targetPositionId: position.id,
      targetPositionType: cubicle,
      targetPosition: spotName({ ...restroom, position }),
      targetGender: restroom.toilet.gender,
      targetSourceSnCode: devices(world).find(({ positionId }) => positionId === position.id)?.snCode ?? '',
    })),
    {
      targetPositionId: restroom.toilet.id,
      targetPositionType: wall,
      targetPosition: spotName(restroom),
      targetGender: restroom.toilet.gender,
      targetSourceSnCode: '',
    },
  ])

/**
 * The target may be missing while a form is being filled in, but move refuses such a line.
 */
interface MoveLine {
  snCode: string
  deviceType: number
  targetPositionId?: number | null
  targetPositionType?: number | null
  [field: string]: unknown
}

/** What hangs in a cubicle already goes where the device comes from that is moved there. */
export function move(world: World, { districtId }: MoveOrder, lines: MoveLine[]) {
  const restrooms = buildingsOf(world, districtId).flatMap(({ floors }) => floors.flatMap(({ toilets }) => toilets))
  // Every line is resolved and checked before the first device is touched, so a refused line
  // leaves all devices where they were.
  const places = lines.map(({ snCode, deviceType, targetPositionId: id, targetPositionType: type }) => {
    const toilet =
      restrooms.find(({ id: toiletId, positions }) =>
        type === wall ? toiletId === id : positions.some(position => position.id === id),
      ) ?? refuse('移机至目标不存在')
    // An unknown type gives an empty list here, so the line is refused below as a device that is
    // not at the site.
    const all = machines[deviceType]?.(world) ?? []
    const device =
      all.find(device => device.snCode === snCode && restrooms.some(({ id }) => id === device.toiletId)) ??
      refuse(`设备${snCode}不在该站点`)
    // A wall has no cubicle, and the explicit undefined matters: assigned later, it clears the
    // cubicle the device had before.
    return { all, device, toiletId: toilet.id, positionId: type === wall ? undefined : id! }
  })
  // Two lines clash if they name the same cubicle for the same kind of device. Different kinds may
  // share a cubicle, and a wall takes several devices. Kinds are compared by the identity of their
  // lists, which counts on each source giving the same array at every call.
  const twice = places.filter(
    one =>
      one.positionId && places.some(two => two !== one && two.all === one.all && two.positionId === one.positionId),
  )
  if (twice.length) refuse(`移机至目标重复：${twice.map(({ device }) => device.snCode).join('、')}`)
  for (const { all, device, ...place } of places) {
    // Read within the loop, since an earlier line may have moved this device already. With A, B
    // and C in cubicles 1, 2 and 3, the lines A to 2 and B to 3 first swap A and B, then send C to
    // 1, where B stands by then.
    const { toiletId, positionId } = device
    // For a wall the test fails for each device, so nothing is displaced.
    const there = all.find(other => place.positionId && other.positionId === place.positionId)
    if (there) Object.assign(there, { toiletId, positionId })
    Object.assign(device, place)
  }
}

/**
 * These numbers belong to move orders alone: draft is 0 here but 9 for install orders, so never
 * mix the two sets.
 */
const [draft, toAudit, rejected, toDispatch, working, finished, cancelled] = [0, 1, 2, 3, 4, 5, 6]

/** What the applicant fills in. */
export const emptyMove = {
  districtId: '' as number | string,
  districtName: '',
  relocationReason: '',
  hopeRelocationDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  projectMemo: '',
  detailsInputs: [] as MoveLine[],
}

/**
 * The form's fields come from emptyMove, so a field added there also becomes part of the order.
 * The site fields are left to WorkOrder.
 */
export interface MoveOrder extends WorkOrder, Omit<typeof emptyMove, 'districtId' | 'districtName'> {
  orderNo: string
  hopeRelocationCount: number
  trueRelocationDate: string
  trueRelocationCount?: number
}

const stages = { toAudit, rejected, toDispatch, working, cancelled, draft }

/**
 * Dispatch leads straight to working, as no goods have to be shipped first. Both reject and
 * sendBack lead to rejected, and the same apply step serves a first and a repeated application.
 */
export const moves = workOrders({
  // Wrapped in a function because moveOrders is a const set further down and cannot be read yet.
  orders: (world: World): MoveOrder[] => moveOrders(world),
  no: 'orderNo',
  letters: 'YJ',
  ...workedRights(stages),
  steps: {
    apply: [0, toAudit],
    pass: [1, toDispatch],
    reject: [1, rejected],
    dispatch: [2, working],
    sendBack: [2, rejected],
    cooperate: [3],
    finish: [6, finished],
    cancel: [7, cancelled],
  },
  hidden: ['detailsInputs'],
  // The time of cancelling is not stored but read from the last log entry, which holds as long as
  // nothing is logged after the cancel step.
  told: ({ orderState, finishDate, processOut }) => ({
    finishTime: finishDate,
    cancelTime: orderState === cancelled ? processOut.at(-1)?.operationTime : undefined,
  }),
})
const { step } = moves

export const applied = (world: World, form: typeof emptyMove, by: Account, at?: number): MoveOrder => ({
  ...form,
  ...moves.begun(world, by, at),
  orderState: draft,
  hopeRelocationCount: 0,
  trueRelocationDate: '',
})

/**
 * The count is taken anew at each submission, so lines changed since the draft or a rejection are
 * included. A draft shows 0.
 */
export function submitted(order: MoveOrder, at?: number) {
  order.hopeRelocationCount = order.detailsInputs.length
  step(order, 'apply', order.applyUserName, { at })
}

interface End {
  detailsInputs: MoveLine[]
  memo: string
  certificates: FileRecord[]
}
/**
 * The lines as carried out replace the planned ones, while hopeRelocationCount keeps the plan: 3
 * wished and 2 done stay visible side by side. This records the end but moves no device; that is
 * the work of move.
 */
export function ended(order: MoveOrder, { detailsInputs, memo, certificates }: End, by: string, at = Date.now()) {
  const trueRelocationCount = detailsInputs.length
  Object.assign(order, { detailsInputs, trueRelocationCount, finishDate: at })
  step(order, 'finish', by, { at, memo, certificates, trueRelocationCount })
}

/** Devices of a site that change places with others there, or have done so. */
function sampleLines(world: World, districtId: number, count: number, done: boolean): MoveLine[] {
  // Walls and free cubicles drop out here, as their serial number is empty.
  const places = targetsAt(world, districtId)
    .flatMap(({ floorDetails }) => floorDetails.flatMap(({ deviceDetails }) => deviceDetails))
    .filter(({ targetSourceSnCode }) => targetSourceSnCode)
  // Pairs the last places with the first: of 10 places and a count of 3, numbers 8, 9 and 10 go
  // with 1, 2 and 3.
  return places.slice(-count).map((here, nth) => {
    const there = places[nth]
    // The device hangs at here today. If the move is done, that is already its target and it came
    // from there; otherwise it is still the source.
    const [from, to] = done ? [there, here] : [here, there]
    // The last field must follow the spread: for a finished move the spread would name the device
    // itself as the one it changes places with.
    return {
      snCode: here.targetSourceSnCode,
      sourcePosition: from.targetPosition,
      sourceGender: from.targetGender,
      deviceType: 0,
      ...to,
      targetSourceSnCode: there.targetSourceSnCode,
    }
  })
}

function sampleOrder(world: World, state: number, nth: number) {
  const [, , agent, , , , installer] = accounts(world)
  // Steps through the sites by twos, so the 14 orders fall on 14 different sites: 1, 3, 5 up to
  // 13, then 0, 2 and on to 12.
  const site = sites(world)[(nth * 2 + 1) % 15]
  const at = Date.now() - (nth * 3 + 2) * 24 * hour
  const order = applied(
    world,
    {
      ...siteFields(site),
      relocationReason: nth % 2 ? '厕位改造，原位置不再使用' : '客流变化，调整到使用更多的厕位',
      hopeRelocationDate: getDate(at + 4 * 24 * hour, 'date'),
      projectMemo: nth % 2 ? '' : '白天客流大，请在闭馆后施工',
      detailsInputs: sampleLines(world, site.id, 2 + (nth % 3), state === finished),
    },
    agent,
    at,
  )
  if (state === draft) return order
  submitted(order, at)
  const staffedAt = untilStaffed(world, order, {
    step,
    until: state,
    stages,
    on: 'trueRelocationDate',
    rejection: '目标位置没有电源，请重新选择',
    cancellation: '客户取消移机',
    helped: nth % 2 === 1,
  })
  // A working order also gets a time from its staffing, so the state is tested too; the end
  // follows three hours later.
  if (staffedAt && state === finished) {
    const end = { memo: '设备运行正常', certificates: [samplePicture(world, '移机完成')] }
    ended(order, { ...end, detailsInputs: order.detailsInputs }, installer.name, staffedAt + 3 * hour)
  }
  return order
}

/** The newest first. */
export const moveOrders = records('moveOrders', world => {
  const states = [toAudit, working, draft, toDispatch, rejected, finished, cancelled]
  // Seven states for 14 orders, so each state occurs twice.
  return Array.from({ length: 14 }, (_, nth) => sampleOrder(world, states[nth % states.length], nth))
})
