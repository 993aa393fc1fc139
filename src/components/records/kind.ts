// What makes a kind of record: how it is listed, filtered and searched, what its card shows and offers. RecordList and
// RecordSearch draw it; most pages behind its buttons are a PassOrReject or a CancelWithReason.
import type { Choices, Filter } from '@/components/lists/filters'
import type { PageOf } from '@/composables/usePagedList'

export type Tone = 'ok' | 'bad' | 'info'
export interface Badge {
  label: string
  tone?: Tone
  tip?: string
}
export type CardRow = readonly [label: string, value: unknown]

export interface RecordKind<Row extends object> {
  /** The field that tells a record from the others. */
  id: keyof Row
  title: string
  /** The button that begins a new one. */
  add?: { label: string; page: string }
  /** Asks for those that state and filters leave, a page at a time. */
  list(query: object): PageOf<Row>
  /** The states, and the field that names them. */
  tabs: { field: string; choices: Choices }
  filters: readonly Filter[]
  search: {
    page: string
    /** What the servers compare a word with. */
    hint: string
    /** Under this name the phone keeps what was searched for. */
    history: string
    /** Asks for a page of twenty, whatever the list shows. */
    load(word: string, page: number): PageOf<Row>
  }
  /** Who it is about, with what is to be known of them, and a mark for the sort of record if there are several. */
  head(row: Row): { name: string; about: readonly string[]; sort?: string }
  /** What is false stays out. */
  rows(row: Row): readonly (CardRow | false)[]
  badge(row: Row): Badge | undefined
  open(row: Row): unknown
  /** One button for each flag that the servers have set, in this order. */
  actions: readonly { flag: keyof Row; label: string; tone?: Tone; open(row: Row): unknown }[]
}
