// What the pages of a gateway know of it.
import { getStored } from '@/platform/storage'

export interface Gateway {
  snCode: string
  /** 1 online; 0 or 2 not. */
  online?: number
  /** 0: its light is off. */
  pilotStatus?: number
  /** 0 offline, 1 online. */
  runStatus?: number | null
  /** There are communication records. */
  logFlag?: boolean | null
  address?: string
  districtId?: number | string
  districtName?: string
  buildingId?: number | string
  floorName?: string
  toiletId?: number | string
}

const states = ['离线', '在线']
export const runStateOf = ({ runStatus }: Gateway) => ({
  text: states[Number(runStatus ?? NaN)],
  bad: Number(runStatus ?? NaN) === 0,
})

/** The gateway whose control page is open. */
export const gatewayInHand = () => getStored<Gateway>('scanGateWay')
