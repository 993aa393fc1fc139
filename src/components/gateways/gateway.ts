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

/** A state in a word; the first one is bad, and what the servers don't tell is neither. */
export const stateIn = (words: readonly string[], state?: number | null) => ({
  text: words[Number(state ?? NaN)],
  bad: Number(state ?? NaN) === 0,
})
export const runStateOf = ({ runStatus }: Gateway) => stateIn(['离线', '在线'], runStatus)

/** The gateway whose control page is open. */
export const gatewayInHand = () => getStored('scanGateWay')
