// Where the lists of paper dispensers come from.
import { get, getSilent, post, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { usePropertyStore } from '@/store/modules/property'
import type { Dispenser } from './dispenser'
import { listIn, restrooms, roomsIn, told, type Restroom } from '@/components/deviceLists/replies'
import type { Building, Place, Sorting, Source, StatusTab } from '@/components/deviceLists/useFloorList'

const { hardware } = direct
const forCleaners = {
  tabs: hardware.getBJStatisStatus,
  buildings: hardware.getBJBuildToFloor,
  rooms: hardware.getBJFloorToHard,
  search: hardware.getBJSimpleHardInfo,
}
const forOthers = {
  tabs: hardware.getStatisStatus,
  buildings: hardware.getBuildToFloor,
  rooms: hardware.getFloorToHard,
  search: hardware.getSimpleHardInfo,
}

/**
 * Cleaners need not name their site: the servers know where they work. In their home a floor that the servers refuse is
 * an empty one until the next look.
 */
export function dispenserSource(role: string, isMixed: () => boolean = () => false, home = false) {
  const property = usePropertyStore()
  const isCleaner = role === 'cleaning'
  const paths = isCleaner ? forCleaners : forOthers
  const site = () => (isCleaner ? {} : { districtId: property.siteId })
  // Where two generations hang, a failed look is nobody's concern: the next one follows.
  const look = <Body>(url: string, params: object) =>
    isMixed() ? getSilent<Body>(url, params) : get<Body>(url, params)

  return {
    numberOf: ({ snCode }: Dispenser) => snCode,
    tabs: async () => listIn(await look<Envelope<StatusTab[]>>(paths.tabs, site())),
    buildings: async (paramType: string) =>
      listIn(await post<Envelope<Building[]>>(paths.buildings, { ...site(), paramType })),
    async rooms(place: Place) {
      const request = look<Envelope<Restroom<Dispenser>[]>>(paths.rooms, place)
      return home ? restrooms((await told(request)).data.data) : roomsIn(await request)
    },
    /** Something more may be asked of the devices that are looked for. */
    search: async (snCode: string, more?: object) =>
      listIn(await get<Envelope<Dispenser[]>>(paths.search, { ...site(), snCode, ...more })),
    sorted: query => post(hardware.queryHardware, { ...site(), ...query }),
  } satisfies Source<Dispenser>
}

export const byBattery: Sorting = { title: '按电量排序', icon: 'battery-low', sidx: 'power_supply', sord: 'asc' }
export const byUsedRolls: Sorting = {
  title: '按未清理已用纸排序',
  icon: 'used-roll',
  sidx: 'clean_rfid_count',
  sord: 'desc',
  searchable: true,
}
