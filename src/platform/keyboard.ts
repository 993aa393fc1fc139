// Whether the on-screen keyboard is out: it takes a part of the height that the app can see. What stands at the foot of
// the window steps aside then.
import { ref } from 'vue'

export const keyboardOut = ref(false)
/** In pixels: what the keyboard leaves. Some systems lay it over the app instead of making the app smaller. */
export const visibleHeight = ref(0)

const leastKeyboard = 120
let whole = { width: 0, height: 0 }

function measure() {
  const { width, height } = visualViewport!
  if (width !== whole.width || height > whole.height) whole = { width, height }
  visibleHeight.value = height
  keyboardOut.value = whole.height - height > leastKeyboard
}
measure()
visualViewport!.addEventListener('resize', measure)
