// Devices as they are now: building by building, floor by floor, restroom by restroom, by state, by number, or all in
// one order. Each kind of device says where its data comes from.
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import type { Envelope, Reply } from '@/common/commonRequest'
import { useDelay } from '@/composables/useDelay'
import { usePagedList } from '@/composables/usePagedList'
import { usePolling } from '@/composables/usePolling'
import { useEvent } from '@/framework/events'
import { onPageShow, onPullDown, usePage } from '@/framework/page'
import { keepUnchanged } from '@/utils/keepUnchanged'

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
export interface Room<Device> {
  name: string
  gender?: number
  devices: Device[]
}
export interface Place {
  buildingId: Building['id']
  floor: string
  paramType: string
}
/** An order in which all devices can be listed. */
export interface Sorting {
  title: string
  icon: string
  sidx: string
  sord: 'asc' | 'desc'
  /** While it is on, the search field can be used. */
  searchable?: boolean
}
export interface SortedPage {
  page: number
  rows: number
  sidx: string
  sord: string
}

/** Where a kind of device comes from. An answer of undefined: the servers refuse. */
export interface Source<Device> {
  numberOf(device: Device): string
  tabs(): Promise<StatusTab[] | undefined>
  buildings(paramType: string): Promise<Building[] | undefined>
  rooms(place: Place): Promise<Room<Device>[] | undefined>
  search(text: string): Promise<Device[] | undefined>
  sorted?(query: SortedPage): Promise<Reply<Envelope<{ rows: Device[] } | null>>>
}

interface Options {
  /** Milliseconds between two looks at the devices. */
  period(): number
  /** A building shows the floor again that it showed last, at once. */
  keepsFloors?: boolean
  orders?: readonly Sorting[]
  /** What else ends when a state is chosen. A second tap on the state then begins anew, too. */
  reset?(): void
  /** What another state leaves as it is. It is there again with the first state. */
  keeps?: 'search' | 'order'
  /** Looks go on below other pages. */
  covered?: boolean
  /** A state without devices ends the looks: until there are devices again, or until the list begins to look anew. */
  withoutDevices?: 'rest' | 'stop'
  /** A floor that is chosen during a look waits until the look is over. */
  oneAtATime?: boolean
  /** A look begins with the counts, and ends there if they are refused. */
  countsFirst?: boolean
  /** No looks for now. */
  idle?(): boolean
}

const sortedSize = 5

