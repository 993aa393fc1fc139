// What becomes of a dispenser that is told to do something, and what its log says about it.
import { accounts, type Account } from '../people/accounts'
import { devices, fullRoll, ownDevice, type Device } from './devices'
import { refuse, type Call } from '../server'
import { sites } from '../sites/sites'
import { push } from '../sockets'
import { records, type World } from '../world'
import { userReports } from '../sites/userReports'

export const isStaff = ({ roleId, enterpriseType }: Account) => roleId === 1 || enterpriseType === 1

interface Line {
  id: number
  modifyTime: number
  event: string
  /** Who did it. */
  name: string
  userId: number
  logType: '操作日志' | '风险报警' | '备用机操作日志'
}
const logs = records('deviceLogs', () => new Map<string, Line[]>())

const pastOf = (snCode: string) =>
  snCode.startsWith('X5')
    ? ['网络开锁', '设备出液', '出液设定', '参数设置', '蓝牙开锁', '设备上线']
    : ['网络开锁', '测试出纸', '设备出纸', '纸量校准', '设置出纸长度', '蓝牙开锁', '设备上线']

/** Newest first; a device that has been in use for a while has seen much already. */
export function logOf(world: World, snCode: string) {
  const all = logs(world)
  if (!all.has(snCode)) {
    const people = accounts(world)
    const past = pastOf(snCode)
    const line = (nth: number, event: string, logType: Line['logType']): Line => {
      const { name, userId } = people[nth % people.length]
      return { id: world.nextId(), modifyTime: Date.now() - (nth + 1) * 9_700_000, event, name, userId, logType }
    }
    all.set(snCode, [
      ...Array.from({ length: 43 }, (_, nth) => line(nth, past[nth % past.length], '操作日志')),
      ...Array.from({ length: 3 }, (_, nth) => line(nth * 5, '连续出纸超过限定次数', '风险报警')),
    ])
  }
  return all.get(snCode)!
}

export function note({ world, account }: Call, { snCode }: { snCode: string }, event: string) {
  const { name, userId } = account
  const line = { id: world.nextId(), modifyTime: Date.now(), event, name, userId, logType: '操作日志' as const }
  logOf(world, snCode).unshift(line)
}

export const recognisesPaper = (world: World, { districtId }: Device) =>
  sites(world).find(({ id }) => id === districtId)?.rfidUseFlag === 1

/** Tells those who have the device before them what its reader finds out about a new roll. */
function recognise(world: World, { snCode }: Device, type: number, data?: number) {
  push(world, { command: '0x010', data1: JSON.stringify({ type, data }) }, { snCode })
}

function loadPaper(world: World, device: Device) {
  Object.assign(device, fullRoll)
  recognise(world, device, 1, device.paperSurplus)
}

/** Whoever opens a machine changes its roll and closes it again. */
function open(world: World, device: Device) {
  device.lockState = 1
  for (const report of userReports(world)) {
    if (report.snCode === device.snCode && report.islockState) report.lockState = 1
  }
  if (recognisesPaper(world, device)) {
    recognise(world, device, 0)
    world.later('paper recognised', () => loadPaper(world, device), 4000)
  }
  world.later('closed', () => (device.lockState = 0), 15_000)
}

function giveOutPaper({ world }: Call, device: Device) {
  if (!device.paperOutState) refuse('设备已禁止出纸')
  if (device.piState) refuse('设备无纸')
  world.later('paper given out', () => device.paperShYuCount--)
}

const mustBeStaff = ({ account }: Call) => isStaff(account) || refuse('该设备无操作权限')

