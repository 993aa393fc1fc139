// What the mall sells.
import { samplePicture } from '../files'
import { records } from '../world'

export interface Sku {
  skuNo: string
  spuNo: string
  spuName: string
  spuModel: string
  /** What tells this kind from others of the same goods. */
  skuLable: string
  picUrl: string
  price: number
  minCount: number
  maxCount: number
  /** 1 on sale, 0 out of stock, 2 no longer sold. */
  status: 0 | 1 | 2
  /** 1: paid with the monthly bill. */
  goodsType: 0 | 1
}

export const skus = records('skus', world => {
  const sku = (spu: number, spuName: string, spuModel: string, skuLable: string, price: number, more = {}): Sku => ({
    skuNo: `SKU${spu}-${skuLable}`,
    spuNo: `SPU${spu}`,
    spuName,
    spuModel,
    skuLable,
    picUrl: samplePicture(world, spuName.slice(0, 4)).url,
    price,
    minCount: 1,
    maxCount: 999,
    status: 1,
    goodsType: 0,
    ...more,
  })
  return [
    sku(1, '大盘卷纸', 'DP-600', '双层 600 米', 38, { minCount: 2 }),
    sku(1, '大盘卷纸', 'DP-600', '单层 900 米', 35.5, { status: 0 }),
    sku(2, '抽取式擦手纸', 'CS-200', '200 抽 20 包', 79.9),
    sku(3, '泡沫洗手液', 'PM-5', '5 升', 65, { goodsType: 1 }),
    sku(3, '泡沫洗手液', 'PM-1', '1 升', 16.8, { goodsType: 1 }),
    sku(4, '空气清新剂', 'KQ-300', '300 毫升', 22, { status: 2 }),
  ]
})
