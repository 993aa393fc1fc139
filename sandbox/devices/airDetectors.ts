// What senses the air of the restrooms: one detector in each restroom of a site that has them.
import { scanned, type Place } from './devices'
import { isStaff } from './dispenserCommands'
import { installOf, toiletsOf } from '../sites/places'
import type { Call } from '../server'
import { sites } from '../sites/sites'
import { records } from '../world'

export interface Probe {
  name: string
  icon: string
  value: number
  exceedStandard: boolean
}
export interface AirDetector extends Place {
  snCode: string
  checkCode: string
  name: string
  online: 0 | 1 | 2
  /** 1 runs, 2 at fault, 0 no connection. */
  runState: 0 | 1 | 2
  /** 1 normal, while it runs. */
  state: 0 | 1
  lockMachineState: 0 | 1
  muteFlag: 0 | 1
  pilotLightFlag: 0 | 1
  /** 0: it cannot vibrate, or has no voice. */
  shockFlag: 0 | 1
  voiceFlag: 0 | 1
  probeOutputList: Probe[]
  settings: AirSettings
}

/** By quantity: the value that raises an alarm, whether it is shown, and the value at which a cleaning task is done. */
export type AirSettings = Record<string, number>
const limits = {
  temp: 35,
  hum: 80,
  smoke: 1,
  pm10: 150,
  odour: 20,
  tvoc: 600,
  pm2d5: 75,
  ammonia: 1,
  hydrogensulfide: 1,
  pm1d0: 50,
  co2: 1500,
  formaldehyde: 1,
}
/** The quantities by which a cleaning task is judged, in percent of their alarm value. */
export const finishRules = ['pm10', 'tvoc', 'pm2d5', 'co2'].map(checkItem => ({
  checkItem,
  finishPersent: 80,
  appUpdateFlag: 1,
}))
export const settingFields = Object.keys(limits).flatMap(key => [key, `${key}Check`, `${key}Finish`])
const factorySettings = (): AirSettings =>
  Object.fromEntries(
    Object.entries(limits).flatMap(([key, limit]) => [
      [key, limit],
      [`${key}Check`, 1],
      [`${key}Finish`, Math.floor(limit * 0.8)],
    ]),
  )

/** A reading above its limit exceeds the standard. */
const probes: [name: string, icon: string, usual: number, limit: number][] = [
  ['temp', 'icon-wendu', 22.5, 30],
  ['hum', 'icon-shifdu', 48, 80],
  ['odour', 'icon-a-yiweiwukuang', 12, 20],
  ['smoke', 'icon-a-yanwuwukuang', 0, 1],
  ['ammonia', 'icon-nh', 0.2, 0.5],
  ['pm2d5', 'icon-pm2', 18, 35],
]

const detector = (snCode: string, checkCode: string, more: Partial<AirDetector>): AirDetector => ({
  snCode,
  checkCode,
  name: snCode.slice(-4),
  districtId: 101,
  online: 1,
  runState: 1,
  state: 1,
  lockMachineState: 0,
  muteFlag: 0,
  pilotLightFlag: 1,
  shockFlag: 1,
  voiceFlag: 1,
  probeOutputList: [],
  settings: factorySettings(),
  ...more,
})

/** Two of them still lie in the van. */
const spares = () => [
  detector('X4230100002', '40010002', { online: 0 }),
  detector('X4230100003', '40010003', { online: 0, shockFlag: 0, voiceFlag: 0 }),
]

export const airDetectors = records('airDetectors', (world): AirDetector[] => {
  const [first, ...others] = sites(world)
    .filter(({ airdetectorFlag }) => airdetectorFlag)
    .flatMap(({ id }) =>
      toiletsOf(world, id).map(({ toilet }, nth) => {
        const known = id === 101 && !nth
        const serial = id * 1000 + nth
        return detector(known ? 'X4230100001' : `X42401${serial}`, known ? '40010001' : `41${serial}`, {
          name: `${toilet.no}空感`,
          districtId: id,
          toiletId: toilet.id,
          runState: nth % 9 === 8 ? 0 : nth % 7 === 6 ? 2 : 1,
          state: nth % 5 === 4 ? 0 : 1,
          probeOutputList: probes.slice(0, 3 + (nth % 4)).map(([name, icon, usual, limit], order) => {
            const value = Math.round(usual * (0.8 + ((nth * 3 + order) % 8) / 8) * 10) / 10
            return { name, icon, value, exceedStandard: value > limit }
          }),
        })
      }),
    )
  return [first, ...spares(), ...others]
})

/** The air detector that a request names, for those who look after its site. */
export function detectorAsked(call: Call, snCode: unknown = call.query.snCode ?? call.query.airmac) {
  return scanned({ ...call, query: { snCode: String(snCode) } }, airDetectors(call.world), '空感器不存在')
}

export function detectorRecord({ world, account }: Call, one: AirDetector) {
  return {
    ...one,
    // Others ask for these.
    settings: undefined,
    probeOutputList: undefined,
    districtId: undefined,
    toiletId: undefined,
    positionId: undefined,
    address: installOf(world, one).address,
    no: one.name,
    kongganAuth: isStaff(account) ? 1 : 0,
    czjAuth: account.roleId === 2 ? 0 : 1,
    imsi: '460047654321098',
    signalValue: -68,
    remainingFlow: '8.3MB',
    operator: '中国移动',
    upInterval: 60,
    longitude: 120.164,
    latitude: 30.272,
    firmwareVersion: 'KG-3',
    sysversion: '3.0.2',
    protocol: one.voiceFlag ? 'V1.2' : '',
  }
}
