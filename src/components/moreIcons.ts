// Glyphs by the names that pages and server menus use.
import {
  mdiCameraOutline,
  mdiCheckCircle,
  mdiChevronDown,
  mdiChevronRight,
  mdiChevronUp,
  mdiCircleOutline,
  mdiClose,
  mdiFilterOutline,
  mdiMagnify,
  mdiShareVariantOutline,
  mdiTrashCanOutline,
} from '@mdi/js'

export const icons: Record<string, string> = {
  'arrow-down': mdiChevronDown,
  'arrow-right': mdiChevronRight,
  'arrow-up': mdiChevronUp,
  camera: mdiCameraOutline,
  checked: mdiCheckCircle,
  close: mdiClose,
  delete: mdiTrashCanOutline,
  filter: mdiFilterOutline,
  unchecked: mdiCircleOutline,
  share: mdiShareVariantOutline,
  search: mdiMagnify,
}
