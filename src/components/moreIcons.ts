// Glyphs by the names that pages and server menus use.
import { mdiMagnify, mdiShareVariantOutline } from '@mdi/js'

export const icons: Record<string, string> = {
  share: mdiShareVariantOutline,
  search: mdiMagnify,
}
