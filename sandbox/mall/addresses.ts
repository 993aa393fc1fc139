// Where the mall delivers to.
import { records } from '../world'

export interface DeliveryAddress {
  id: number
  /**
   * Checkout looks an address up by id and owner together, so another buyer's id is refused like
   * an unknown one.
   */
  userId: number
  reveiveName: string
  reveiveNumber: string
  province: string
  /**
   * Picks the wallet that pays: it must equal the wallet's city exactly, or none is found and
   * paying from a purse is refused.
   */
  city: string
  countyseat: string
  address: string
  districtId: number | string | null
}
const inHangzhou = { province: '浙江省', city: '杭州市' }
/**
 * User 3's addresses reach different wallets: id 2 starts with 23,000 to charge in 杭州市, id 3 with
 * 500 in 上海市, none of it for consumables.
 */
export const addresses = records('addresses', (): DeliveryAddress[] => [
  {
    id: 1,
    userId: 2,
    reveiveName: '王物业',
    reveiveNumber: '13800000002',
    ...inHangzhou,
    countyseat: '拱墅区',
    address: '延安路 98 号物业办公室',
    districtId: 101,
  },
  {
    id: 2,
    userId: 3,
    reveiveName: '李代理',
    reveiveNumber: '13800000003',
    ...inHangzhou,
    countyseat: '西湖区',
    address: '文三路 478 号 3 幢',
    districtId: null,
  },
  {
    id: 3,
    userId: 3,
    reveiveName: '钱仓管',
    reveiveNumber: '13800000009',
    province: '上海市',
    city: '上海市',
    countyseat: '浦东新区',
    address: '张江路 665 号仓库',
    districtId: null,
  },
])

/** Where agents work, and have goods sent to. */
export const served = ['浙江省', '上海市', '北京市', '广东省', '四川省', '重庆市'] as const
