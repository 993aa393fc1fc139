import { ref } from 'vue'
import type { MoveLine } from '../lines/moveLines'

/** The devices ticked on a page, in the order in which they were. Those of an order keep their targets as long as they stay. */
export function useTicked(before: MoveLine[]) {
  const ticked = ref(before)
  const placeOf = ({ snCode }: MoveLine) => ticked.value.findIndex(other => other.snCode === snCode)
  function toggle(device: MoveLine) {
    const place = placeOf(device)
    ticked.value = place < 0 ? [...ticked.value, device] : ticked.value.filter((_, nth) => nth !== place)
  }
  return { ticked, isTicked: (device: MoveLine) => placeOf(device) >= 0, toggle }
}
