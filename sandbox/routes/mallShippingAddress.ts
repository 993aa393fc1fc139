// Where the company delivers.
import areas from '../../src/components/address/areas.json'
import { mall, refuse } from '../server'

const served = ['浙江省', '上海市', '北京市', '广东省', '四川省', '重庆市'] as const

mall.get('/mallShippingAddress/selectProvinceAdd', () => served.map(value => ({ value })))
mall.get('/mallShippingAddress/selectCityAddByProvince', ({ query }) => {
  const province = served.find(name => name === query.province) ?? refuse('该省份暂未开通')
  return Object.keys(areas[province]).map(value => ({ value }))
})
