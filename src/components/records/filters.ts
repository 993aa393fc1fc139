import { getDate } from '@/utils'
import type { Filter } from './kind'

/** The values that leave nothing out. */
export const allOf = (filters: readonly Filter[]): Record<string, unknown> =>
  Object.assign(
    {},
    ...filters.map(filter =>
      'field' in filter ? { [filter.field]: filter.choices[0][1] } : { [filter.start]: '', [filter.end]: '' },
    ),
  )

export const dateOptions = ['全部', '近30天', '今日', '自定义时间'] as const
export type DateOption = (typeof dateOptions)[number]

/** The first and last day that an option stands for; the user's own days are picked in a calendar. */
export function daysOf(option: DateOption, now = Date.now()) {
  if (option === '全部') return ['', '']
  const today = getDate(now, 'date')
  return [option === '近30天' ? getDate(now - 2_592_000_000, 'date') : today, today]
}
