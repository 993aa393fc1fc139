// There is one finger to wait for, also when what it rests on is drawn anew meanwhile.
let timer: ReturnType<typeof setTimeout> | undefined
let pressed = false
const cancel = () => clearTimeout(timer)

/** For v-on at what does something when a finger rests on it. The lift of that finger is no tap. */
export const longPress = (act: () => unknown, ms = 500) => ({
  pointerdown() {
    pressed = false
    cancel()
    timer = setTimeout(() => {
      pressed = true
      act()
    }, ms)
  },
  pointerup: cancel,
  pointerleave: cancel,
  pointercancel: cancel,
  // The phone's own menu would lie over what the press does.
  contextmenu: (event: Event) => event.preventDefault(),
  clickCapture: (event: Event) => pressed && event.stopPropagation(),
})
