// Goods for which commission can be agreed on: all that the mall sells, and what customers have bought before.
import { spus } from '../mall/goods'
import { mallOrders } from '../mall/orders'
import type { World } from '../world'

export function agreeableGoods(world: World) {
  const listed = spus(world).map(({ spuNo, spuName, spuType, picUrl }) => ({ spuNo, spuName, spuType, picUrl }))
  const known = new Map(listed.map(good => [good.spuNo, good]))
  for (const { spuNo, spuName, picUrl } of mallOrders(world).flatMap(order => order.orderDetailOutput)) {
    // Machines are devices.
    if (!known.has(spuNo)) known.set(spuNo, { spuNo, spuName, spuType: spuName.includes('机') ? 0 : 2, picUrl })
  }
  return [...known.values()]
}
