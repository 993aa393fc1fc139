// What the restroom chooser is given and hands back.
import { asking } from '@/composables/asking'

export type Id = number | string

/** The restrooms for which hours without paper are set. */
export const pickToilets = asking<Id[]>('/pages/common/separateBumfMachineSet/chooseToilet', {
  event: 'fetchToiletIds',
})

/** A building, a floor or a restroom. */
export interface Place {
  id: Id
  name: string
  childNode?: Place[] | null
}

/** How many levels lie below these; some sites have no buildings or floors. */
export const levelsBelow = (places: readonly Place[]): number =>
  Math.max(0, ...places.map(({ childNode }) => (childNode?.length ? 1 + levelsBelow(childNode) : 0)))
