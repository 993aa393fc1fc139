// What a user may do at a site: the pages that are open to them, and rights that come among those.
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { rowsIn } from '@/composables/useRows'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { usePropertyStore, type Site } from '@/store/modules/property'

export interface MenuEntry {
  /** What it is, behind the initial of the user's role. */
  param?: string | null
  name: string
  /** A picture's address. */
  icon: string
  url: string
  count: number
  orderBy: number
}
export type SiteRole = 'agent' | 'property'

const kindOf = ({ param }: MenuEntry) => param?.slice(1)
const rights = ['_scan', '_p_set']

/**
 * Asks for it, and notes what the user may do there for the pages of all features. Without a site it is what they may do
 * anywhere.
 */
export async function askSiteMenu(role: SiteRole, districtId?: Site['id']) {
  const reply = await get<Envelope<{ menuList: MenuEntry[] | null } | null>>(direct[role].getMenuList, { districtId })
  const entries = rowsIn(reply.data.data?.menuList)
  const isMeant = districtId === undefined || String(usePropertyStore(pinia).siteId) === String(districtId)
  if (succeeded(reply) && isMeant) {
    const common = useCommonStore(pinia)
    const holds = (right: string) => entries.some(entry => kindOf(entry) === right)
    common.changeScanPer(holds('_scan'))
    common.changePaperSetPer(holds('_p_set'))
  }
  const shown = entries.filter(entry => !rights.includes(kindOf(entry) ?? '')).sort((a, b) => a.orderBy - b.orderBy)
  return { ...reply, data: { ...reply.data, data: shown } }
}
