// What a user has chosen for an invoice application: whole receivables, or some of their order lines.
import { defineStore } from 'pinia'

export interface ReceivableLine {
  /** Chosen. */
  check?: boolean
  taxTotalPrice: number
  [field: string]: unknown
}
export interface Receivable {
  id: number | string
  receivableNo: string
  orderNo: string
  /** Some come without; nothing of them can be chosen. */
  orderDetails?: ReceivableLine[] | null
  [field: string]: unknown
}

export const useAccountReceivableStore = defineStore('accountReceivable', {
  state: () => ({
    /** Copies, whose lines carry the user's marks. */
    checkReceivables: [] as Receivable[],
  }),
  getters: {
    checkOrderList: ({ checkReceivables }) =>
      checkReceivables.flatMap(({ orderDetails }) => orderDetails?.filter(line => line.check) ?? []),
  },
  actions: {
    /** Chooses a receivable with all its lines, or drops it. */
    updateOrderCheck({ boolean, ...receivable }: Receivable & { boolean: boolean }) {
      const orderDetails = receivable.orderDetails?.map(line => ({ ...line, check: boolean }))
      this.updateOrderItemCheck({ ...receivable, orderDetails } as Receivable)
    },
    /** Takes over the marks on a receivable's lines; without any it is no longer chosen. */
    updateOrderItemCheck(receivable: Receivable) {
      const copy = { ...receivable, orderDetails: receivable.orderDetails?.map(line => ({ ...line })) ?? [] }
      const chosen = copy.orderDetails.some(line => line.check) ? [copy] : []
      const place = this.checkReceivables.findIndex(({ id }) => String(id) === String(receivable.id))
      if (place < 0) this.checkReceivables.push(...chosen)
      else this.checkReceivables.splice(place, 1, ...chosen)
    },
    clearOrderCheck() {
      this.checkReceivables = []
    },
  },
})
