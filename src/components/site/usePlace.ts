// Which building of a site is in front, and which of its floors.
import { computed, ref } from 'vue'

export function usePlace<Building extends { floors?: readonly string[] | null }>(
  buildings: () => readonly Building[] | undefined,
) {
  const nthBuilding = ref(0)
  const nthFloor = ref(0)
  const building = computed(() => buildings()?.[nthBuilding.value])
  const floors = computed(() => building.value?.floors ?? [])
  /** By its label: the servers know it by that. */
  const floor = computed(() => floors.value[nthFloor.value] as string | undefined)
  return { nthBuilding, building, floors, nthFloor, floor }
}