const commands: Record<string, { event: string; run(call: Call, device: Device): unknown }> = {
  '0x001': {
    event: '网络开锁',
    run(call, device) {
      if (device.lockMachineState && !isStaff(call.account)) refuse('设备已锁机，请先支付罚金')
      call.world.later('unlocked', () => open(call.world, device))
      return '开锁指令已下发'
    },
  },
  '0x004': {
    event: '测试出纸',
    run(call, device) {
      mustBeStaff(call)
      giveOutPaper(call, device)
    },
  },
  '0x005': { event: '设备出纸', run: giveOutPaper },
  '0x012': { event: '纸量检测', run: mustBeStaff },
  '0x009': {
    event: '设备上线',
    run(call, device) {
      mustBeStaff(call)
      if (!device.online) refuse('设备尚未安装录入')
      device.online = 1
    },
  },
  '0x010': {
    event: '设备下线',
    run(call, device) {
      mustBeStaff(call)
      if (device.lockMachineState) refuse('当前设备处于锁机状态，无法进行此操作')
      device.online = 2
    },
  },
}

export function obey(call: Call) {
  const { snCode, command } = call.query
  // Paper is given out by the check code on the machine's label.
  const device = ownDevice(call, command === '0x005' ? { checkCode: snCode } : { snCode })
  const { event, run } = commands[command] ?? refuse('不支持该指令')
  if (device.status === 3) refuse('设备离线')
  const answer = run(call, device)
  note(call, device, event)
  return answer
}

export interface Firmware {
  id: number
  deviceType: 0 | 1
  memo: string
  softwareVersion: string
  firmwareVersion: string
  createTime: number
}
/** Newest first. There is none for hand-towel machines yet. */
export const firmware = records('firmware', () =>
  Array.from({ length: 23 }, (_, nth): Firmware => {
    const softwareVersion = `2.${5 - Math.floor(nth / 5)}.${4 - (nth % 5)}`
    return {
      id: 900 - nth,
      deviceType: 0,
      memo: nth ? `稳定版 ${softwareVersion}` : '优化低电量下的出纸速度',
      softwareVersion,
      firmwareVersion: nth < 12 ? 'H3' : 'H2',
      createTime: Date.now() - nth * 12 * 86_400_000,
    }
  }),
)

/** A machine is out of reach while it takes in its new firmware. */
export function upgrade(world: World, device: Device, { softwareVersion, firmwareVersion }: Firmware) {
  if (device.status === 3) refuse('设备离线，请确保在线后重试')
  device.status = 3
  const finish = () => Object.assign(device, { status: 1, sysversion: softwareVersion, firmwareVersion })
  world.later('firmware installed', finish, 10_000)
}

export interface PaperSettings {
  /** 1 by sensor, 2 by scanning, 3 by both, 4 by itself. */
  mode: number
  senseLength: number
  scanLength: number
  senseCount: number
  scanCount: number
}
/** By serial number, where somebody has changed them. */
export const paperSettings = records('paperSettings', () => new Map<string, PaperSettings>())
const usual: PaperSettings = { mode: 3, senseLength: 50, scanLength: 60, senseCount: 1, scanCount: 1 }
/** A machine that was never installed has none. */
export const paperSettingsOf = (world: World, { snCode, online }: Device) =>
  paperSettings(world).get(snCode) ?? (online ? usual : undefined)

export interface Penalty {
  id: number
  orderNo: string
  orderMoney: number
  orderTime: number
  snCode: string
  paid: boolean
}
const penalties = records('penalties', () => new Map<string, Penalty>())

/** What has to be paid for a locked machine. */
export function penaltyOf(world: World, { snCode, lockMachineState }: Device) {
  if (!lockMachineState) return
  const all = penalties(world)
  if (!all.has(snCode)) {
    const id = world.nextId()
    const order = { id, orderNo: `FK20261230${id}`, orderMoney: 12.5, orderTime: Date.now() - 7_200_000, snCode }
    all.set(snCode, { ...order, paid: false })
    // Somebody of the company pays it before long.
    world.later('penalty paid elsewhere', () => payPenalty(world, all.get(snCode)!), 60_000)
  }
  return all.get(snCode)!
}
export function payPenalty(world: World, penalty: Penalty) {
  penalty.paid = true
  const device = devices(world).find(({ snCode }) => snCode === penalty.snCode)
  if (device) device.lockMachineState = 0
}
export const penaltyByNumber = (world: World, orderNo: unknown) =>
  [...penalties(world).values()].find(order => order.orderNo === orderNo)
