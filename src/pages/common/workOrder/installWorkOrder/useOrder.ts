import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useLoader } from '@/composables/useLoader'
import { usePage } from '@/framework/page'
import type { InstallRecord } from './orderRecord'

/** The whole record of the order with whose number the page was opened. */
export function useOrder() {
  const { installOrderNo } = usePage<{ installOrderNo: string }>().query
  const address = service.installOrder.lookDetails
  const { data, failed, load } = useLoader(() => get<Envelope<InstallRecord>>(address, { installOrderNo }), {
    tell: true,
  })
  void load()
  return { order: data, failed, load }
}
