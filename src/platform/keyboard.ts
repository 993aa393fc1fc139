// Whether the on-screen keyboard is out: it takes a part of the height that the app can see.
import { ref } from 'vue'

export const keyboardOut = ref(false)

const leastKeyboard = 120
let whole = { width: 0, height: 0 }

function measure() {
  const { width, height } = visualViewport!
  if (width !== whole.width || height > whole.height) whole = { width, height }
  keyboardOut.value = whole.height - height > leastKeyboard
}
measure()
visualViewport!.addEventListener('resize', measure)
