// Follows a finger, or a mouse, that pulls a page down from its top.
import { ref, type Ref } from 'vue'

/** From this many pixels on, letting go refreshes. */
const threshold = 60

export function usePullDown(scroller: Readonly<Ref<HTMLElement | null>>, enabled: () => boolean, refresh: () => void) {
  const pulled = ref(0)
  let startY: number | undefined

  const heightOf = (event: TouchEvent | MouseEvent) =>
    'touches' in event ? (event.touches[0]?.clientY ?? 0) : event.clientY

  function start(event: TouchEvent | MouseEvent) {
    startY = enabled() && scroller.value?.scrollTop === 0 ? heightOf(event) : undefined
  }
  function move(event: TouchEvent | MouseEvent) {
    if (startY === undefined) return
    const travel = heightOf(event) - startY
    if (travel <= 0 && !pulled.value) return
    // The page follows more and more slowly.
    pulled.value = Math.min(120, Math.max(0, travel) / 2)
    if (event.cancelable) event.preventDefault()
  }
  function end() {
    if (pulled.value >= threshold) refresh()
    pulled.value = 0
    startY = undefined
  }

  const willRefresh = () => pulled.value >= threshold
  return { pulled, willRefresh, start, move, end }
}
