// An air detector as the servers know it.

export interface AirDetector {
  snCode: string
  checkCode?: string
  /** The name that its users give it. */
  no?: string
  /** Where it hangs, in words. */
  address?: string
  /** 0 not installed yet, 1 in service, 2 taken out of it. */
  online?: number
  /** 0: no connection. */
  runState?: number | null
  /** 0: it cannot vibrate, or has no voice. */
  shockFlag?: number | null
  voiceFlag?: number | null
  /** 0: off. */
  muteFlag?: number | null
  pilotLightFlag?: number | null
  lockMachineState?: number
  /** The user may operate it, or give it another name. */
  kongganAuth?: number | boolean
  czjAuth?: number | boolean
  imsi?: string
  signalValue?: number | string
  remainingFlow?: number | string
  operator?: string
  upInterval?: number
  longitude?: number
  latitude?: number
  firmwareVersion?: string
  sysversion?: string
  protocol?: string
}

/** Whether a flag says no; a missing one says nothing. */
export const isOff = (flag?: number | string | null) => flag !== null && flag !== '' && Number(flag) === 0

export const type = 'a1'
