// What makes a kind of record: how it is listed, filtered and searched, what its card shows and offers. RecordList and
// RecordSearch draw it; most pages behind its buttons are a PassOrReject or a CancelWithReason.
import type { Envelope, Reply } from '@/common/commonRequest'

export type Tone = 'ok' | 'bad'

/** Words with the value that the servers know for them; the first asks for all. */
export type Choices = readonly (readonly [label: string, value: number | null])[]

export type Filter =
  | { title: string; field: string; choices: Choices }
  /** A range of days, under the names of its first and its last. */
  | { title: string; start: string; end: string }

export type CardRow = readonly [label: string, value: unknown]

type Page<Row> = Promise<Reply<Envelope<{ rows: Row[] }>>>

export interface RecordKind<Row extends { id: number | string }> {
  title: string
  /** Asks for those that state and filters leave, a page at a time. */
  list(query: object): Page<Row>
  /** The field that names a state, and its tabs. */
  state: string
  tabs: Choices
  filters: readonly Filter[]
  search: {
    page: string
    /** What the servers compare a word with. */
    hint: string
    /** Under this name the phone keeps what was searched for. */
    history: string
    /** Asks for a page of twenty, whatever the list shows. */
    load(word: string, page: number): Page<Row>
  }
  /** Who it is about, with what is to be known of them, and a mark for the sort of record if there are several. */
  head(row: Row): { name: string; about: readonly string[]; sort?: string }
  /** What is false stays out. */
  rows(row: Row): readonly (CardRow | false)[]
  badge(row: Row): { label: string; tone?: Tone; tip?: string } | undefined
  open(row: Row): unknown
  /** One button for each flag that the servers have set, in this order. */
  actions: readonly { flag: keyof Row; label: string; tone?: Tone; open(row: Row): unknown }[]
}
