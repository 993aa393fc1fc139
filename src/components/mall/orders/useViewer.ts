// Who looks at an order: what they may do with it depends on it.
import { computed } from 'vue'
import { getStored } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import type { Side, Viewer } from './orderActions'

/** The account as the lists of those who sell have stored it. */
export interface SellerAccount {
  authorityType?: number | null
  mobile?: number | string
}
export const storedAccount = () => getStored('accountType')

/** The servers name two kinds of lists after the icons of the tiles that lead there. */
export const sideOf = (orderType?: string) => (orderType === 'icon-dailidingdan' ? 'agents' : 'customers')

export function useViewer(side: Side | undefined, { inList = false, account = storedAccount } = {}) {
  const common = useCommonStore()
  return computed((): Viewer => {
    const { authorityType, mobile } = account() ?? {}
    // Who signs in with an account's name is known by that, not by a mobile number.
    return { side, inList, authority: authorityType ?? undefined, phone: String(mobile || common.phone) }
  })
}
