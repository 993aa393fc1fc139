// A paper dispenser as the lists get it, and what they say about it. The fields are judged as they come: absent, null,
// an empty text and 0 mean different things.

import type { Fact } from '@/components/deviceLists/DeviceRow.vue'

export interface ListedDispenser {
  snCode: string
  /** The number in the code on its label. */
  checkCode?: string
  /** Its name. */
  no: string
  /** Of its restroom: 0 men, 1 women. */
  gender?: number | null
  /** 1: it gives hand towels. */
  deviceType?: number
  /** 1 online, 2 faulty, 3 offline. */
  status?: number
  /** 0 locked, 1 open, 2 unknown. */
  lockState?: number
  /** 1: locked until a penalty is paid. */
  lockMachineState?: number
  /** Set: out of paper. */
  piState?: number
  paperPercent?: number | null
  /** 0 enough, 1 hardly any: all that a dispenser knows that was never calibrated. */
  paperState?: number
  /** The tag of the roll; an empty text when none was read. */
  rfid?: string | null
  /** 1: the site's rolls bear tags. */
  rfidUseFlag?: number
  calibratFlag?: number
  /** How often it can still be pulled, and for how many days it has power. */
  paperShYuCount?: number
  powerShYuCount?: number
  /** 0 mains, else battery. */
  poweredType?: number
  powerSupply?: number | null
  /** Used rolls that nobody has taken away yet. */
  cleanRfidCount?: number
  cleanText?: string | null
  /** Where two generations of dispensers hang, the servers word the paper themselves. */
  paperStatus?: string | null
  paperStateText?: string | null
  paperRingPercent?: number | string | null
  paperRingNum?: number | string | null
}

/** In whose colour the device page names a dispenser: its restroom's or its own. What was searched for has no restroom. */
export function tagGender(restroom: number | null = 0, { gender }: ListedDispenser) {
  const told = [restroom, gender]
  return told.includes(1) ? 1 : told.includes(0) ? 0 : 2
}

const pulls = ({ paperShYuCount }: ListedDispenser): Fact => ({ label: '纸剩余约', value: `${paperShYuCount ?? ''}次` })

/** How much paper is left, as far as the site's rolls and the dispenser tell. */
export function paperLeft(device: ListedDispenser): Fact | undefined {
  const { rfidUseFlag, calibratFlag, piState, paperPercent, paperState, rfid } = device
  if (rfidUseFlag === 1)
    return piState || Number(paperPercent) > 0 || !rfid ? pulls(device) : { label: '', value: '纸量极低及时换纸' }
  if (rfidUseFlag !== 0) return
  if (calibratFlag === 1) {
    const veryLow = !piState && paperPercent !== undefined && Number(paperPercent) <= 0
    return veryLow ? { label: '纸剩余', value: '极低' } : pulls(device)
  }
  if (calibratFlag === 0) return { label: '纸剩余', value: piState ? '无纸' : paperState === 0 ? '正常' : '极低' }
}

export const powerLeft = ({ poweredType, powerSupply, powerShYuCount }: ListedDispenser): Fact =>
  poweredType === 0 && Number(powerSupply) >= 100
    ? { label: '电源供电充足' }
    : { label: '电剩余约', value: `${powerShYuCount ?? ''}天` }

/** Of ten; a level that says nothing counts as full. */
export const batteryBars = (power: number | null = 100) =>
  power! < 10 ? 0 : power! <= 99 ? Number(String(power)[0]) : 10
