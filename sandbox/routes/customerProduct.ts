// What customers hold of the company's goods.
import { contains } from '../lists'
import { mall, refuse } from '../server'
import { goodsAt } from '../orders/siteGoods'
import { removals } from '../orders/removeOrders'

mall.post('/customerProduct/query', ({ world, body }) =>
  goodsAt(world, body.districtId)
    .map(({ productSort, details }) => ({
      productSort,
      details: details.filter(line => contains(line, body.name, 'materielFullName', 'specifications', 'snCode')),
    }))
    .filter(({ details }) => details.length),
)

/** For the end of a removal order: each device may come back, of other things as many as the user says. */
mall.get('/customerProduct/getBackDetailsByNo', ({ world, query }) => {
  const { districtId } = removals.find(world, query) ?? refuse('工单不存在')
  const counted = ['电池充电器', '电源适配器', '其他']
  return goodsAt(world, districtId).map(({ productSort, details }) => ({
    productSort,
    details: details.map(line => ({ ...line, returnCount: counted.includes(productSort) ? 0 : 1 })),
  }))
})
