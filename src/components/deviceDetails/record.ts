// The whole record of a paper dispenser, and how its details put it.
import type { ListedDispenser } from '@/components/dispensers/dispenser'
import { paperStateOf, type PaperState } from '@/components/dispensers/paperState'

export interface DeviceDetail extends ListedDispenser {
  /** Its model. */
  version?: string
  /** 0: nothing wrong with its power. */
  powerState?: number
  /** 1: the user may read what it and its server say to each other. */
  logFlag?: number
  /** It may be swapped for a standby machine, once it is online. */
  replaceFlag?: boolean | number
  online?: number
  /** The user may rename it. */
  czjAuth?: boolean | number
  address?: string
  paperNorms?: string
  /** What makes it give paper: 1 a hand, 2 a scanned code, 3 either, 4 by itself. */
  paperType?: number
  /** Centimetres. */
  senseLength?: number
  scanLength?: number
  installMode?: number
  imsi?: string
  /** Megabytes this month; the servers also say "null". */
  remainingFlow?: number | string | null
  operator?: string
  /** The code of its fault. */
  memo?: string | null
  sysversion?: string
  firmwareVersion?: string
  voiceVersion?: string
  runlMode?: number
  hardwarePosition?: number
  districtId?: number
  districtName?: string
}

const red = '#FF2525'
const colors: Partial<Record<PaperState, string>> = {
  充足: '#67CA7A',
  较低: '#F5A62D',
  极低: red,
  无纸: '#ababab',
  未知: '#ababab',
}

export interface Told {
  text: string
  color?: string
  /** An icon after the text. */
  mark?: string
}

/** Where two generations hang side by side, what the servers say comes first. */
function paperInWords(device: DeviceDetail): Told {
  const { piState, paperStatus, paperStateText, paperRingPercent, paperRingNum } = device
  const told = paperStateOf({ piState, paperStatus, paperStateText, paperRingPercent })
  const hasSaid = !!paperStatus || !!paperStateText || !!(paperRingPercent ?? '').toString()
  const left = Number(paperRingNum ?? NaN)
  const measured =
    paperRingNum === '' || isNaN(left) ? '未知' : left >= 100 ? '充足' : left > 5 ? '较低' : left > 0 ? '极低' : '无纸'
  const text =
    Number(piState) === 1 ? '无纸' : paperStatus || paperStateOf({ paperStateText, paperRingPercent }) || measured
  return { text, color: hasSaid ? colors[told] : undefined }
}

export function paperOf(device: DeviceDetail, mixed: boolean): Told {
  const { rfidUseFlag, calibratFlag, piState, paperState, rfid } = device
  if (!rfidUseFlag && !calibratFlag) {
    const text = piState ? '无纸' : paperState ? '极低' : '正常'
    return { text, color: paperState ? red : undefined }
  }
  if (mixed) return paperInWords(device)
  const isLow = Number(device.paperPercent) <= 0
  const isTold = !piState && isLow && (!rfidUseFlag || !!rfid)
  return {
    text: isTold ? '极低' : `${device.paperPercent ?? ''}%`,
    color: isLow && (rfidUseFlag || !piState) ? red : undefined,
  }
}

const states: Record<number, Told> = {
  1: { text: '在线' },
  2: { text: '故障', color: red, mark: 'fault' },
  3: { text: '离线', color: red, mark: 'fault' },
}
const paperTypes: Record<number, string> = { 1: '感应模式', 2: '扫码模式', 3: '双模式', 4: '自动模式' }

function paperLength({ paperType, ...lengths }: DeviceDetail) {
  const [senseLength, scanLength] = [lengths.senseLength ?? '', lengths.scanLength ?? '']
  if (paperType === 1) return `${senseLength}厘米`
  if (paperType === 2 || paperType === 4) return `${scanLength}厘米`
  return `感应模式:${senseLength}厘米;扫码模式:${scanLength}厘米`
}

/** What matters most, at a glance. */
export const summaryOf = (device: DeviceDetail | undefined, mixed: boolean): (Told & { title: string })[] => [
  { title: '设备SN号', text: device?.snCode ?? '无' },
  { title: '设备型号', text: device?.version ?? '0.0' },
  { title: '纸量', ...(device ? paperOf(device, mixed) : { text: '' }) },
  {
    title: '电量',
    text: device ? `${device.powerSupply ?? ''}%` : '',
    color: device?.powerState ? red : undefined,
  },
  { title: '设备状态', ...(states[device?.status ?? 0] ?? { text: '' }) },
]

export const factsOf = (device: DeviceDetail): [label: string, value: string | undefined][] => [
  ['安装位置', device.address],
  ['纸规格', device.paperNorms || '无'],
  ['出纸长度', paperLength(device)],
  ['出纸模式', paperTypes[device.paperType ?? 0]],
  ['供电方式', device.poweredType === 0 ? '电源' : '电池'],
  ['安装方式', device.installMode === 0 ? '免打孔' : '打孔'],
  ['SIM卡号', device.imsi || '无'],
  ['SIM卡本月流量', device.remainingFlow && device.remainingFlow !== 'null' ? `${device.remainingFlow}M` : '无'],
  ['运营商网络', device.operator || '无'],
  ['故障代码', device.memo || '无'],
  ['系统版本号', device.sysversion || '无'],
  ['硬件版本', device.firmwareVersion || '无'],
  ...(device.voiceVersion ? [['语音版本', device.voiceVersion] as [string, string]] : []),
  ['运行模式', device.runlMode === 1 ? '厕墙版' : '厕位版'],
  ['安装方位', device.hardwarePosition === 1 ? '右手位' : device.hardwarePosition === 99 ? '厕墙' : '左手位'],
]
