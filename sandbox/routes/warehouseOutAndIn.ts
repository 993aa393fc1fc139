/*
 * Three routes that differ only in the kind of order they accept look up one warehouse order by
 * its number, and an order of another kind is refused like a missing one.
 */
import { mall, refuse } from '../server'
import { warehouseOrders } from '../orders/warehouseOrders'

for (const [name, kind] of Object.entries({ lookOutDetail: 1, lookInDetail: 2, lookAallocationDetail: 4 })) {
  mall.get(
    `/warehouseOutAndIn/${name}`,
    ({ world, query }) =>
      warehouseOrders(world).find(order => order.kind === kind && order.orderNo === query.orderNo) ??
      refuse('单据不存在'),
  )
}
