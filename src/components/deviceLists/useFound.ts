// Devices found by the last digits of their number, while the user types.
import { computed, ref, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { useRows } from '@/composables/useRows'
import type { Source } from './source'

export function useFound<Device>(source: Pick<Source<Device>, 'search'>) {
  const typed = ref('')
  /** What the rows have been found by; fewer digits find too much. */
  const number = ref('')
  const soon = useDelay(() => (number.value = typed.value.length < 4 ? '' : typed.value), 500)
  watch(typed, soon)
  const { rows, failed, reason, load } = useRows(() => source.search(number.value), {
    about: () => number.value,
    tell: false,
  })
  function clear() {
    typed.value = number.value = ''
  }
  return { typed, soon, isOn: computed(() => !!number.value), rows, failed, reason, load, clear }
}
export type Found<Device> = ReturnType<typeof useFound<Device>>
