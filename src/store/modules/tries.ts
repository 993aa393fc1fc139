// Changes that went out and have had no answer: nobody knows whether the servers have made them. The phone remembers it
// when the app ends, too.
import { defineStore } from 'pinia'
import { ownValue } from '@/platform/storage'

const kept = ownValue<Record<string, number | undefined>>('triesWithoutAnswer')
/** Whoever does the same a day later means something else. */
const day = 24 * 60 * 60_000

export const useTriesStore = defineStore('tries', {
  state: () => ({ sent: kept.read() ?? {} }),
  getters: {
    /** When a change of this name went out, if nobody has heard of it since. */
    sentAt:
      ({ sent }) =>
      (what: string) => {
        const at = sent[what]
        return at && Date.now() - at < day ? at : undefined
      },
  },
  actions: {
    set(what: string, at?: number) {
      this.sent = { ...this.sent, [what]: at }
      kept.write(this.sent)
    },
    /** Notes that it goes out. Returns what takes the note away, unless a newer one has taken its place. */
    note(what: string) {
      const now = Date.now()
      this.set(what, now)
      return () => {
        if (this.sent[what] === now) this.set(what)
      }
    },
    /** The same for a payment in another app. Who gives up this time may have paid before: that doubt stays. */
    notePayment(what: string) {
      const before = this.sentAt(what)
      this.note(what)
      return () => {
        if (this.sent[what]) this.set(what, before)
      }
    },
  },
})
