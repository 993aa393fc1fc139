// What makes a kind of record: how it is listed, filtered and searched, what its card shows and offers. RecordList and
// RecordSearch draw it; most pages behind its buttons are an AuditPage or a CancelPage.
import type { Component } from 'vue'
import type { ListKind } from '@/components/lists/listKind'
import type { PageOf } from '@/composables/usePagedList'

export type Tone = 'ok' | 'bad' | 'info'
export interface Badge {
  label: string
  tone?: Tone
  tip?: string
}
export type CardRow = readonly [label: string, value: unknown]

/** What a RecordCard shows. */
export interface CardKind<Row extends object> {
  /** Who it is about, with what is to be known of them, and a mark for the sort of record if there are several. */
  head(row: Row): { name: string; about?: readonly string[]; sort?: string }
  /** What is false stays out. */
  rows(row: Row): readonly (CardRow | false)[]
  badge?(row: Row): Badge | undefined
  open?(row: Row): unknown
  /** One button for each flag that the servers have set, in this order. */
  actions?: readonly { flag: keyof Row; label: string; tone?: Tone; open(row: Row): unknown }[]
}
/** A card of the kind's own gets its record as `row`; it may have a RecordCard within. */
interface OwnCard {
  card: Component
}

export type RecordKind<Row extends object> = (CardKind<Row> | OwnCard) &
  ListKind<Row> & {
    /** The field that tells a record from the others. */
    id: keyof Row
    /** The button that begins a new one. */
    add?: { label: string; open(): unknown }
    search?: {
      /** Under this name the phone keeps what was searched for. */
      history: string
      /** Asks for a page of twenty, whatever the list shows. */
      load(word: string, page: number): PageOf<Row>
    }
  }
