// The goods of the mall as its catalogue lists them.
import type { MallGoods } from '@/components/mall/goods/goods'

export interface Sku {
  skuNo: string
  spuNo: string
  skuLable: string
  picUrl: string
  skuStatus: number
  /** For agents who buy for themselves. */
  skuAgentPrice: number
  agentOrderMin?: number | null
  /** For property companies. */
  skuPropertyPrice: number
  propertyOrderMin?: number | null
}
export interface Spu extends MallGoods {
  spuNo: string
  spuName: string
  skuList: Sku[] | null
}

/** Some goods as they stand before the buyer: of no kind in particular, or of one. */
export function offerOf(spu: Spu, sku: Sku | undefined, isAgent: boolean) {
  const { picUrl, status, price, minCount } = spu
  if (!sku) return { picUrl, status, price, least: minCount || 1 }
  const [ownPrice, least] = isAgent
    ? [sku.skuAgentPrice, sku.agentOrderMin]
    : [sku.skuPropertyPrice, sku.propertyOrderMin]
  return { picUrl: sku.picUrl, status: sku.skuStatus, price: ownPrice, least: least || 1 }
}

/** More of anything nobody buys. */
export const most = 99999999
