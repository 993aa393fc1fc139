// The widget kit with its styles. Take its widgets from here; the sign-in page does without, for it must open fast.
import 'vant/lib/index.css'

export * from 'vant'
export { default as Popup } from './Popup.vue'
export { default as Search } from '@/components/lists/Search.vue'
