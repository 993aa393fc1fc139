// Foam machines.
import { foamMachines, machineRecord, scanned, type FoamMachine } from '../devices/devices'
import { note } from '../devices/dispenserCommands'
import { liveLists } from '../devices/liveDevices'
import { pageOf } from '../lists'
import { mall, refuse, type Call } from '../server'
import { say, talkPage } from '../devices/talk'
import { checkSite, placeNamed } from './maintain'

/** Some requests name the machine in the address, others in the body. */
const machineAsked = (call: Call) =>
  scanned(
    { ...call, query: { snCode: String(call.query.snCode ?? call.body.snCode) } },
    foamMachines(call.world),
    '泡沫机不存在',
  )
const recordAsked = (call: Call) => machineRecord(call.world, machineAsked(call))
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

/** The servers reach a machine only through its gateway. */
function reach({ deviceType, runStatus }: FoamMachine) {
  if (!deviceType) refuse('单机版设备请使用蓝牙操作')
  if (!runStatus) refuse('设备离线')
}
const commands: Record<string, { event: string; kind: number; run(machine: FoamMachine): unknown }> = {
  '0x001': { event: '网络开锁', kind: 114, run: reach },
  '0x003': { event: '设备出液', kind: 123, run: reach },
  '0x004': {
    event: '设备上线',
    kind: 115,
    run(machine) {
      if (!machine.online) refuse('尚未安装录入,请先安装录入信息')
      machine.online = 1
    },
  },
  '0x005': { event: '设备下线', kind: 115, run: machine => (machine.online = 2) },
}
mall.get('/foamDevice/command', call => {
  const { event, kind, run } = commands[call.query.command] ?? refuse('指令不存在')
  const machine = machineAsked(call)
  run(machine)
  note(call, machine, event)
  say(call.world, machine.snCode, kind, event)
  return `${event}指令已下发`
})

mall.post('/foamDevice/install', call => {
  const machine = machineAsked(call)
  const { districtId, deviceType, handSensing } = call.body
  checkSite(call, machine, districtId)
  Object.assign(machine, placeNamed(call), { deviceType: Number(deviceType), handSensing, online: machine.online || 2 })
  note(call, machine, '安装录入')
  return '安装信息已保存'
})
mall.post('/foamDevice/setDiviceName', call => {
  const machine = machineAsked(call)
  machine.name = String(call.body.name || refuse('设备名称不能为空'))
  note(call, machine, '修改设备名称')
})

const mostCounts = 3000
const limits = [
  'inductionCountSet',
  'oneLowerInductionCountSet',
  'secondLowerInductionCountSet',
  'onePowerSet',
  'secondPowerSet',
] as const
const keepLimits = (call: Call, machine: FoamMachine) => {
  if (call.body.inductionCountSet > mostCounts) refuse(`最大出液次数不能超过${mostCounts}次`)
  for (const limit of limits) machine[limit] = Number(call.body[limit] ?? refuse('参数不完整'))
  note(call, machine, '参数设置')
}
mall.get('/foamDevice/transudateCounterSetMax', () => mostCounts)
mall.post('/foamDevice/networkParamsSet', call => {
  const machine = machineAsked(call)
  reach(machine)
  keepLimits(call, machine)
  say(call.world, machine.snCode, 122, '设置计数器')
  return '参数设定指令下发成功'
})
mall.post('/foamDevice/bluetoothParamsSet', call => keepLimits(call, machineAsked(call)))
mall.post('/foamDevice/transudateSet', call => {
  const machine = machineAsked(call)
  machine.inductionCount = Number(call.body.inductionCount) || refuse('请选择出液次数')
  note(call, machine, '出液设定')
  return '出液次数设定成功'
})

mall.get('/foamDevice/getGateWayBySnCode', recordAsked)
mall.get('/foamDevice/reConnect', call => {
  const machine = machineAsked(call)
  if (!machine.bluetoothGateWayNo) refuse('设备未组网')
  call.world.later('the gateway hears the machine again', () => {
    machine.bluetoothGateWayConnectState = machine.runStatus
  })
})
mall.get('/foamDevice/remove', call => {
  const machine = machineAsked(call)
  if (!machine.bluetoothGateWayNo) refuse('设备未组网')
  Object.assign(machine, { bluetoothGateWayNo: '', bluetoothGateWayConnectState: undefined, connectTime: undefined })
})

mall.post('/foamDevice/logByPage', call => talkPage(call, machineAsked(call)))
