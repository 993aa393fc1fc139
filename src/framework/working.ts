// Whoever taps sees soon that something happens: a line at the top of the window, and the tapped button itself, tell
// that a request which followed the tap is on its way.
import { computed, ref } from 'vue'

const running = ref(0)
export const isWorking = computed(() => running.value > 0)

/** What follows within this many milliseconds belongs to a tap; what the app asks for by itself shows nothing. */
const span = 1000
let last = { at: -Infinity, button: null as Element | null }

function remember({ type, target, key }: Event & { key?: string }) {
  if (type === 'keydown' && key !== 'Enter') return
  last = { at: performance.now(), button: (target as Element).closest('button') }
}
for (const type of ['click', 'keydown']) document.addEventListener(type, remember, { capture: true })

/** Shows that something is on its way until it has settled. */
export function showWorking<Work extends Promise<unknown>>(work: Work) {
  const { at, button } = last
  if (performance.now() - at > span) return work
  running.value++
  button?.setAttribute('data-working', '')
  const end = () => {
    running.value--
    button?.removeAttribute('data-working')
    // The next request of a chain belongs to the same tap.
    if (last.button === button) last.at = performance.now()
  }
  work.then(end, end)
  return work
}
