import { computed, ref, watch } from 'vue'
import { useDelay } from '@/composables/useDelay'
import { bothKinds } from './standby'

export const [bySerial, bySite] = [0, 1]

/** What a list of standby machines is searched and narrowed by; StandbySearchBar draws it. */
export function useStandbySearch({ word: first = '', type = bothKinds } = {}) {
  const typed = ref(first)
  const mode = ref(bySerial)
  const deviceType = ref(type)
  const isEnough = () => typed.value.length >= (mode.value === bySite ? 2 : 4)
  /** What is searched for, and whether it names a site; empty while too little is typed. */
  const word = ref(isEnough() ? first : '')
  const bySites = ref(false)

  const soon = useDelay(
    () => {
      word.value = typed.value
      bySites.value = mode.value === bySite
    },
    1000,
    'first',
  )
  watch([typed, mode], () => {
    if (isEnough()) return soon()
    soon.cancel()
    if (!typed.value) word.value = ''
  })
  /** The other wishes begin with the whole list. */
  function clear() {
    soon.cancel()
    typed.value = word.value = ''
  }
  watch(deviceType, clear)

  const ticked = computed(() => (deviceType.value === bothKinds ? [0, 1] : [deviceType.value]))
  function toggle(kind: number) {
    const left = ticked.value.includes(kind) ? ticked.value.filter(one => one !== kind) : [0, 1]
    if (left.length) deviceType.value = left.length === 2 ? bothKinds : left[0]
  }
  return { typed, mode, word, bySites, deviceType, ticked, toggle, clear }
}
export type StandbySearch = ReturnType<typeof useStandbySearch>
