// The mall's carts: one for each buyer and site.
import { fits } from '../lists'
import type { Account } from '../people/accounts'
import { refuse } from '../server'
import { records, type World } from '../world'
import { offerTo, skus } from './goods'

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

/** Lines of a buyer, at a site or at all. */
export const linesOf = (world: World, { userId }: Account, districtId?: unknown) =>
  cartLines(world).filter(line => line.userId === userId && fits(line.districtId, districtId))

export function takeOut(world: World, gone: readonly CartLine[]) {
  const all = cartLines(world)
  all.splice(0, all.length, ...all.filter(line => !gone.includes(line)))
}

/** A kind of goods as the mall offers it to a buyer; refuses what it does not sell in this number. */
export function goodsFor(world: World, buyer: Account, skuNo: unknown, count: number) {
  const sku = skus(world).find(sku => sku.skuNo === skuNo) ?? refuse('商品不存在')
  const offer = offerTo(buyer, world, sku)
  const name = `${offer.spuName} ${offer.skuLable}`
  if (offer.status !== 1) refuse(offer.status ? `${name}已下架` : `${name}已售罄`)
  if (count < offer.minCount) refuse(`最少购买${offer.minCount}件`)
  if (count > offer.maxCount) refuse(`最多购买${offer.maxCount}件`)
  if (count > sku.stock) refuse(`${name}仅剩${sku.stock}件`)
  return { ...offer, count }
}
