import { usePolling } from '@/composables/usePolling'
import { usePaymentsStore, type Due } from '@/store/modules/payments'

/** Looks anew, every three seconds, as long as the mall has not heard of the money for something on the page. */
export function useAwaited(dues: () => readonly Due[], look: () => unknown) {
  const payments = usePaymentsStore()
  usePolling(
    async () => dues().some(payments.isAwaited) && look(),
    () => 3000,
  )
}
