import { asking } from '@/composables/asking'
import type { Site } from '@/store/modules/property'

/** A kind of message that may be pushed to the phone; it goes back to the servers whole. */
export interface PushEntry {
  title: string
  checked?: boolean | null
  /** "link": leads to a page instead. */
  type?: string
  url?: string | null
  isHaveChild?: boolean
  children?: PushEntry[] | null
}

/** The site whose messages are set; the rest of the app stays where it is. */
export const pickSettingSite = asking<Site>('/pages/common/systemSetting/specificSetting/selectSite', {
  event: 'changeSettingSite',
})
