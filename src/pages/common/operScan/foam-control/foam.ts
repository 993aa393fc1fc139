// A foam machine as the servers know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { getStored } from '@/platform/storage'

export interface FoamMachine {
  /** Also its Bluetooth name. */
  snCode: string
  name?: string
  /** Where it hangs, in words. */
  address?: string | null
  /** 0 not installed yet, 1 in service, 2 taken out of it. */
  online?: number
  /** 0 stands alone, 1 reaches the servers through a gateway. */
  deviceType?: number
  runStatus?: number
  /** How much soap and power is left, in a word. */
  liquidShow?: string
  powerShow?: string
  /** The serial number of its gateway. */
  bluetoothGateWayNo?: string | null
  bluetoothGateWayConnectState?: number | null
  connectTime?: number
  sysversion?: string
  firmwareVersion?: string
  /** Records of what it and the servers said to each other can be read. */
  logFlag?: boolean
  /** How often it gives soap to a hand. */
  inductionCount?: number | string
  inductionCountSet?: number
  oneLowerInductionCountSet?: number
  secondLowerInductionCountSet?: number
  onePowerSet?: number
  secondPowerSet?: number
  districtId?: number
  buildingId?: number
  floorName?: string
  toiletId?: number
  handSensing?: string
}

export const askFoam = (snCode?: string) => get<Envelope<FoamMachine | null>>(service.foam.detailBySnCode, { snCode })

/**
 * The machine that the user works on, as it was found: enough to talk to it, and too old to be changed from. Nothing when
 * it is another than the one that is asked for.
 */
export function scannedFoam(snCode?: string) {
  const foam = getStored('scanFoam')
  return foam && (!snCode || foam.snCode === snCode) ? foam : undefined
}

/** What a state is called; nothing where the servers don't tell it. */
const named = (words: string[]) => (state?: number | null) => words[state ?? NaN] ?? ''
export const compileRunStatus = named(['离线', '在线'])
export const linkText = named(['未连接', '已连接'])
export const typeText = named(['单机版', '网络版'])
