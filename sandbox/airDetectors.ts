// What senses the air of the restrooms: one detector in each restroom of a site that has them.
import { airOut } from './dayAtSites'
import type { Place } from './devices'
import { toiletsOf } from './places'
import { sites } from './sites'
import { records } from './world'

export interface Probe {
  name: string
  icon: string
  value: number
  exceedStandard: boolean
}
export interface AirDetector extends Place {
  /** Its serial number. */
  airmac: string
  checkCode: string
  name: string
  online: 0 | 1 | 2
  /** 1 runs, 2 at fault, 0 no connection. */
  runState: 0 | 1 | 2
  /** 1 normal, while it runs. */
  state: 0 | 1
  probeOutputList: Probe[]
}

/** A reading above its limit exceeds the standard. */
const probes: [name: string, icon: string, usual: number, limit: number][] = [
  ['temp', 'icon-wendu', 22.5, 30],
  ['hum', 'icon-shifdu', 48, 80],
  ['odour', 'icon-a-yiweiwukuang', 12, 20],
  ['smoke', 'icon-a-yanwuwukuang', 0, 1],
  ['ammonia', 'icon-nh', 0.2, 0.5],
  ['pm2d5', 'icon-pm2', 18, 35],
]

export const airDetectors = records('airDetectors', (world): AirDetector[] => {
  airOut(world, () => airDetectors(world))
  return sites(world)
    .filter(({ airdetectorFlag }) => airdetectorFlag)
    .flatMap(({ id }) =>
      toiletsOf(world, id).map(({ toilet }, nth) => {
        const first = id === 101 && !nth
        const serial = first ? 'X4230100001' : `X42401${id * 1000 + nth}`
        return {
          airmac: serial,
          checkCode: first ? '40010001' : `41${id * 1000 + nth}`,
          name: `${toilet.no}空感`,
          districtId: id,
          toiletId: toilet.id,
          online: 1,
          runState: nth % 9 === 8 ? 0 : nth % 7 === 6 ? 2 : 1,
          state: nth % 5 === 4 ? 0 : 1,
          probeOutputList: probes.slice(0, 3 + (nth % 4)).map(([name, icon, usual, limit], order) => {
            const value = Math.round(usual * (0.8 + ((nth * 3 + order) % 8) / 8) * 10) / 10
            return { name, icon, value, exceedStandard: value > limit }
          }),
        }
      }),
    )
})
