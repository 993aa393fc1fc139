import { usePolling } from '@/composables/usePolling'
import { useTriesStore } from '@/store/modules/tries'

/** So long, in milliseconds, the mall may take to hear of the money. */
const patience = 60_000

/** Looks anew, every three seconds, while something on the page has just been paid. */
export function useAwaited(dues: () => readonly string[], look: () => Promise<unknown>) {
  const tries = useTriesStore()
  const isFresh = (due: string) => Date.now() - (tries.sentAt(due) ?? 0) < patience
  usePolling(
    async () => dues().some(isFresh) && look(),
    () => 3000,
  )
}