export function useFloorList<Device extends object>(source: Source<Device>, options: Options) {
  const { period, keepsFloors, orders = [], reset, keeps, covered, withoutDevices, oneAtATime, countsFirst } = options
  const page = usePage()
  const tabs = shallowRef<StatusTab[]>([])
  const tab = ref(0)
  const buildings = shallowRef<Building[]>([])
  const building = ref(0)
  const floor = ref(0)
  /** Nothing while they are on their way. */
  const rooms = shallowRef<Room<Device>[]>()
  /** Tries again what has failed. */
  const retry = shallowRef<() => unknown>()
  const loading = computed(() => !rooms.value && !retry.value)

  const currentBuilding = computed<Building | undefined>(() => buildings.value[building.value])
  const floors = computed(() => currentBuilding.value?.floors ?? [])
  const states = computed(() =>
    tabs.value.map(({ key, value }) => {
      const [code, name = ''] = String(key ?? '').split('_')
      return { code, name, value }
    }),
  )
  const paramType = computed(() => states.value[tab.value]?.code ?? '')
  const place = computed<Place | undefined>(() =>
    currentBuilding.value && floor.value in floors.value
      ? { buildingId: currentBuilding.value.id, floor: floors.value[floor.value], paramType: paramType.value }
      : undefined,
  )

  let question = 0
  onScopeDispose(() => question++)
  /** A step on the way to the devices. Who takes another one meanwhile no longer waits for this. */
  async function step<Found>(ask: () => Promise<Found | undefined>, take: (found: Found) => unknown) {
    const mine = ++question
    rooms.value = retry.value = undefined
    let found: Found | undefined
    try {
      found = await ask()
    } finally {
      if (mine === question && found === undefined) retry.value = () => step(ask, take)
    }
    if (mine === question && found !== undefined) await take(found)
  }
  /** The look that is under way. */
  let look: Promise<unknown> | undefined
  const loadRooms = () =>
    step(
      async () => {
        const mine = question
        if (oneAtATime) await look?.catch(() => {})
        if (mine === question) return place.value ? source.rooms(place.value) : []
      },
      found => (rooms.value = found),
    )
  /** The buildings in sight are those of another state, until the right ones are there. */
  let stale = false
  function loadBuildings() {
    stale = true
    return step(
      () => source.buildings(paramType.value),
      found => {
        stale = false
        buildings.value = found
        const looksOn = found.length ? polling.isOn() || withoutDevices === 'rest' : !withoutDevices
        if (looksOn) polling.start()
        else if (!options.idle?.()) polling.stop()
        if (!currentBuilding.value) building.value = 0
        floor.value = 0
        return loadRooms()
      },
    )
  }
  const start = () =>
    step(source.tabs, found => {
      tabs.value = found
      return found.length ? loadBuildings() : (rooms.value = [])
    })

  function chooseTab(index: number) {
    if (index === tab.value && !reset) return
    reset?.()
    tab.value = index
    if (keeps !== 'search') {
      search.value = ''
      results.value = undefined
    }
    if (keeps !== 'order') sorting.value = undefined
    page.toTop()
    return loadBuildings()
  }
  function chooseFloor(index: number) {
    // One at a time: the column shows that it waits.
    if (loading.value || stale) return
    floor.value = index
    page.toTop()
    return loadRooms()
  }

  /** How a building was left; a new list of buildings knows nothing of it. */
  const left = new WeakMap<Building, { floor: number; rooms?: Room<Device>[] }>()
  function chooseBuilding(index: number) {
    if (index === building.value || !buildings.value[index]) return
    if (keepsFloors && currentBuilding.value)
      left.set(currentBuilding.value, { floor: floor.value, rooms: rooms.value })
    building.value = index
    if (stale) return
    const former = left.get(buildings.value[index])
    floor.value = former?.floor ?? 0
    page.toTop()
    if (!former?.rooms) return loadRooms()
    question++
    retry.value = undefined
    rooms.value = former.rooms
  }

  const search = ref('')
  /** What a search has found; without rows it is still under way. */
  const results = shallowRef<{ rows?: Device[]; failed?: boolean }>()
  async function find() {
    const text = search.value
    let rows: Device[] | undefined
    try {
      rows = await source.search(text)
    } finally {
      if (text === search.value && results.value)
        results.value = rows ? { rows: keepUnchanged(results.value.rows, rows) } : { ...results.value, failed: true }
    }
  }
  const searchSoon = useDelay(() => {
    results.value = search.value.length < 4 ? undefined : {}
    if (results.value) return find()
  }, 500)
  watch(search, searchSoon)

  const sorting = shallowRef<Sorting>()
  const askSorted = (page: number, rows = sortedSize) =>
    source.sorted!({ page, rows, sidx: sorting.value!.sidx, sord: sorting.value!.sord })
  const sorted = usePagedList<Device>({
    load: askSorted,
    loadUpTo: page => askSorted(1, page * sortedSize),
    size: sortedSize,
    followPage: false,
  })
  function sortBy(wanted: Sorting) {
    if (results.value) return
    sorting.value = sorting.value === wanted ? undefined : wanted
    sorted.clear()
    page.toTop()
    if (sorting.value) return sorted.reload()
  }

  /** In the first state, rows found or sorted stand in place of the building. */
  const inRows = computed(() => (tab.value ? undefined : results.value ? 'found' : sorting.value && 'sorted'))

  async function refreshRooms() {
    if (loading.value || stale || !place.value) return false
    const asked = question
    const found = await (look = source.rooms(place.value))
    if (!found) return false
    if (asked !== question) return true
    rooms.value = keepUnchanged(rooms.value, found)
    retry.value = undefined
    return true
  }
  /** Looks again at what is in front of the user. */
  const refresh = () =>
    inRows.value === 'found' ? find() : inRows.value === 'sorted' ? sorted.refresh() : refreshRooms()
  async function count() {
    const counts = await source.tabs()
    if (counts?.length) tabs.value = keepUnchanged(tabs.value, counts)
    return !!counts
  }
  async function poll() {
    if (!tabs.value.length || options.idle?.()) return
    if (countsFirst && !(await count())) return
    // Who reads down a long order is left alone.
    const seen = inRows.value === 'sorted' || (await refresh()) !== false
    if (seen && !countsFirst) await count()
  }

  void start()
  const polling = usePolling(poll, period, { covered })
  onPageShow(() => (retry.value ?? refresh)())
  onPullDown(refresh)
  useEvent('refreshList', refresh)
  useEvent('airrefreshList', refresh)

  return {
    numberOf: source.numberOf,
    orders,
    states,
    tab,
    buildings,
    building,
    currentBuilding,
    floors,
    floor,
    place,
    rooms,
    loading,
    retry,
    search,
    searchSoon,
    results,
    find,
    inRows,
    sorting,
    sorted,
    chooseTab,
    chooseBuilding,
    chooseFloor,
    sortBy,
    loadBuildings,
  }
}
export type FloorListOf<Device extends object> = ReturnType<typeof useFloorList<Device>>
