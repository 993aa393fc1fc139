// Restrooms as the servers tell of them while people come and go.
import type { Probe } from '@/components/air/AirProbes.vue'
import { rowsIn } from '@/composables/useRows'

type Code = number | string

export interface Toilet {
  /** Its kind; see `kinds`. */
  gender: Code
}
export interface Floor {
  floor?: string | number | null
  /** Plans that mark the men's and the women's restrooms; the others stand on the men's. */
  manFloorpic?: string | null
  womanFloorpic?: string | null
  /** The plan of the whole floor. */
  toiletMap?: string | null
  toilet?: (Toilet | null)[] | null
}
export interface Building {
  id: Code
  name: string
  floor?: (Floor | null)[] | null
}

export interface Position {
  order: number
  /** 0 seat, 1 squat, 2 accessible. */
  wcType?: Code | null
  /** 0 free, 1 in use; anything else: nobody knows. */
  serviceStatus?: Code | null
  /** 0 cleaned, 1 to be cleaned. */
  isClean?: Code | null
  /** The air is bad there. */
  exceedStandard?: boolean
  airmac?: string | null
}
export interface Detector {
  airmac: string
  probeOutputList?: Probe[] | null
}
export interface ToiletDetail {
  no: string
  /** 1: its devices hang on the wall, so that nobody knows who is where. */
  installType?: Code | null
  /** Where its entrance is: 0 top, 1 left above, 2 left below, 3 bottom. */
  gateAzimuth?: Code | null
  /** Of sinks and aisle: 0 cleaned. */
  status?: Code | null
  latrineArr?: { /** 0 the upper row. */ cubiclePosition: Code; arr: Position[] | null }[] | null
  toiletAirqualityOutputList?: Detector[] | null
}

const men = { name: '男厕', colour: '#1d7aa2', ground: '#33acdf', icon: 'man' }
const women = { name: '女厕', colour: '#c9486a', ground: '#f37e7d', icon: 'woman' }
const other = (name: string) => ({ name, colour: '#2b8349', ground: '#3fba56', icon: 'anybody' })
const kinds = [men, women, other('母婴室'), other('残障卫'), other('第三卫'), other('其他')]
export const kindOf = (type?: Code | null) => kinds[Number(type ?? 5)] ?? kinds[5]

export const occupancies = [
  { name: '空闲', colour: '#32af57' },
  { name: '使用中', colour: '#e60000' },
  { name: '未知', colour: '#b5b5b5' },
]
export const occupancyOf = (status?: Code | null) => occupancies[Number(status ?? 2)] ?? occupancies[2]
export const isCleaned = (flag?: Code | null) => Number(flag ?? 1) === 0

/** The servers count both rows from the entrance; on the map the lower one runs the other way. */
export const turnLowerRows = (details?: (ToiletDetail | null)[] | null): ToiletDetail[] =>
  rowsIn(details).map(detail => ({
    ...detail,
    toiletAirqualityOutputList: rowsIn(detail.toiletAirqualityOutputList),
    latrineArr: rowsIn(detail.latrineArr).map(({ cubiclePosition, arr }) => {
      const positions = rowsIn(arr)
      return { cubiclePosition, arr: Number(cubiclePosition) === 1 ? [...positions].reverse() : positions }
    }),
  }))
