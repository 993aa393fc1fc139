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
