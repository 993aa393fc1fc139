// Devices as they are now: floor by floor, by number or in an order. It looks again and again at what is in front.
import { computed, watch } from 'vue'
import { usePolling } from '@/composables/usePolling'
import { useEvent } from '@/framework/events'
import { onPageShow, onPullDown } from '@/framework/page'
import type { Floors } from './useFloors'
import type { Found } from './useFound'
import type { Order } from './useOrder'

interface Options<Device extends object> {
  floors: Floors<Device>
  found: Found<Device>
  order?: Order<Device>
  /** What another state ends. The rest is there again with the first state. */
  ends?: readonly { clear(): void }[]
  /** A second tap on a state begins it anew. */
  again?: boolean
  /** Milliseconds between two looks at the devices. */
  period(): number
  /** Looks go on below other pages. */
  covered?: boolean
  /** A look begins with the counts, and ends there if they are refused. */
  countsFirst?: boolean
  /** No looks for now. */
  idle?(): boolean
}

export function useFloorList<Device extends object>(options: Options<Device>) {
  const { floors, found, order, ends = [], again, period, covered, countsFirst, idle } = options

  /** In the first state, rows found or sorted stand in place of the building. */
  const inRows = computed(() =>
    floors.tab.value ? undefined : found.isOn.value ? 'found' : order?.sorting.value && 'sorted',
  )
  function chooseState(index: number) {
    if (index === floors.tab.value && !again) return
    ends.forEach(one => one.clear())
    return floors.chooseState(index)
  }

  const refresh = () =>
    inRows.value === 'found' ? found.load() : inRows.value === 'sorted' ? order!.list.refresh() : floors.look()
  async function poll() {
    if (!floors.states.value.length || idle?.()) return
    if (countsFirst && !(await floors.count())) return
    // Who reads down a long order is left alone.
    const seen = inRows.value === 'sorted' || (await refresh()) !== false
    if (seen && !countsFirst) await floors.count()
  }
  const polling = usePolling(poll, period, { covered })
  // What has just come is not looked at again before a full period.
  watch(floors.buildings, () => polling.isOn() && polling.start())
  /** With the counts, which are known from the beginning. */
  const renew = () => Promise.all([refresh(), floors.states.value.length && floors.count()])
  onPageShow(renew)
  onPullDown(renew)
  useEvent('refreshList', renew)
  useEvent('airrefreshList', renew)

  return { floors, found, order, inRows, chooseState }
}
export type FloorListOf<Device extends object> = ReturnType<typeof useFloorList<Device>>
