// Whether the app is in front of the user.
import { ref } from 'vue'

export const inForeground = ref(document.visibilityState !== 'hidden')

document.addEventListener('visibilitychange', () => (inForeground.value = document.visibilityState !== 'hidden'))
