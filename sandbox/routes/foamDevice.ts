import { foamMachines } from '../devices'
import { mall, refuse } from '../server'

mall.get(
  '/foamDevice/scanBySn',
  ({ world, query }) => foamMachines(world).find(({ snCode }) => snCode === query.snCode) ?? refuse('泡沫机不存在'),
)
