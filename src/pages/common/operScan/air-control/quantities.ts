// What an air detector measures, and what can be set for each quantity.

export interface Quantity {
  /** As the servers' records name it. */
  key: string
  label: string
  /** Other quantities raise the alarm in its place, as the page explains. */
  displayOnly?: string
  /** A cleaning task may end by it, unless the servers say otherwise. */
  endsTask?: boolean
}

export const quantities: readonly Quantity[] = [
  { key: 'temp', label: '温度' },
  { key: 'hum', label: '湿度' },
  { key: 'smoke', label: '烟雾', displayOnly: '只做展示使用，报警值设置PM10才生效' },
  { key: 'pm10', label: 'PM10', endsTask: true },
  { key: 'odour', label: '异味', displayOnly: '只做展示使用，报警值设置TVOC才生效' },
  { key: 'tvoc', label: 'TVOC', endsTask: true },
  { key: 'pm2d5', label: 'PM2.5', endsTask: true },
  { key: 'ammonia', label: '氨气' },
  { key: 'hydrogensulfide', label: '硫化氢' },
  { key: 'pm1d0', label: 'PM1.0' },
  { key: 'co2', label: 'CO2', endsTask: true },
  { key: 'formaldehyde', label: '甲醛' },
]

/** As the servers sent it, or as it is typed. */
type Value = number | string | null | undefined

export interface Setting {
  /** From this value on there is an alarm. */
  alarm: Value
  /** 1: shown. */
  shown: Value
  /** Back at this value a cleaning task is done. */
  finish: Value
}
export type Settings = Record<string, Setting>

/** The servers keep three fields for each quantity, named after it. */
export type SettingsRecord = Record<string, Value>

export const settingsIn = (record: SettingsRecord): Settings =>
  Object.fromEntries(
    quantities.map(({ key }) => [
      key,
      { alarm: record[key], shown: record[`${key}Check`], finish: record[`${key}Finish`] },
    ]),
  )
const numberIn = (value: Value) => (typeof value === 'string' && value ? Number(value) : value)
export const recordOf = (settings: Settings): SettingsRecord =>
  Object.fromEntries(
    Object.entries(settings).flatMap(([key, { alarm, shown, finish }]) => [
      [key, numberIn(alarm)],
      [`${key}Check`, shown],
      [`${key}Finish`, numberIn(finish)],
    ]),
  )

/** How the servers derive the value at which a task is done from the alarm value. */
export interface FinishRule {
  checkItem: string
  /** Of the alarm value. */
  finishPersent: number
  /** The app shows the value. */
  appUpdateFlag?: number | boolean
}
