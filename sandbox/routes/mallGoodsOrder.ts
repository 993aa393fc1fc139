// Orders of the mall.
import { mall, refuse } from '../server'
import { records } from '../world'

/** What agents have ordered for their customers and these have to confirm. */
export const preOrders = records('preOrders', () => [
  {
    id: 1,
    orderNo: 'YD202406180001',
    districtId: 101,
    orderTime: Date.now() - 3_600_000,
    paymentType: 3,
    orderDetailOutput: [
      { spuName: '大盘卷纸', skuLable: '双层 600 米', count: 12, price: 38 },
      { spuName: '泡沫洗手液', skuLable: '5 升', count: 4, price: 65 },
    ],
    goodsMoney: 716,
    postageMoney: 0,
    payMoney: 716,
  },
])

mall.get('/mallGoodsOrder/queryLastBeforehandOrder', ({ world, account }) => {
  const last = account.enterpriseType === 2 && preOrders(world).at(-1)
  return last || refuse('暂无待确认的订单')
})

/** The companies for which agents buy, by user id. */
export const buyCompanies = records('buyCompanies', (): Record<number, { key: number; value: string }[]> => ({
  3: [
    { key: 1, value: '浙江洁云设备服务有限公司' },
    { key: 2, value: '杭州洁云商贸有限公司' },
  ],
}))
mall.get('/mallGoodsOrder/getBuyCompany', ({ world, account }) => buyCompanies(world)[account.userId] ?? [])
