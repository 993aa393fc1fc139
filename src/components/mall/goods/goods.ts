/** Goods as catalogue, cart and orders show them. */
export interface MallGoods {
  picUrl?: string | null
  /** 1 on sale, 0 out of stock, 2 no longer sold. */
  status?: number | null
  spuName?: string | null
  spuModel?: string | null
  skuLable?: string | null
  skuDesc?: string | null
  /** 1: paid with the monthly bill. */
  goodsType?: number | null
  price?: number | null
  skuList?: readonly unknown[] | null
  count?: number
  minCount?: number
  maxCount?: number
}

/** What stands over the picture of goods that can't be bought. The servers leave the state out of some orders. */
export const unsold = (status?: number | null) =>
  typeof status === 'number' ? { 0: '商品缺货', 2: '已下架' }[status] : undefined

/** The image store makes it small. Pictures that travel within an address are whole already. */
export const thumbnail = (url?: string | null) =>
  url && !url.startsWith('data:') ? `${url}?x-oss-process=image/resize,m_fill,h_200,w_200` : (url ?? '')
