// The first screen's glyphs; all others come in a download of their own.
import { mdiAccountOutline, mdiChevronLeft, mdiLockOutline } from '@mdi/js'
import { shallowRef } from 'vue'

export const basicIcons: Record<string, string> = {
  'icon-fanhui': mdiChevronLeft,
  account: mdiAccountOutline,
  lock: mdiLockOutline,
}

export const moreIcons = shallowRef<Record<string, string>>({})
export const loadIcons = () => import('./moreIcons').then(({ icons }) => void (moreIcons.value = icons))

/** Its outline; the servers also send names that the app does not know. */
export const glyphOf = (name: string): string | undefined => basicIcons[name] ?? moreIcons.value[name]
