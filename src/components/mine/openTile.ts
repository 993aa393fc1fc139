import { openNamed } from '@/framework/pages'
import { pinia } from '@/store'
import { useCommonStore, type MenuTile } from '@/store/modules/common'

/** Two tiles lead to one list of orders, which shows those of the tile that was tapped. */
const orderLists = ['icon-dailidingdan', 'icon-kehudingdan', '代理订单', '客户订单']

export function openTile({ name, icon, url }: MenuTile) {
  if (icon && [icon, name].some(word => orderLists.includes(word ?? ''))) useCommonStore(pinia).setOrderType(icon)
  openNamed(url)
}
