import type { InjectionKey } from 'vue'
import type { useRows } from '@/composables/useRows'
import type { MenuGroup } from '@/store/modules/common'

/** How the user's own menu stands. Their home fetches it, their tab shows it. */
export const ownMenuKey: InjectionKey<ReturnType<typeof useRows<MenuGroup>>> = Symbol('own menu')
