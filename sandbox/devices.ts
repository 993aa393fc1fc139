// The devices at the sites, and the codes printed on them.
import type { Account } from './accounts'
import { refuse, type Call } from './server'
import { sitesOf } from './sites'
import { records, type World } from './world'

export interface Device {
  snCode: string
  districtId: number
  /** 0 not installed yet, 1 in service, 2 taken out of it. */
  online: 0 | 1 | 2
  /** 3: no connection. */
  status: 1 | 3
  /** 1: locked for paper drawn against the rules, until the site has paid for it. */
  lockMachineState: 0 | 1
  bluetoothName: string
}

const device = (snCode: string, districtId: number, more: Partial<Device> = {}): Device => ({
  snCode,
  districtId,
  online: 1,
  status: 1,
  lockMachineState: 0,
  bluetoothName: snCode,
  ...more,
})

/** Paper dispensers and air detectors. */
export const devices = records('devices', () => [
  device('X1230100001', 101),
  device('X1230100002', 101, { status: 3 }),
  device('X1230100003', 102, { lockMachineState: 1 }),
  device('X1230100004', 116),
  device('X4230100001', 101),
  device('X1230100005', 101, { online: 0 }),
])

/** What a device's label says: its kind and a number that a serial number is bound to. */
export interface Label {
  type: 'd2' | 'a1'
  checkCode: string
  snCode?: string
}
export const deviceLabels = records('deviceLabels', (): Label[] => [
  { type: 'd2', checkCode: '30010001', snCode: 'X1230100001' },
  { type: 'd2', checkCode: '30010002', snCode: 'X1230100002' },
  { type: 'd2', checkCode: '30010003', snCode: 'X1230100003' },
  { type: 'd2', checkCode: '30010004', snCode: 'X1230100004' },
  { type: 'a1', checkCode: '40010001', snCode: 'X4230100001' },
  { type: 'd2', checkCode: '30010005' },
])
export const labelText = ({ type, checkCode }: Label) => `https://m.velmora.example/${type}/${checkCode}`

/** Foam machines and Bluetooth gateways bear their serial number itself. */
export const foamMachines = records('foamMachines', () => [
  { snCode: 'X5230100001', districtId: 101, deviceType: 1, online: 1, runStatus: 1 },
  { snCode: 'X5230100002', districtId: 116, deviceType: 0, online: 0, runStatus: 0 },
])
export const gateways = records('gateways', () => [{ snCode: 'X7230100001', districtId: 101, online: 1 }])

/** Whether a device hangs at one of the user's sites. */
export const inRights = (world: World, account: Account, { districtId }: { districtId: number }) =>
  sitesOf(world, account).some(({ id }) => id === districtId)

/** The device whose serial number was scanned, for those who look after its site. */
export function scanned<Kind extends { snCode: string; districtId: number }>(
  { world, account, query }: Call,
  all: Kind[],
  unknown: string,
) {
  const device = all.find(({ snCode }) => snCode === query.snCode) ?? refuse(unknown)
  return inRights(world, account, device) ? device : refuse('该设备无操作权限')
}
