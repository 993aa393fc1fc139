import { getDate } from '@/utils'

/** Words with the value that the servers know for them; the first asks for all. */
export type Choices = readonly (readonly [label: string, value: number | null])[]

export type Filter =
  | { title: string; field: string; choices: Choices }
  /** A range of days, under the names of its first and its last. */
  | { title: string; start: string; end: string }

/** The values that leave nothing out. */
export const allOf = (filters: readonly Filter[]): Record<string, unknown> =>
  Object.assign(
    {},
    ...filters.map(filter =>
      'field' in filter ? { [filter.field]: filter.choices[0][1] } : { [filter.start]: '', [filter.end]: '' },
    ),
  )

export const [anyDay, lastMonth, today, ownDays] = [0, 1, 2, 3]
export const dateOptions = [
  ['全部', anyDay],
  ['近30天', lastMonth],
  ['今日', today],
  ['自定义时间', ownDays],
] as const

/** The first and the last day that an option stands for; the user's own days are picked in a calendar. */
export function daysOf(option: number, now = Date.now()) {
  if (option === anyDay) return ['', '']
  const end = getDate(now, 'date')
  return [option === lastMonth ? getDate(now - 2_592_000_000, 'date') : end, end]
}

/** A query for servers that take an empty text for a wish; null still asks for all. */
export const withoutEmpty = (query: object) =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value !== ''))
