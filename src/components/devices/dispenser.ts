import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'

/** A paper dispenser as the look-up by its label answers it. Other pages get it whole. */
export interface ScannedDispenser {
  snCode: string
  bluetoothName?: string
  /** 1: gives out hand towels; else toilet paper. */
  deviceType?: number
  districtId?: number | string
  /** Where it hangs, in words. */
  address?: string
  /** 0 not installed yet, 1 in service, 2 taken out of it. */
  online?: number
  /** 3: no connection. */
  status?: number
  /** 1: locked until a penalty is paid. */
  lockMachineState?: number
  /** 0: forbidden to give out paper. */
  paperOutState?: number
  /** 1: in the hands of an engineer. */
  projectModel?: number
  /** How thick the paper on its roll is, in centimetres. */
  paperSurplus?: number
  /** 0: it does not recognise its paper. */
  rfidUseFlag?: number
  /** 0: the user may not change how it gives out paper. */
  paperSetFlag?: number
  /** 0: the user may not change its firmware. */
  otaFlag?: number
  sysversion?: string
  firmwareVersion?: string
}

/** As it is now, by the check code of its label. */
export const askDispenser = <Device = ScannedDispenser>(checkCode?: string) =>
  get<Envelope<Device | null>>(service.common.scannByCheckCode, { checkCode, type: 'd2' })

export const isHandTowels = (deviceType: unknown) => Number(deviceType) === 1
