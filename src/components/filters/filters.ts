import type { Component } from 'vue'
import { getDate } from '@/utils'

/** What the servers are asked for: the state in front, what the filters leave, and what the page adds. */
export type Query = Record<string, unknown>

/** Words with the value that the servers know for them; the first asks for all. */
export type Choices = readonly (readonly [label: string, value: number | string | null])[]

export type Filter =
  /** One of some words; with `several` any number of them, and these at first. */
  | { title: string; field: string; choices: Choices; several?: readonly (number | string)[] }
  /** A range of days. */
  | DayFilter
  | OwnFilter

export interface DayFilter {
  title: string
  /** The names of the first day and of the last. */
  start: string
  end: string
  /** The usual ranges in an order of its own. */
  options?: typeof dateOptions
  /** Days to come can be chosen, too. */
  later?: boolean
}
/** Something else, such as a NumberRange. The widget gets this, and the values of the whole sheet as its model. */
export interface OwnFilter {
  title: string
  widget: Component
  /** Its fields, with the values that leave nothing out. */
  all: Query
  /** In its empty fields, and between them. */
  hints?: readonly string[]
  between?: string
}

/** The values that leave nothing out. */
export const allOf = (filters: readonly Filter[] = []): Query =>
  Object.assign(
    {},
    ...filters.map(filter => {
      if ('widget' in filter) return filter.all
      if ('start' in filter) return { [filter.start]: '', [filter.end]: '' }
      return { [filter.field]: filter.several ?? filter.choices[0][1] }
    }),
  )

/** Amounts that were given the wrong way round mean the same. */
export function inOrder(filters: readonly Filter[], values: Query): Query {
  const swapped = filters.map(filter => {
    const [from, to] = 'widget' in filter ? Object.keys(filter.all) : []
    const isOpen = !values[from] || !values[to]
    return isOpen || Number(values[from]) <= Number(values[to]) ? {} : { [from]: values[to], [to]: values[from] }
  })
  return Object.assign({}, values, ...swapped)
}

export const [anyDay, lastMonth, today, ownDays] = [0, 1, 2, 3]
export const dateOptions: readonly (readonly [label: string, option: number])[] = [
  ['全部', anyDay],
  ['近30天', lastMonth],
  ['今日', today],
  ['自定义时间', ownDays],
]

/** The first and the last day that an option stands for; the user's own days are picked in a calendar. */
export function daysOf(option: number, now = Date.now()) {
  if (option === anyDay) return ['', '']
  const end = getDate(now, 'date')
  return [option === lastMonth ? getDate(now - 2_592_000_000, 'date') : end, end]
}

/** A query for servers that take an empty text for a wish; null still asks for all. */
export const withoutEmpty = (query: object) =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value !== ''))
