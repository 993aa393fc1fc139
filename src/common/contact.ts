// Whether the servers can be heard. Pages that follow what happens at the sites say since when they don't.
import { readonly, ref } from 'vue'

const lost = ref<number>()
let heard = Date.now()

/** The moment of their last answer; nothing as long as they answer. */
export const lostSince = readonly(lost)

export function hearServers() {
  heard = Date.now()
  lost.value = undefined
}
export const missServers = () => void (lost.value ??= heard)

addEventListener('offline', missServers)
addEventListener('online', () => (lost.value = undefined))
