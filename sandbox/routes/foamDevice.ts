import { foamMachines, scanned } from '../devices'
import { mall } from '../server'

mall.get('/foamDevice/scanBySn', call => scanned(call, foamMachines(call.world), '泡沫机不存在'))
