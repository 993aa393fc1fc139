// What customers have bought for their sites. Install orders with paid devices are linked to one of these.
import { getDate } from '../../src/utils/dates'
import { samplePicture } from '../files'
import { sites } from '../sites/sites'
import { records, type World } from '../world'

const day = 86_400_000

const goods = [
  {
    spuName: '智慧分纸机器人',
    skuLable: '卷纸款 白色',
    price: 1280,
    materielFullName: '分纸机器人主机',
    specifications: 'FZ-200',
  },
  { spuName: '泡沫洗手机', skuLable: '感应款', price: 680, materielFullName: '泡沫机主机', specifications: 'PM-30' },
  {
    spuName: '大卷厕纸',
    skuLable: '三层 700克 12卷/箱',
    price: 156,
    materielFullName: '大卷厕纸',
    specifications: '700g×12',
  },
]

function salesOrder(world: World, districtId: number, address: string, nth: number) {
  const lines = goods.slice(0, 1 + (nth % 3))
  return {
    districtId,
    orderNo: `XS${20250600000 + districtId * 100 + nth}`,
    orderTime: getDate(Date.now() - (nth * 9 + 3) * day),
    orderDetailOutput: lines.map(({ spuName, skuLable, price }, line) => ({
      picUrl: line === 1 ? '' : samplePicture(world, spuName.slice(0, 4)).url,
      spuName,
      skuLable,
      price,
      goodsType: line === 2 ? 1 : 0,
      count: 2 + line * 4,
    })),
    materials: lines.map(({ materielFullName, specifications }, line) => ({
      materialNo: `WL0${line + 1}${nth}`,
      materielFullName,
      specifications,
      beenOutCount: line,
      notOutCount: 2 + line * 3,
    })),
    addressInfo: {
      reveiveName: '何收货',
      reveiveNumber: '13900001111',
      address,
      orderMemo: nth % 2 ? '工作日送达' : '',
    },
  }
}
export type SalesOrder = ReturnType<typeof salesOrder>

/** Every fourth site has bought nothing yet; one has more than a page. */
export const salesOrders = records('salesOrders', world =>
  sites(world).flatMap(({ id, address }) => {
    const count = id === 101 ? 23 : id % 4 && 3
    return Array.from({ length: count }, (_, nth) => salesOrder(world, id, address, nth))
  }),
)
