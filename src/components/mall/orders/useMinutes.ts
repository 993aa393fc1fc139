import { ref } from 'vue'
import { usePolling } from '@/composables/usePolling'
import { onPageShow } from '@/framework/page'

/** The time, each minute anew while the user has the page before them. */
export function useMinutes(passed?: (now: number) => unknown) {
  const now = ref(Date.now())
  function look() {
    now.value = Date.now()
    return passed?.(now.value)
  }
  onPageShow(look)
  usePolling(
    async () => look(),
    () => 60_000,
  )
  return now
}
