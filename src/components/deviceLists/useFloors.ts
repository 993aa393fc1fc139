// Where one is among the devices: in a state, a building, on a floor, and what hangs in its restrooms.
import { computed, ref, shallowRef } from 'vue'
import { dataOf, succeeded } from '@/common/commonRequest'
import { usePlace } from '@/components/site/usePlace'
import { useQuestion } from '@/composables/useQuestion'
import { rowsIn } from '@/composables/useRows'
import { usePage } from '@/framework/page'
import { keepUnchanged } from '@/utils/keepUnchanged'
import type { Answer, Building, Place, Restroom, Source, StatusTab } from './source'

interface Room<Device> {
  name: string
  gender?: number
  devices: Device[]
}
const roomsIn = <Device>(found: Restroom<Device>[]): Room<Device>[] =>
  found.map(({ name, gender, hardwareList, deviceList }) => ({
    name,
    gender,
    devices: rowsIn(hardwareList ?? deviceList),
  }))
const listOf = async <Item>(answer: Answer<Item>) => rowsIn(await dataOf(answer))

interface Options {
  /** A building shows the floor again that it showed last, at once. */
  keepsFloors?: boolean
}

export function useFloors<Device extends object>(source: Source<Device>, { keepsFloors }: Options = {}) {
  const page = usePage()
  // Each step on the way to the devices, and each look at them, takes the place of the one before.
  const { ask, forget, failed, reason, retry } = useQuestion({ tell: false })
  const tabs = shallowRef<StatusTab[]>([])
  const tab = ref(0)
  const buildings = shallowRef<Building[]>([])
  const {
    nthBuilding: building,
    building: currentBuilding,
    floors: labels,
    nthFloor: floor,
    floor: label,
  } = usePlace(() => buildings.value)
  /** The buildings in sight are those of another state, until the right ones are there. */
  const stale = ref(false)
  /** Nothing while they are on their way. */
  const rooms = shallowRef<Room<Device>[]>()

  const states = computed(() =>
    tabs.value.map(({ key, value }) => {
      const [code, name = ''] = String(key ?? '').split('_')
      return { code, name, value }
    }),
  )
  const paramType = computed(() => states.value[tab.value]?.code ?? '')
  const place = computed<Place | undefined>(() =>
    currentBuilding.value && label.value !== undefined
      ? { buildingId: currentBuilding.value.id, floor: label.value, paramType: paramType.value }
      : undefined,
  )

  function show(found: Room<Device>[]) {
    forget()
    rooms.value = found
  }
  async function loadRooms() {
    const wanted = place.value
    if (!wanted) return show([])
    rooms.value = undefined
    await ask(
      () => listOf(source.rooms(wanted)),
      found => (rooms.value = roomsIn(found)),
    )
  }
  async function loadBuildings() {
    stale.value = true
    rooms.value = undefined
    await ask(
      () => listOf(source.buildings(paramType.value)),
      found => {
        stale.value = false
        const former = currentBuilding.value?.id
        buildings.value = found
        building.value = Math.max(
          0,
          found.findIndex(({ id }) => id === former),
        )
        floor.value = 0
        return loadRooms()
      },
    )
  }
  const start = () =>
    ask(
      () => listOf(source.tabs()),
      found => {
        tabs.value = found
        return found.length ? loadBuildings() : show([])
      },
    )
  void start()

  function chooseState(index: number) {
    tab.value = index
    page.toTop()
    return loadBuildings()
  }
  function chooseFloor(index: number) {
    floor.value = index
    page.toTop()
    return loadRooms()
  }
  /** How a building was left; a new list of buildings knows nothing of it. */
  const left = new WeakMap<Building, { floor: number; rooms?: Room<Device>[] }>()
  function chooseBuilding(index: number) {
    const next = buildings.value[index]
    if (!next || (keepsFloors && index === building.value)) return
    if (keepsFloors && currentBuilding.value)
      left.set(currentBuilding.value, { floor: floor.value, rooms: rooms.value })
    building.value = index
    // It is shown as soon as it is there.
    if (stale.value) return
    const former = left.get(next)
    if (!former?.rooms) return chooseFloor(former?.floor ?? 0)
    floor.value = former.floor
    page.toTop()
    show(former.rooms)
  }

  /** Looks again at the floor in front, unless it is on its way; what was lost on the way there is asked for again. */
  async function look() {
    const wanted = place.value
    if (failed.value) return retry()
    if (!rooms.value || !wanted) return
    await ask(
      () => listOf(source.rooms(wanted)),
      found => (rooms.value = keepUnchanged(rooms.value, roomsIn(found))),
    )
  }
  async function count() {
    const reply = await source.tabs()
    const counts = succeeded(reply) ? rowsIn(reply.data.data) : []
    if (counts.length) tabs.value = keepUnchanged(tabs.value, counts)
  }

  return {
    numberOf: source.numberOf,
    states,
    tab,
    buildings,
    building,
    currentBuilding,
    labels,
    floor,
    place,
    stale,
    rooms,
    failed,
    reason,
    retry,
    chooseState,
    chooseBuilding,
    chooseFloor,
    loadBuildings,
    look,
    count,
  }
}
export type Floors<Device extends object> = ReturnType<typeof useFloors<Device>>
