// There is one finger to wait for, also when what it rests on is drawn anew meanwhile.
let timer: ReturnType<typeof setTimeout> | undefined
let pressed = false
let start = { clientX: 0, clientY: 0 }
const cancel = () => clearTimeout(timer)

/** A finger at rest trembles within this many pixels; one that goes further scrolls, or pulls the page. */
const tremble = 10

/** For v-on at what does something when a finger rests on it. The lift of that finger is no tap. */
export const longPress = (act: () => unknown, ms = 500) => ({
  pointerdown(event: PointerEvent) {
    start = event
    cancel()
    timer = setTimeout(() => {
      pressed = true
      act()
    }, ms)
  },
  pointermove({ clientX, clientY }: PointerEvent) {
    if (Math.hypot(clientX - start.clientX, clientY - start.clientY) > tremble) cancel()
  },
  pointerup: cancel,
  pointerleave: cancel,
  pointercancel: cancel,
  // The phone's own menu would lie over what the press does.
  contextmenu: (event: Event) => event.preventDefault(),
})

// The finger may leave what the press has opened, such as a sheet, which would take that for a tap beside it.
addEventListener('pointerdown', () => (pressed = false), { capture: true })
addEventListener('click', event => pressed && event.detail && event.stopImmediatePropagation(), { capture: true })
