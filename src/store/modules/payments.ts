// Orders and bills that were paid, or may have been, and of whose money the mall has not heard yet. Nobody is asked to pay
// them again meanwhile, wherever they are shown.
import { defineStore } from 'pinia'

/** An order or bill by its number, with how it stands at the servers: that changes when they hear of the money. */
export interface Due {
  no: string
  standing: string
}
/** So long, in milliseconds, the servers are asked about a payment that may not have been made. */
const patience = 30_000

export const usePaymentsStore = defineStore('payments', {
  state: () => ({ awaited: {} as Record<string, string | undefined> }),
  getters: {
    isAwaited:
      ({ awaited }) =>
      ({ no, standing }: Due) =>
        awaited[no] === standing,
  },
  actions: {
    expect({ no, standing }: Due, isSure = true) {
      this.awaited[no] = standing
      if (!isSure) setTimeout(() => delete this.awaited[no], patience)
    },
  },
})
