// Where a kind of device comes from, and how the servers tell of it floor by floor.
import type { Envelope, Reply } from '@/common/commonRequest'

export interface Building {
  id: number | string
  name: string
  floors: string[] | null
}
/** The devices in a state, and how many these are. `key` has the state's code and its name, joined by "_". */
export interface StatusTab {
  key: string
  value: number
}
/** A restroom with what hangs in it. */
export interface Restroom<Device> {
  name: string
  gender?: number
  hardwareList?: Device[] | null
  /** The same, of air detectors. */
  deviceList?: Device[] | null
}
export interface Place {
  buildingId: Building['id']
  floor: string
  paramType: string
}
export interface SortedPage {
  page: number
  rows: number
  sidx: string
  sord: string
}

export type Answer<Item> = Promise<Reply<Envelope<Item[] | null>>>
export interface Source<Device> {
  numberOf(device: Device): string
  tabs(): Answer<StatusTab>
  buildings(paramType: string): Answer<Building>
  rooms(place: Place): Answer<Restroom<Device>>
  search(text: string): Answer<Device>
}
/** Where all devices can be listed in an order, too. */
export interface SortedSource<Device> extends Source<Device> {
  sorted(query: SortedPage): Promise<Reply<Envelope<{ rows: Device[] } | null>>>
}
