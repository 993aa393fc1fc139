// Where the lists of paper dispensers come from.
import { get, getSilent, post } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { usePropertyStore } from '@/store/modules/property'
import type { ListedDispenser } from './dispenser'
import { told } from '@/components/deviceLists/told'
import type { Answer, Building, Place, Restroom, SortedSource, StatusTab } from '@/components/deviceLists/source'
import type { Sorting } from '@/components/deviceLists/useOrder'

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
  const look = <Item>(url: string, params: object): Answer<Item> =>
    isMixed() && !home ? getSilent(url, params) : get(url, params)

  return {
    numberOf: ({ snCode }: ListedDispenser) => snCode,
    tabs: () => look<StatusTab>(paths.tabs, site()),
    buildings: (paramType: string): Answer<Building> => post(paths.buildings, { ...site(), paramType }),
    async rooms(place: Place) {
      const request = look<Restroom<ListedDispenser>>(paths.rooms, place)
      if (!home) return request
      const reply = await told(request)
      return { ...reply, data: { ...reply.data, code: 0 } }
    },
    /** Something more may be asked of the devices that are looked for. */
    search: (snCode: string, more?: object): Answer<ListedDispenser> =>
      get(paths.search, { ...site(), snCode, ...more }),
    sorted: query => post(hardware.queryHardware, { ...site(), ...query }),
  } satisfies SortedSource<ListedDispenser>
}

export const byBattery: Sorting = { title: '按电量排序', icon: 'battery-low', sidx: 'power_supply', sord: 'asc' }
export const byUsedRolls: Sorting = {
  title: '按未清理已用纸排序',
  icon: 'used-roll',
  sidx: 'clean_rfid_count',
  sord: 'desc',
  searchable: true,
}
