import { computed } from 'vue'
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useLoader } from '@/composables/useLoader'
import { usePage } from '@/framework/page'
import type { InstallRecord } from './orderRecord'

/** The whole record of the order with whose number the page was opened. */
export function useOrder() {
  const { installOrderNo } = usePage<{ installOrderNo: string }>().query
  const address = service.installOrder.lookDetails
  const { data, failed, load } = useLoader(() => get<Envelope<InstallRecord | null>>(address, { installOrderNo }), {
    tell: true,
  })
  void load()
  /** Of an order that they don't have the servers tell nothing. */
  const missing = computed(() => failed.value || data.value === null)
  return { order: data, failed: missing, load }
}
