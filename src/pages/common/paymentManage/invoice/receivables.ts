import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { readPage } from '@/composables/usePagedList'
import type { Receivable } from '@/store/modules/accountReceivable'

/** Where an application shows: what is asked for leaves the receivable, which goes with its last line. */
export const receivableOf = (
  { customerId: id, orderType }: { customerId?: number | string; orderType?: number | string },
  receivableNo: string,
) => ({
  about: `invoice for ${receivableNo}`,
  async look() {
    const filter = { id, orderType, name: receivableNo, page: 1, rows: 20 }
    const { found } = readPage<Receivable>((await post(service.invoice.receivableOrderPage, filter)).data)
    return [found.find(one => one.receivableNo === receivableNo)?.orderDetails?.length ?? 0]
  },
})
