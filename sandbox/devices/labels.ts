// The codes printed on the devices.
import { records } from '../world'
import { airDetectors } from './airDetectors'
import { devices } from './devices'

/** What a device's label says: its kind and a number that a serial number is bound to. */
export interface Label {
  type: 'd2' | 'a1'
  checkCode: string
  snCode?: string
}

/** The labels that have been printed; one of them is still to be bound. */
export const deviceLabels = records('deviceLabels', (world): Label[] => [
  ...devices(world)
    .filter(({ checkCode }) => checkCode)
    .map(({ checkCode, snCode }) => ({ type: 'd2' as const, checkCode, snCode })),
  ...airDetectors(world).map(({ checkCode, snCode }) => ({ type: 'a1' as const, checkCode, snCode })),
  { type: 'd2', checkCode: '30010005' },
])
export const labelText = ({ type, checkCode }: Label) => `https://m.velmora.example/${type}/${checkCode}`
