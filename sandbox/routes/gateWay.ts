// Bluetooth gateways and the foam machines around them.
import { toDataURL } from 'qrcode'
import { foamMachines, inRights, machineRecord, scanned, type FoamMachine } from '../devices/devices'
import { gatewayAsked, gatewayRecord, gateways, join, machinesNear, searches, type Gateway } from '../devices/gateways'
import { contains, fits, pageOf } from '../lists'
import { mall, refuse, type Call } from '../server'
import { talkPage } from '../devices/talk'
import { placeNamed } from './maintain'

mall.get('/gateWay/scanBySn', call => gatewayRecord(call.world, gatewayAsked(call)))
mall.get('/gateWay/detailBySnCode', call => gatewayRecord(call.world, gatewayAsked(call)))

const commands: Record<string, (gateway: Gateway) => void> = {
  '0x001': gateway => (gateway.pilotStatus = 1),
  '0x002': gateway => (gateway.pilotStatus = 0),
  '0x003': gateway => (gateway.online = 1),
  '0x004': gateway => (gateway.online = 2),
}
mall.get('/gateWay/command', call => {
  const gateway = gatewayAsked(call)
  const obey = commands[call.query.command] ?? refuse('指令不存在')
  if (!gateway.toiletId) refuse('尚未安装录入,请先安装录入信息')
  if (!gateway.runStatus) refuse('设备离线')
  call.world.later('the gateway obeys', () => obey(gateway), 1000)
})

mall.post('/gateWay/install', call => {
  const gateway = gatewayAsked(call, call.body.snCode)
  Object.assign(gateway, placeNamed(call), { online: gateway.online || 2 })
  return '安装信息已保存'
})

mall.post('/gateWay/gateWayDeviceManage', async call => {
  const { districtId, state, queryString } = call.body
  const found = gateways(call.world)
    .filter(one => inRights(call.world, call.account, one) && fits(one.districtId, districtId))
    .filter(({ runStatus }) => fits(runStatus ? 1 : 2, state, 0))
    .map(one => gatewayRecord(call.world, one))
    .filter(one => contains(one, queryString, 'snCode', 'address'))
  const page = pageOf(found, call.body)
  const withCode = async (one: (typeof found)[0]) => ({ ...one, checkCodeUrl: await toDataURL(one.snCode) })
  return { ...page, rows: await Promise.all(page.rows.map(withCode)) }
})

function machinePage({ world, account, body }: Call, wanted: (machine: FoamMachine) => boolean) {
  const found = foamMachines(world)
    .filter(one => inRights(world, account, one) && wanted(one))
    .map(one => machineRecord(world, one))
  return pageOf(
    found.filter(one => contains(one, body.queryString, 'snCode', 'address')),
    body,
  )
}
mall.post('/gateWay/foamDeviceManage', call => {
  const { snCode } = gatewayAsked(call, call.body.bluetoothGateWayNo)
  const state = ({ bluetoothGateWayConnectState }: FoamMachine) => (bluetoothGateWayConnectState ? 1 : 2)
  return machinePage(call, one => one.bluetoothGateWayNo === snCode && fits(state(one), call.body.state, 0))
})
mall.post('/gateWay/unNetWorkFoamDevices', call => {
  const isFree = ({ deviceType, toiletId, bluetoothGateWayNo, districtId }: FoamMachine) =>
    deviceType === 1 && !!toiletId && !bluetoothGateWayNo && fits(districtId, call.body.districtId)
  return { rows: machinePage(call, isFree).rows }
})

mall.post('/gateWay/foamDeviceConnectGateWay', call => {
  const { world, body } = call
  const gateway = gatewayAsked(call, body.bluetoothGateWayNo)
  if (gateway.online !== 1) refuse('网关未上线，请先上线网关')
  const machines = (body.foamDevices as string[]).map(snCode =>
    scanned({ ...call, query: { snCode } }, foamMachines(world), '泡沫机不存在'),
  )
  if (!machines.length) refuse('请选择泡沫机')
  if (machines.some(({ deviceType }) => deviceType === 0)) refuse('单机版泡沫机不能组网')
  for (const machine of machines) join(world, gateway, machine)
  return '组网指令已下发'
})

mall.get('/gateWay/scanFoamDevices', call => {
  const { world } = call
  const gateway = gatewayAsked(call)
  if (gateway.online !== 1) refuse('网关未上线，请先上线网关')
  const id = world.nextId()
  world.later('the gateway has looked around', () => searches(world).set(id, machinesNear(world, gateway)), 8000)
  return id
})
mall.get('/gateWay/getScanFoamDevices', ({ world, query }) =>
  (searches(world).get(Number(query.msgId)) ?? []).map(one => machineRecord(world, one)),
)

mall.post('/gateWay/logByPage', call => talkPage(call, gatewayAsked(call, call.body.snCode)))
