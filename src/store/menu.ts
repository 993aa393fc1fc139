// The user's own menu. With it the servers also say whether the user may see prices.
import { post, quietDataOf, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useCommonStore, type MenuGroup } from './modules/common'

export const askMenu = () => post<Envelope<MenuGroup[] | null>>(service.purchase.queryMyUserMenu)

const isOwnGroup = ({ orderType, menuList }: MenuGroup) => Number(orderType) === 2 && !!menuList?.length
/** One without the user's own tiles is no menu. What the user has folded meanwhile stays so. */
export function takeMenu(groups?: readonly MenuGroup[]) {
  if (!Array.isArray(groups) || !groups.some(isOwnGroup)) return
  const common = useCommonStore()
  common.setMenuData(groups.map((group, nth) => ({ ...group, isShowSub: common.menuData[nth]?.isShowSub ?? true })))
}

/** The session for which it was asked here. */
let asked = ''
/** Its answer, as long as it is out: all who need it learn whether it got lost. */
let answer: Promise<void> | undefined
/** The homes load it; after a reload the user may be on any other page. */
export async function needMenu() {
  const common = useCommonStore()
  if (common.menuData.length || asked === common.uuid) return answer
  asked = common.uuid
  try {
    answer = quietDataOf(askMenu()).then(groups => takeMenu(groups || undefined))
    await answer
  } catch (failure) {
    asked = ''
    throw failure
  } finally {
    answer = undefined
  }
}
