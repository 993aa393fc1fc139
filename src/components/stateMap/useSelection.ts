// The place that a map shows: begins with the first building and tells whoever is concerned of each choice.
import { computed, shallowRef, watch } from 'vue'
import { rowsIn } from '@/composables/useRows'
import { useCleaningStore } from '@/store/modules/cleaning'
import { usePropertyStore } from '@/store/modules/property'
import { chooseBuilding, floorOf, floorsOf, nothingChosen, type Selection, type Step } from './selection'
import type { Building } from './toilet'

export interface DetailRequest {
  buildingId: number | string
  districtId: number | string
  floor?: string | number | null
  toiletType: string
}
export interface MapEvents {
  detailPosition: [wanted: DetailRequest]
  getStatus: [fresh: boolean]
}

interface Options {
  buildings(): Building[]
  ask(wanted: DetailRequest): void
  tell(fresh: boolean): void
}

export function useSelection({ buildings, ask, tell }: Options) {
  const cleaning = useCleaningStore()
  const property = usePropertyStore()
  const selection = shallowRef(nothingChosen)

  function take({ selection: next, asks, status }: Step) {
    selection.value = next
    const { buildingId, label, type } = next
    // The home listens for live news of this place.
    if (status !== false) {
      cleaning.changeBuildingId(buildingId)
      cleaning.changeFloor(label ?? '')
      cleaning.changeToiletType(type)
    }
    if (asks) ask({ buildingId, districtId: property.siteId, floor: label, toiletType: type })
    if (status !== undefined) tell(status)
  }
  type Choose = (buildings: Building[], from: Selection, index: number) => Step
  const choose = (what: Choose, index: number) => take(what(buildings(), selection.value, index))

  let begun = false
  watch(
    buildings,
    ({ length }) => {
      if (begun || !length) return
      begun = true
      choose(chooseBuilding, 0)
    },
    { immediate: true },
  )

  const building = computed<Building | undefined>(() => buildings()[selection.value.building])
  const floors = computed(() => floorsOf(buildings(), selection.value))
  const labels = computed(() => floors.value.map(entry => String(entry?.floor ?? '--')))
  const floor = computed(() => floorOf(buildings(), selection.value))
  // The servers know a floor by its label: without one there is nothing to show.
  const toilets = computed(() => rowsIn(floor.value?.floor == null ? [] : floor.value.toilet))
  return { selection, building, labels, floor, toilets, choose }
}
