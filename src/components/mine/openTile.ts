import { openPage } from '@/framework/pages'
import { pinia } from '@/store'
import { useCommonStore, type MenuTile } from '@/store/modules/common'

/** Two tiles lead to one list of orders, which shows those of the tile that was tapped. */
const orderLists = ['icon-dailidingdan', 'icon-kehudingdan']

export function openTile({ icon, url }: MenuTile) {
  if (icon && orderLists.includes(icon)) useCommonStore(pinia).setOrderType(icon)
  openPage(url ?? '')
}
