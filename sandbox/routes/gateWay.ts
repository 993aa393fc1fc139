import { gateways } from '../devices'
import { mall, refuse } from '../server'

mall.get(
  '/gateWay/scanBySn',
  ({ world, query }) => gateways(world).find(({ snCode }) => snCode === query.snCode) ?? refuse('蓝牙网关不存在'),
)
