// What the mall sells, and what its buyers pay for it.
import { samplePicture } from '../files'
import type { Account } from '../people/accounts'
import { records, type World } from '../world'

/** Each kind of some goods; carts and orders hold these. */
export interface Sku {
  skuNo: string
  spuNo: string
  /** What tells this kind from others of the same goods. */
  skuLable: string
  picUrl: string
  skuAgentPrice: number
  agentOrderMin: number
  agentOrderMax: number
  skuPropertyPrice: number
  propertyOrderMin: number
  propertyOrderMax: number
  stock: number
  /** No longer sold. */
  gone?: boolean
}
/**
 * What all kinds of the same goods have in common; a `Sku` finds it through `spuNo`.
 */
export interface Spu {
  spuNo: string
  /** 0 devices, 1 accessories, 2 consumables. */
  spuType: 0 | 1 | 2
  spuName: string
  spuModel: string
  skuDesc: string
  picUrl: string
  /** 1: paid with the monthly bill. */
  goodsType: 0 | 1
}

/**
 * The optional third part overrides the defaults that `skus` fills in, such as a minimum of 1 or a
 * stock of 5000.
 */
type Kind = [skuLable: string, agentPrice: number, more?: Partial<Sku>]
type Goods = [spuType: 0 | 1 | 2, name: string, model: string, description: string, kinds: Kind[], monthly?: 1]

/**
 * The position in this list makes the numbers: the first row is SPU1, and its kinds start with
 * SKU1. A row put in between renumbers all that follow, so new goods belong at the end. Two kinds
 * of one row need different labels, or they would share a `skuNo`.
 */
const goods: Goods[] = [
  [
    2,
    '大盘卷纸',
    'DP-600',
    '原生木浆，适配全部分纸机',
    [
      ['双层 600 米', 38, { agentOrderMin: 2 }],
      ['单层 900 米', 35.5, { stock: 0 }],
    ],
  ],
  [2, '抽取式擦手纸', 'CS-200', '单层加厚，遇水不散', [['200 抽 20 包', 79.9]]],
  [
    2,
    '泡沫洗手液',
    'PM',
    '温和配方，泡沫机专用',
    [
      ['5 升', 65],
      ['1 升', 16.8],
    ],
    1,
  ],
  [2, '空气清新剂', 'KQ-300', '淡雅花香', [['300 毫升', 22, { gone: true }]]],
  [
    0,
    '智能分纸机',
    'X1',
    '联网计量，缺纸提醒',
    [
      ['白色', 680],
      ['银色', 720],
    ],
  ],
  [0, '泡沫洗手机', 'F2', '感应出液，低液位提醒', [['挂墙式', 420]]],
  [0, '空气检测器', 'A3', '温湿度、氨气与硫化氢', [['标准版', 560, { stock: 3 }]]],
  [0, '蓝牙网关', 'G1', '每台可接 30 台泡沫机', [['4G 版', 390]]],
  [1, '锂电池组', 'B-7800', '分纸机通用', [['7800 毫安时', 58]]],
  [1, '充电器', 'C-4', '四路同充', [['四路', 96]]],
  [1, '机芯锁钥匙', 'K-1', '', [['2 把装', 8.5, { agentOrderMin: 5 }]]],
  ...['小卷纸', '抽纸', '擦手卷纸', '马桶垫纸', '洁厕剂', '玻璃清洁剂', '地面清洁剂', '消毒液', '除垢剂'].map(
    (name): Goods => [2, name, '', '日常保洁用品', [['整箱', 49.9]]],
  ),
  ...['垃圾袋', '一次性手套', '百洁布', '拖把头', '香薰片', '小便池香球', '去污粉', '护手霜', '酒精湿巾'].map(
    (name): Goods => [2, name, '', '', [['标准装', 19.9]]],
  ),
]

/**
 * Must keep one entry per row and the order of `goods`, since `skus` picks its picture from here
 * by the same index.
 */
export const spus = records('spus', world =>
  goods.map(([spuType, spuName, spuModel, skuDesc, , monthly], nth): Spu => {
    const picUrl = samplePicture(world, spuName.slice(0, 4)).url
    return { spuNo: `SPU${nth + 1}`, spuType, spuName, spuModel, skuDesc, picUrl, goodsType: monthly ?? 0 }
  }),
)

/**
 * Property companies pay a fifth more than agents, rounded to a tenth: 79.9 times 12 is 958.8,
 * rounds to 959 and gives 95.9. As `more` comes last, a minimum set for agents leaves the one for
 * property companies at 1.
 */
export const skus = records('skus', world =>
  goods.flatMap(([, , , , kinds], nth) =>
    kinds.map(([skuLable, skuAgentPrice, more]): Sku => ({
      skuNo: `SKU${nth + 1}-${skuLable}`,
      spuNo: `SPU${nth + 1}`,
      skuLable,
      picUrl: spus(world)[nth].picUrl,
      skuAgentPrice,
      agentOrderMin: 1,
      agentOrderMax: 999,
      skuPropertyPrice: Math.round(skuAgentPrice * 12) / 10,
      propertyOrderMin: 1,
      propertyOrderMax: 200,
      stock: 5000,
      ...more,
    })),
  ),
)

/** 1 on sale, 0 out of stock, 2 no longer sold. */
export const statusOf = ({ gone, stock }: Sku): 0 | 1 | 2 => (gone ? 2 : stock > 0 ? 1 : 0)

/** One of the goods as a buyer has it before them: their own price and limits. */
export function offerTo({ enterpriseType }: Account, world: World, sku: Sku) {
  // Each `Sku` needs its `Spu` in the list: without one, taking the result apart throws.
  const { spuName, spuModel, goodsType, spuType } = spus(world).find(({ spuNo }) => spuNo === sku.spuNo)!
  const { skuNo, spuNo, skuLable, picUrl } = sku
  // Type 1 gets the agent's side; every other type falls to the property company's price and
  // limits.
  const [price, minCount, maxCount] =
    enterpriseType === 1
      ? [sku.skuAgentPrice, sku.agentOrderMin, sku.agentOrderMax]
      : [sku.skuPropertyPrice, sku.propertyOrderMin, sku.propertyOrderMax]
  // Picked by name instead of spreading `sku`, so that the other side's price and the exact stock
  // stay out of the offer. `spuType` has to stay in, because discounts choose their lines by it.
  const names = { skuNo, spuNo, spuName, spuModel, skuLable, picUrl, goodsType, spuType }
  // Being gone outranks stock in the status: the air freshener still has the default 5000 in stock
  // but gets 2.
  return { ...names, price, minCount, maxCount, status: statusOf(sku) }
}
/**
 * Derived from the function, so a field added there reaches carts and discounts without a second
 * declaration.
 */
export type Offer = ReturnType<typeof offerTo>
