// Pages on which it is picked which devices of a site go where.
import { asking } from '@/composables/asking'
import type { MoveLine, OriginDevice, SiteBuilding, TargetPosition } from '../lines/moveLines'

const folder = '/pages/common/workOrder/moveOrder'

/** All devices that go, with the targets that they have. */
export const pickDevices = asking<MoveLine[]>(`${folder}/moveDeviceOrigan`, {
  event: 'updateAddFormOriganDevices',
  key: 'detailsInputs',
})
export const findDevices = asking<MoveLine[], { checkedDevices: MoveLine[]; dataList: SiteBuilding<OriginDevice>[] }>(
  `${folder}/searchOriganDevices`,
  { event: 'updateCheckdDevices', key: 'searchOriganDeviceData' },
)
/** What is ticked so far; the answer is what remains of it. */
export const listTicked = asking<MoveLine[]>(`${folder}/checkDevices`, {
  event: 'updateCheckdDevices',
  key: 'checkdDevices',
})
export const listFound = asking<MoveLine[]>(`${folder}/searchCheckDevices`, {
  event: 'updateSearchCheckdDevices',
  key: 'checkdDevices',
})

/** The place to which a device goes. It begins with those that the order's other devices take. */
export const pickTarget = asking<TargetPosition & { deviceIndex?: string }, TargetPosition[]>(
  `${folder}/moveDeviceTarget`,
  { event: 'updateAddFormTargetDevice', key: 'takenTargets' },
)
export const findTarget = asking<
  TargetPosition | undefined,
  { checkedDevice?: TargetPosition; taken: TargetPosition[]; dataList: SiteBuilding<TargetPosition>[] }
>(`${folder}/searchTargetDevices`, { event: 'updateTargetCheckdDevice', key: 'searchTargetDeviceData' })

/** The lines of an order that ends, found by their serial numbers. */
export const findLines = asking<MoveLine[], { districtId?: number | string | null; detailsInputs: MoveLine[] }>(
  `${folder}/searchSncode`,
  { event: 'updateAddFormOriganDevices', key: 'detailsInputs' },
)
