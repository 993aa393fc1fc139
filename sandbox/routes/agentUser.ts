// The staff of the dealer companies, as work orders know them.
import { accounts } from '../people/accounts'
import { contains, pageOf } from '../lists'
import { mall } from '../server'
import { staffRecord, type Staff } from '../orders/workOrders'
import { records } from '../world'

/** Those who can sign in, and enough colleagues to fill a second page. */
const staff = records('staff', (world): Staff[] => [
  ...accounts(world)
    .filter(({ roleId, enterpriseType }) => roleId === 1 || enterpriseType === 1)
    .map(staffRecord),
  ...Array.from({ length: 26 }, (_, nth) => ({
    userId: 200 + nth,
    userName: `${'赵钱孙李周吴郑王冯陈褚卫蒋'[nth % 13]}${nth < 13 ? '师傅' : '工'}`,
    mobile: String(13700000200 + nth),
    companyName: nth % 2 ? '上海净界科技有限公司' : '浙江洁云设备服务有限公司',
  })),
])

mall.post('/agentUser/queryPageZandF', ({ world, body }) =>
  pageOf(
    staff(world).filter(user => contains(user, body.name, 'userName', 'mobile', 'companyName')),
    body,
  ),
)
