import { mall } from '../server'

const couriers = ['顺丰速运', '中通快递', '圆通速递', '京东物流', '德邦快递'].map((name, nth) => ({
  id: nth + 1,
  name,
}))
mall.get('/mallLogistics/queryLogisticsCompany', () => couriers)
