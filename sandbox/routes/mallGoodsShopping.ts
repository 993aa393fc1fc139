// The carts of the mall.
import { pageOf } from '../lists'
import { cartLines, goodsFor, linesOf, takeOut } from '../mall/carts'
import { offerTo, skus, statusOf } from '../mall/goods'
import { buyerOf } from '../mall/people'
import { mall, refuse, whole, type Call } from '../server'

const buyerIn = (call: Call) => buyerOf(call, call.body.userId)
/**
 * A cart belongs to a buyer and a site together, so the same buyer has separate lines for each
 * districtId.
 */
const linesIn = (call: Call) => linesOf(call.world, buyerIn(call), call.body.districtId)

mall.post('/mallGoodsShopping/queryMallGoodsShopping', call => {
  const buyer = buyerIn(call)
  // The line is spread after the offer, so its own fields, such as id and count, win over fields
  // of the same name. The lookup counts on the skuNo of each line being among the skus.
  const rows = linesIn(call).map(line => ({
    ...offerTo(
      buyer,
      call.world,
      skus(call.world).find(({ skuNo }) => skuNo === line.skuNo)!,
    ),
    ...line,
  }))
  // An empty cart is answered without a rows field, and it also keeps the page below from becoming
  // 0.
  if (!rows.length) return whole({})
  // Fewer at a time than were asked for, and the last ones again after the end.
  const size = 50
  // With 120 lines there are 3 pages, so a request for page 5 gets page 3 once more. The page size
  // the client sends is not used.
  const page = Math.min(Number(call.body.page), Math.ceil(rows.length / size))
  return whole({ rows: pageOf(rows, { page, rows: size }).rows })
})

mall.post('/mallGoodsShopping/addMallGoodsShopping', call => {
  const { world, body } = call
  const buyer = buyerIn(call)
  const known = linesIn(call).find(({ skuNo }) => skuNo === body.skuNo)
  // What is already in the cart is added first, so goodsFor judges the total: 2 there and 3 more
  // are checked as 5. The count it returns is what gets stored.
  const { skuNo, count } = goodsFor(world, buyer, body.skuNo, Number(body.count) + (known?.count ?? 0))
  if (known) known.count = count
  else {
    // A missing, zero or unreadable site becomes null, so a line without a site has one single
    // form.
    const districtId = Number(body.districtId) || null
    cartLines(world).push({ id: world.nextId(), userId: buyer.userId, districtId, skuNo, count })
  }
})

mall.post('/mallGoodsShopping/changeMallGoodsShoppingAmount', call => {
  const { id, skuNo, count } = call.body
  // The id is optional: without it the first line with this skuNo in the cart is changed. Unlike
  // adding, count here replaces the old amount.
  const line = linesIn(call).find(line => line.skuNo === skuNo && (!id || line.id === Number(id)))
  if (!line) return refuse('购物车中没有该商品')
  line.count = goodsFor(call.world, buyerIn(call), skuNo, Number(count)).count
})

mall.get('/mallGoodsShopping/deleteMallGoodsShopping', call => {
  // The request has only the line's id, so the search covers all carts, and the owner is then read
  // from the line for buyerOf.
  const line = cartLines(call.world).find(({ id }) => id === Number(call.query.id))
  if (!line) return refuse('购物车中没有该商品')
  buyerOf(call, line.userId)
  takeOut(call.world, [line])
})
mall.post('/mallGoodsShopping/deleteMallGoodsShoppingAll', call => takeOut(call.world, linesIn(call)))

/** Whether the chosen goods can still be sold, and which of them. */
mall.post('/mallGoodsShopping/checkSkuListStatus', ({ world, body }) => {
  const chosen = skus(world).filter(({ skuNo }) => body.skuNolist.includes(skuNo))
  const sold = chosen.filter(sku => statusOf(sku) === 1)
  // Unknown numbers are already missing from chosen, so they count as not sellable. Of 3 numbers
  // with 1 unknown, 2 are sold: 2 is less than 3, checkStatus is 0, and skuList names those 2.
  return { checkStatus: sold.length < body.skuNolist.length ? 0 : 1, skuList: sold.map(({ skuNo }) => skuNo) }
})
mall.get('/mallGoodsShopping/checkOnlinePurchaseStatus', () => 1)
