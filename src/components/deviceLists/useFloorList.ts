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
  /** Milliseconds between two looks at the devices. */
  period(): number
  /** No looks for now. */
  idle?(): boolean
}

export function useFloorList<Device extends object>({ floors, found, order, period, idle }: Options<Device>) {
  /** In the first state, rows found or sorted stand in place of the building. */
  const inRows = computed(() =>
    floors.tab.value ? undefined : found.isOn.value ? 'found' : order?.sorting.value && 'sorted',
  )
  /** Begins with the buildings of a state. */
  function turnTo(state: number) {
    found.clear()
    order?.clear()
    return floors.chooseState(state)
  }
  /** No device hangs on the floor in front; the counts may tell of some that have come since. */
  const isBare = () => !inRows.value && !!floors.rooms.value?.every(({ devices }) => !devices.length)
  const chooseState = (state: number) => (state !== floors.tab.value || isBare()) && turnTo(state)

  const refresh = () =>
    inRows.value === 'found' ? found.load() : inRows.value === 'sorted' ? order!.list.refresh() : floors.look()
  async function poll() {
    if (!floors.states.value.length || idle?.()) return
    // Who reads down a long order is left alone.
    await Promise.all([inRows.value !== 'sorted' && refresh(), floors.count()])
  }
  const polling = usePolling(poll, period)
  // What has just come is not looked at again before a full period.
  watch(floors.buildings, () => polling.isOn() && polling.start())
  /** With the counts, which are known from the beginning. */
  const renew = () => Promise.all([refresh(), floors.states.value.length && floors.count()])
  onPageShow(renew)
  onPullDown(renew)
  useEvent('refreshList', renew)
  useEvent('airrefreshList', renew)

  return { floors, found, order, inRows, chooseState, turnTo }
}
export type FloorListOf<Device extends object> = ReturnType<typeof useFloorList<Device>>
