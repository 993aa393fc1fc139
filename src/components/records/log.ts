import type { DateValue } from '@/utils'

/** Something that a step says of itself; with a third part, the user may look at what is named. */
export type LogRow = readonly [label: string, value: unknown, look?: () => unknown]

/** One step in the life of a record, as its kind words it. */
export interface LogStep {
  title?: string
  time?: DateValue
  rows: LogRow[]
  /** Said at its end, below whatever else it shows. */
  notes?: LogRow[]
  pictures?: { url: string }[] | null
}
