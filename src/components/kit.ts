// The widget kit with its styles. Take its widgets from here; the sign-in page does without, for it must open fast.
import { ActionSheet as Sheet, Calendar as Days, DropdownItem as Item, Popup as Box } from 'vant'
import { overPage, selfOpened } from './overPage'
import 'vant/lib/index.css'

export * from 'vant'
export { default as Icon } from '@/framework/Icon.vue'
export { default as Search } from '@/components/search/Search.vue'
export { default as Stepper } from '@/components/forms/Stepper.vue'

// The user's "back" closes these.
export const ActionSheet = overPage(Sheet)
export const Calendar = overPage(Days)
export const Popup = overPage(Box)
export const DropdownItem = selfOpened(Item)
