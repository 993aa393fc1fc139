// The mall's carts: one for each buyer and site.
import { skus } from '../orders/goods'
import { fits, pageOf } from '../lists'
import { mall, refuse, whole, type Call } from '../server'
import { records } from '../world'

interface CartLine {
  id: number
  userId: number
  districtId: number | null
  skuNo: string
  count: number
}
const line = (id: number, skuNo: string, count: number): CartLine => ({ id, userId: 3, districtId: 101, skuNo, count })
export const cartLines = records('cartLines', () => [
  line(1, 'SKU1-双层 600 米', 12),
  line(2, 'SKU3-5 升', 4),
  line(3, 'SKU1-单层 900 米', 2),
  line(4, 'SKU4-300 毫升', 6),
])

/** Agents buy for a customer, all others for themselves. */
const buyerOf = ({ account, body }: Call) => Number(body.userId) || account.userId

/** Lines of the buyer, at the site asked for or at all. */
const linesOf = (call: Call) =>
  cartLines(call.world).filter(
    ({ userId, districtId }) => userId === buyerOf(call) && fits(districtId, call.body.districtId),
  )

function keepOnly({ world }: Call, stays: (line: CartLine) => boolean) {
  const all = cartLines(world)
  all.splice(0, all.length, ...all.filter(stays))
}

mall.post('/mallGoodsShopping/queryMallGoodsShopping', call => {
  const rows = linesOf(call).map(line => ({ ...skus(call.world).find(({ skuNo }) => skuNo === line.skuNo), ...line }))
  return whole({ code: 0, err: '', ...pageOf(rows, call.body) })
})

/** Refuses what the mall does not sell in this number. */
function checkGoods({ world, body }: Call, count: number) {
  const sku = skus(world).find(({ skuNo }) => skuNo === body.skuNo) ?? refuse('商品不存在')
  if (sku.status !== 1) refuse(sku.status ? '商品已下架' : '商品库存不足')
  if (count < sku.minCount) refuse(`最少购买${sku.minCount}件`)
  if (count > sku.maxCount) refuse(`最多购买${sku.maxCount}件`)
}

mall.post('/mallGoodsShopping/addMallGoodsShopping', call => {
  const { world, body } = call
  const known = linesOf(call).find(({ skuNo }) => skuNo === body.skuNo)
  const count = Number(body.count) + (known?.count ?? 0)
  checkGoods(call, count)
  if (known) known.count = count
  else {
    const districtId = Number(body.districtId) || null
    cartLines(world).push({ id: world.nextId(), userId: buyerOf(call), districtId, skuNo: body.skuNo, count })
  }
})

mall.post('/mallGoodsShopping/changeMallGoodsShoppingAmount', call => {
  const { id, skuNo, count } = call.body
  const line = linesOf(call).find(line => line.skuNo === skuNo && fits(line.id, id))
  if (!line) return refuse('购物车中没有该商品')
  checkGoods(call, Number(count))
  line.count = Number(count)
})

mall.get('/mallGoodsShopping/deleteMallGoodsShopping', call => {
  const wanted = Number(call.query.id)
  if (!cartLines(call.world).some(({ id }) => id === wanted)) refuse('购物车中没有该商品')
  keepOnly(call, ({ id }) => id !== wanted)
})
mall.post('/mallGoodsShopping/deleteMallGoodsShoppingAll', call => {
  const lines = linesOf(call)
  keepOnly(call, line => !lines.includes(line))
})

/** Whether the chosen goods can still be sold. */
mall.post('/mallGoodsShopping/checkSkuListStatus', ({ world, body }) => {
  const gone = skus(world).filter(({ skuNo, status }) => body.skuNolist.includes(skuNo) && status !== 1)
  return { checkStatus: gone.length ? 0 : 1, skuList: gone.map(({ skuNo }) => skuNo) }
})
mall.get('/mallGoodsShopping/checkOnlinePurchaseStatus', () => 1)
