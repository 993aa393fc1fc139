// How much of a consumable a site's restrooms have used on a day.
import type { Column } from '@/components/charts/options'
import { kindOf } from '@/components/stateMap/toilet'
import { rowsIn } from '@/composables/useRows'

export interface Entry {
  snCode: string
  positionsName?: string | null
  /** Centimetres. */
  paperLength?: number | null
  foamCount?: number | null
}
export interface Toilet {
  toiletType: number | string
  toiletNo?: string | null
  /** Who looks after it, joined by commas. */
  userName?: string | null
  sumPaperUse?: number | null
  sumFoamCount?: number | null
  logList?: Entry[] | null
}
/**
 * Buildings, and the restrooms in each, come as maps keyed by id; `buildingsIn` turns them into
 * sorted lists.
 */
export interface Statistics {
  sumPaperUse?: number | null
  sumFoamCount?: number | null
  buildMap?: Record<string, { buildName: string; toiletMap?: Record<string, Toilet> | null }> | null
}
/**
 * `toiletList` is ordered by id and mixes the types; `ofType` picks those of one.
 */
export interface Building {
  buildId: string
  buildName: string
  toiletList: Toilet[]
}

/**
 * 1234 becomes '12.34', and a missing length '0.00'.
 */
const metres = (centimetres?: number | null) => (Number(centimetres ?? 0) / 100).toFixed(2)

/** What the page says of each consumable, by its code. */
export const consumables = [
  {
    name: '大盘纸',
    columns: '厕所用纸数据/米',
    devices: '设备用纸分析',
    log: '/pages/common/pager/detail' as const,
    // Whole metres here, unlike the two decimals below: 1260 cm reads as 13.
    total: ({ sumPaperUse }: Statistics) => `总用纸量：${Math.round(Number(sumPaperUse ?? 0) / 100)}米`,
    ofToilet: ({ sumPaperUse }: Toilet) => metres(sumPaperUse),
    // `value` stays in centimetres while the text is in metres: 250 gives 250 and '2.50米'.
    ofDevice: ({ paperLength }: Entry) => ({ value: Number(paperLength ?? 0), text: `${metres(paperLength)}米` }),
  },
  {
    name: '洗手液',
    columns: '厕所使用次数',
    devices: '设备使用次数分析',
    log: '/pages/common/pager/foamDetail' as const,
    total: ({ sumFoamCount }: Statistics) => `总使用次数：${sumFoamCount ?? 0}次`,
    ofToilet: ({ sumFoamCount }: Toilet) => String(sumFoamCount ?? 0),
    ofDevice: ({ foamCount }: Entry) => ({ value: Number(foamCount ?? 0), text: `${foamCount ?? 0}次` }),
  },
]
export type Consumable = (typeof consumables)[number]

/**
 * The place of a colour is the restroom type it stands for, 0 to 5, so reordering them recolours
 * the types; `ofType` compares with the same number.
 */
export const legends = ['#97AEF7', '#F6BEBF', '#3fba56', '#3fba56', '#3fba56', '#3fba56'].map((themeColor, type) => ({
  type,
  value: kindOf(type).name.replace('厕', '卫'),
  themeColor,
}))
export type Legend = (typeof legends)[number]

/** Ids count as numbers: 9 comes before 10. */
const byId = <Value>(map?: Record<string, Value | null> | null) =>
  Object.entries(map ?? {})
    .filter((entry): entry is [string, Value] => !!entry[1])
    .sort(([one], [other]) => Number(one) - Number(other))

/**
 * Null buildings and restrooms drop out in `byId`. A building keeps its key as its id, while a
 * restroom's key serves only for the order.
 */
export const buildingsIn = ({ buildMap }: Statistics): Building[] =>
  byId(buildMap).map(([buildId, { buildName, toiletMap }]) => ({
    buildId,
    buildName,
    toiletList: byId(toiletMap).map(([, toilet]) => toilet),
  }))

/**
 * The type may come as text: '2' has to match 2.
 */
export const ofType = ({ toiletList }: Building, { type }: Legend) =>
  toiletList.filter(({ toiletType }) => Number(toiletType) === type)

/** Three names to a line, eight lines at most. */
function told({ toiletNo, userName }: Toilet, colour: string) {
  // Splitting empty text would give one empty name, and with it an empty line.
  const names = userName ? userName.split(',') : []
  // Seven names make lines of 3, 3 and 1.
  const lines = Array.from({ length: Math.ceil(names.length / 3) }, (_, nth) =>
    names.slice(nth * 3, nth * 3 + 3).join(','),
  )
  // 25 names would fill nine lines: eight are shown and the dots follow as a ninth.
  const shown = lines.length > 8 ? [...lines.slice(0, 8), '...'] : lines
  // The restroom's number leads in the colour of its type; the names carry no colour of their own.
  return [{ text: toiletNo ?? '', colour }, ...shown.map(text => ({ text }))]
}

/** Restrooms of a kind are numbered where there is more than one. */
export const columnsOf = (toilets: Toilet[], { value, themeColor }: Legend, { ofToilet }: Consumable): Column[] =>
  toilets.map((toilet, index) => ({
    label: toilets.length > 1 ? `${value}${index + 1}` : value,
    value: ofToilet(toilet),
    told: told(toilet, themeColor),
  }))

/**
 * Given out by a device's place in the log list, so a device changes colour when the order does;
 * those past the end share one grey.
 */
const palette =
  '#20AEE5 #13AE67 #F18D00 #EE869A #D0ACBF #FDD000 #00A4C5 #9DC92A #F9C270 #E5004F #7C509D #FFF981 #BBE2F1 #008077 #E5A96B #D7006F #BBA1CB #F6AB00 #007BBB #CFDC28 #9E4F1E #D8210D #9170AC #C38F00 #002F7B #5F967D #ED6C00 #E098C1 #923D92 #FEEAB4 #005DAC #3C7D52 #EA5520 #820000 #6F186E #FFE100'.split(
    ' ',
  )

/** The devices of a restroom, as its ring and the list beside that show them. */
export const partsOf = ({ logList }: Toilet, { ofDevice }: Consumable) =>
  rowsIn(logList).map((entry, index) => {
    const { value, text } = ofDevice(entry)
    return {
      entry,
      value,
      text: `${entry.positionsName || entry.snCode}; ${text}`,
      colour: palette[index] ?? '#E2E2E2',
    }
  })
