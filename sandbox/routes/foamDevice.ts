// Foam machines.
import { foamMachines, machineRecord, scanned, type FoamMachine } from '../devices'
import { liveLists } from '../liveDevices'
import { pageOf } from '../lists'
import { mall, type Call } from '../server'

const recordAsked = (call: Call) => machineRecord(call.world, scanned(call, foamMachines(call.world), '泡沫机不存在'))
mall.get('/foamDevice/scanBySn', recordAsked)
mall.get('/foamDevice/detailBySnCode', recordAsked)

const lists = liveLists<FoamMachine>({
  all: world => foamMachines(world).filter(({ online }) => online === 1),
  states: [
    ['全部', () => true],
    ['缺液', ({ liquidShow }) => liquidShow === '极低'],
    ['低电量', ({ powerShow }) => powerShow === '极低'],
    ['离线', ({ runStatus }) => !runStatus],
  ],
  number: ({ snCode }) => snCode,
  record: (_, machine) => machine,
})

mall.get('/foamDevice/getStatisStatus', lists.statistics)
mall.post('/foamDevice/getBuildToFloor', call => lists.buildings(call))
mall.post('/foamDevice/getFloorToHard', call => lists.rooms(call))
mall.get('/foamDevice/getSimpleHardInfo', call => lists.search(call))
mall.post('/foamDevice/queryPage', call =>
  pageOf(
    lists.atSite(call).sort((one, other) => one.electricity - other.electricity),
    call.body,
  ),
)
