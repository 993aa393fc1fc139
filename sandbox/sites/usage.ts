// What the machines have given out, day by day, and what the air was like. Each day is the same whenever it is asked for.
import { getDate, toDate } from '../../src/utils/dates'
import type { AirDetector } from '../devices/airDetectors'
import { accounts } from '../people/accounts'
import { caretakersOf } from '../people/cleaners'
import { devices, foamMachines, type Device, type FoamMachine } from '../devices/devices'
import { buildingsOf, spotOf } from './places'
import type { Call } from '../server'
import { records, type World } from '../world'

/** 0: today's statistics are still being counted. */
export const countedToday = records('countedToday', () => ({ flag: 0 }))

/** Numbers below 1 that follow from a text. */
function* chances(text: string) {
  let state = [...text].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) >>> 0, 7)
  while (true) {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    yield state / 2 ** 32
  }
}
const hour = 3_600_000

/** 0 paper given out, 1 that failed, 2 the roll was changed. */
export interface PaperUse {
  createTime: number
  state: 0 | 1 | 2
  /** Centimetres. */
  paperlength: number
}

/** The day of a log that is asked for from its first to its last second. */
export const dayAsked = ({ body }: Call) => String(body.startCreateTime).slice(0, 10)

/** The moments at which a machine was used on a day, latest first. Nobody is there at night. */
function uses(snCode: string, day: string, least: number) {
  const luck = chances(snCode + day)
  const next = () => luck.next().value as number
  const opens = toDate(day).getTime() + 6 * hour
  const moments = Array.from({ length: least + Math.floor(next() * 50) }, () => opens + Math.floor(next() * 16 * hour))
  return moments.sort((one, other) => other - one).map(createTime => ({ createTime, chance: next() }))
}
export const paperUses = (snCode: string, day: string): PaperUse[] =>
  uses(snCode, day, 15).map(({ createTime, chance }) => {
    const state = chance > 0.98 ? 2 : chance > 0.94 ? 1 : 0
    return { createTime, state, paperlength: state ? 0 : 40 + Math.floor(chance * 35) }
  })
export const foamUses = (snCode: string, day: string) => uses(snCode, day, 30).map(({ createTime }) => createTime)

const words = ['出纸成功', '出纸失败', '换纸']
export const paperLine = ({ createTime, state, paperlength }: PaperUse) =>
  `${getDate(createTime)} ${words[state]}${paperlength ? ` ${(paperlength / 100).toFixed(2)}米` : ''}`
export const foamLine = (createTime: number) => `${getDate(createTime)} 出液成功`

/** The use of a site's machines on a day, by building and restroom. */
export function statisticsOf(world: World, site: number, day: string, logType: number) {
  const paper = (one: Device) => ({
    snCode: one.snCode,
    positionsName: spotOf(world, one)?.position ? `${spotOf(world, one)!.position!.order}号厕位` : '',
    paperLength: paperUses(one.snCode, day).reduce((sum, { paperlength }) => sum + paperlength, 0),
    foamCount: 0,
  })
  const foam = (one: FoamMachine) => ({
    snCode: one.snCode,
    positionsName: one.name,
    paperLength: 0,
    foamCount: foamUses(one.snCode, day).length,
  })
  const inService = <Machine extends Device | FoamMachine>(all: Machine[], toiletId: number) =>
    all.filter(one => one.districtId === site && one.toiletId === toiletId && one.online === 1)
  const add = (list: { paperLength: number; foamCount: number }[]) => ({
    sumPaperUse: list.reduce((sum, { paperLength }) => sum + paperLength, 0),
    sumFoamCount: list.reduce((sum, { foamCount }) => sum + foamCount, 0),
  })
  const buildings = buildingsOf(world, site).map(({ id, name, floors }) => {
    const toilets = floors
      .flatMap(floor => floor.toilets)
      .map(toilet => {
        const logList = logType
          ? inService(foamMachines(world), toilet.id).map(foam)
          : inService(devices(world), toilet.id).map(paper)
        const team = caretakersOf(world, toilet.id)
        const userName = accounts(world)
          .filter(({ userId }) => team.includes(userId))
          .map(({ name }) => name)
          .join()
        return [
          toilet.id,
          { toiletType: toilet.gender, toiletNo: toilet.no, userName, ...add(logList), logList },
        ] as const
      })
    return [id, { buildName: name, toiletMap: Object.fromEntries(toilets) }] as const
  })
  const all = buildings.flatMap(([, { toiletMap }]) => Object.values(toiletMap).flatMap(({ logList }) => logList))
  return { ...add(all), buildMap: Object.fromEntries(buildings) }
}

/** By code: the field of the answer, the probe that measures it, and what is usual. */
const quantities: Record<number, [field: string, probe: string, usual: number]> = {
  0: ['tempPolylineData', 'temp', 22],
  1: ['humPolylineData', 'hum', 50],
  2: ['pm2d5PolylineData', 'pm2d5', 18],
  3: ['ammoniaPolylineData', 'ammonia', 0.3],
  4: ['hydrogensulfidePolylineData', 'hydrogensulfide', 0.2],
  5: ['pm10PolylineData', 'Pm10', 40],
  6: ['pm1d0PolylineData', 'Pm1d0', 12],
  7: ['co2PolylineData', 'co2', 600],
  8: ['tvocPolylineData', 'Tvoc', 200],
  10: ['somkePolylineData', 'smoke', 0.2],
  11: ['odorPolylineData', 'odour', 12],
}

/** The hour before a moment, minute by minute; nothing of what the detector has no probe for. */
export function airBefore({ snCode, probeOutputList }: AirDetector, moment: string, type: number) {
  const [field, probe, usual] = quantities[type]
  const end = Math.min(toDate(moment).getTime(), Date.now())
  const measured = probeOutputList.some(({ name }) => name === probe)
  const minutes = measured ? Array.from({ length: 60 }, (_, nth) => Math.floor(end / 60_000) - 59 + nth) : []
  return {
    datePolylineData: minutes.map(minute => getDate(minute * 60_000).replace('  ', ' ')),
    [field]: minutes.map(minute => {
      const luck = chances(snCode + type + minute).next().value as number
      return Math.round(usual * (1 + Math.sin(minute / 25) / 5 + luck / 10) * 10) / 10
    }),
  }
}
