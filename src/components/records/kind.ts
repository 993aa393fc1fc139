// What makes a kind of record: how it is listed, filtered and searched, what its card shows and offers.

export type Tone = 'ok' | 'bad'

/** Words with the value that the servers know for them; the first asks for all. */
export type Choices = readonly (readonly [label: string, value: number | null])[]

export type Filter =
  | { title: string; field: string; choices: Choices }
  /** A range of days, under the names of its first and its last. */
  | { title: string; start: string; end: string }

export type CardRow = readonly [label: string, value: unknown]

export interface RecordKind<Row extends { id: number | string }> {
  title: string
  /** Where pages of records come from. */
  list: string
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
    query(word: string): object
  }
  /** Who applied, from which company, and a mark for the sort of record. */
  head(row: Row): readonly [name: string, company: string, sort: string]
  /** What is false stays out. */
  rows(row: Row): readonly (CardRow | false)[]
  badge(row: Row): { label: string; tone?: Tone; tip?: string } | undefined
  open(row: Row): unknown
  /** One button for each flag that the servers have set, in this order. */
  actions: readonly { flag: keyof Row; label: string; tone?: Tone; open(row: Row): unknown }[]
}
