import { gateways, scanned } from '../devices'
import { mall } from '../server'

mall.get('/gateWay/scanBySn', call => scanned(call, gateways(call.world), '蓝牙网关不存在'))
