// What waits for the user's approval.
import { business } from '../server'
import { records } from '../world'

/** By user id. */
export const marks = records('marks', (): Record<number, { toBeProcessed: number; makeaCopyFor: number }> => ({
  3: { toBeProcessed: 2, makeaCopyFor: 1 },
}))

business.get(
  '/getMyMarks',
  ({ world, account }) => marks(world)[account.userId] ?? { toBeProcessed: 0, makeaCopyFor: 0 },
)
