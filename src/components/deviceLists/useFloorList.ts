// Devices as they are now: building by building, floor by floor, restroom by restroom, by state, by number, or all in
// one order. Each kind of device says where its data comes from.
import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { useDelay } from '@/composables/useDelay'
import { usePagedList } from '@/composables/usePagedList'
import { usePolling } from '@/composables/usePolling'
import { rowsIn } from '@/composables/useRows'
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
export interface Restroom<Device> {
  name: string
  gender?: number
  hardwareList?: Device[] | null
  /** The same, of air detectors. */
  deviceList?: Device[] | null
}
interface Room<Device> {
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

export type Answer<Item> = Promise<Reply<Envelope<Item[] | null>>>
/** Where a kind of device comes from. */
export interface Source<Device> {
  numberOf(device: Device): string
  tabs(): Answer<StatusTab>
  buildings(paramType: string): Answer<Building>
  rooms(place: Place): Answer<Restroom<Device>>
  search(text: string): Answer<Device>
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

const roomsIn = <Device>(found: Restroom<Device>[]): Room<Device>[] =>
  found.map(({ name, gender, hardwareList, deviceList }) => ({
    name,
    gender,
    devices: rowsIn(hardwareList ?? deviceList),
  }))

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
  /** Why it has failed, if the servers have said it. */
  const reason = ref<string>()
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
  async function step<Item>(ask: () => Promise<Awaited<Answer<Item>> | undefined>, take: (found: Item[]) => unknown) {
    const mine = ++question
    rooms.value = retry.value = reason.value = undefined
    let found: Item[] | undefined
    try {
      const reply = await ask()
      if (mine !== question || !reply) return
      if (succeeded(reply)) found = rowsIn(reply.data.data)
      else reason.value = reply.data.err
    } finally {
      if (mine === question && !found) retry.value = () => step(ask, take)
    }
    if (found) await take(found)
  }
  function showRooms(found: Room<Device>[]) {
    question++
    rooms.value = found
    retry.value = undefined
  }
  /** The look that is under way. */
  let look: Promise<unknown> | undefined
  /** Until it is over; a lost one keeps nobody waiting for longer than it takes to the next. */
  const lookOver = () =>
    Promise.race([look?.catch(() => {}), new Promise<void>(resolve => void page.later(period(), resolve))])
  function loadRooms() {
    const wanted = place.value
    if (!wanted) return showRooms([])
    return step(
      async () => {
        const mine = question
        if (oneAtATime && look) await lookOver()
        return mine === question ? source.rooms(wanted) : undefined
      },
      found => (rooms.value = roomsIn(found)),
    )
  }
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
      return found.length ? loadBuildings() : showRooms([])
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
    return former?.rooms ? showRooms(former.rooms) : loadRooms()
  }

  const search = ref('')
  /** What a search has found; without rows it is still under way. */
  const results = shallowRef<{ rows?: Device[]; failed?: boolean; reason?: string }>()
  async function find() {
    const text = search.value
    let answer: Awaited<Answer<Device>> | undefined
    try {
      answer = await source.search(text)
    } finally {
      if (text === search.value && results.value)
        results.value =
          answer && succeeded(answer)
            ? { rows: keepUnchanged(results.value.rows, rowsIn(answer.data.data)) }
            : { ...results.value, failed: true, reason: answer?.data.err }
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
    const answer = source.rooms(place.value)
    look = answer
    const reply = await answer.finally(() => (look = undefined))
    if (!succeeded(reply)) return false
    if (asked !== question) return true
    rooms.value = keepUnchanged(rooms.value, roomsIn(rowsIn(reply.data.data)))
    retry.value = undefined
    return true
  }
  /** Looks again at what is in front of the user. */
  const refresh = () =>
    inRows.value === 'found' ? find() : inRows.value === 'sorted' ? sorted.refresh() : refreshRooms()
  async function count() {
    const reply = await source.tabs()
    const counts = succeeded(reply) && rowsIn(reply.data.data)
    if (counts && counts.length) tabs.value = keepUnchanged(tabs.value, counts)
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
    reason,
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
