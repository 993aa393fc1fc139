import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { rowsIn } from '@/composables/useRows'
import { showToast } from '@/utils'
import type { Room } from './useFloorList'

/** What a good answer holds, an empty list for none; nothing when the servers refuse. */
export const listIn = <Item>(reply: Reply<Envelope<Item[] | null>>) =>
  succeeded(reply) ? rowsIn(reply.data.data) : undefined

export interface Restroom<Device> {
  name: string
  gender?: number
  hardwareList?: Device[] | null
  /** The same, of air detectors. */
  deviceList?: Device[] | null
}
type Floor<Device> = Restroom<Device>[] | null

export const restrooms = <Device>(floor: Floor<Device>): Room<Device>[] =>
  rowsIn(floor).map(({ name, gender, hardwareList, deviceList }) => ({
    name,
    gender,
    devices: rowsIn(hardwareList ?? deviceList),
  }))
/** The restrooms of a floor with what hangs in them; nothing when the servers refuse. */
export const roomsIn = <Device>(reply: Reply<Envelope<Floor<Device>>>) =>
  succeeded(reply) ? restrooms(reply.data.data) : undefined

/** Says of devices that could not be fetched that it is them. */
export const told = <Answer>(request: Promise<Answer>) =>
  request.catch(failure => {
    showToast('获取设备列表失败')
    throw failure
  })
