import { showModal } from '@/framework/dialogs'
import { rowsIn } from '@/composables/useRows'
import { call } from '@/platform/launcher'

/** One of a site's cleaners. */
export interface Cleaner {
  id: number
  name: string
  /** In words. */
  sex?: string
  mobile?: string | null
  /** How many restrooms they look after. */
  manageMemo?: number | string
}

/** The cleaners of a site: who is assigned to something, and the others. */
export interface Team {
  manageUserList: Cleaner[] | null
  unmanageUserList: Cleaner[] | null
}
export const teamIn = (team?: Team | null) => [...rowsIn(team?.manageUserList), ...rowsIn(team?.unmanageUserList)]

/** Rings somebody up, if the user means it. */
export async function ring({ mobile }: { mobile?: string | null }, question: string) {
  if (mobile && (await showModal({ title: '提示', content: question }))) await call(mobile)
}
