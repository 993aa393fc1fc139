// Follows a finger, or a mouse, that pulls a scrolling area down from its top.
import { ref, type Ref } from 'vue'

interface Options {
  enabled?(): boolean
  refresh(): unknown
  /** From this many pixels on, letting go refreshes. */
  threshold?: number
  /** The area follows no further. */
  most?: number
}

export function usePullDown(
  scroller: Readonly<Ref<HTMLElement | null>>,
  { enabled = () => true, refresh, threshold = 60, most = 120 }: Options,
) {
  const pulled = ref(0)
  let down = false
  /** Where the finger was when it began to pull: a drag may reach the top only on its way. */
  let startY: number | undefined

  const heightOf = (event: TouchEvent | MouseEvent) =>
    'touches' in event ? (event.touches[0]?.clientY ?? 0) : event.clientY

  function start(event: TouchEvent | MouseEvent) {
    down = true
    move(event)
  }
  function move(event: TouchEvent | MouseEvent) {
    if (!down || !enabled() || scroller.value?.scrollTop !== 0) return
    startY ??= heightOf(event)
    const travel = heightOf(event) - startY
    if (travel <= 0 && !pulled.value) return
    // The area follows half as fast as the finger.
    pulled.value = Math.min(most, Math.max(0, travel) / 2)
    if (event.cancelable) event.preventDefault()
  }
  function end() {
    if (pulled.value >= threshold) refresh()
    pulled.value = 0
    down = false
    startY = undefined
  }

  /** For v-on at the scrolling area. */
  const drag = {
    touchstartPassive: start,
    touchmove: move,
    touchend: end,
    touchcancel: end,
    mousedown: start,
    mousemove: move,
    mouseup: end,
    mouseleave: end,
  }
  const willRefresh = () => pulled.value >= threshold
  return { pulled, willRefresh, drag }
}
