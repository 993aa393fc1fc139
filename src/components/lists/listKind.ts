// What makes a list: how it is asked for, narrowed and searched. ListPage draws it.
import { allOf, type Choices, type Filter, type Query } from '@/components/filters/filters'
import type { PageOf } from '@/composables/usePagedList'

export interface ListKind<Row> {
  title: string
  /** Asks for those that the query leaves, a page at a time. */
  list(query: Query): PageOf<Row>
  /** How many rows a page has, if not ten. */
  size?: number
  /** The states, and the field that names them. */
  tabs?: { field: string; choices: Choices }
  filters?: readonly Filter[]
  /** A page that searches, with what the servers compare a word with. The way there may say less. */
  search?: { hint: string; entry?: string; open(query: Query): unknown }
  /** Said in place of the rows when there are none, and below the last one. */
  nothing?: string
  end?: string
}

/** What a list asks for at first, with what the page adds: `queryOf(bills, { period })`. */
export const queryOf = ({ tabs, filters }: Pick<ListKind<never>, 'tabs' | 'filters'>, own?: Query): Query => ({
  ...allOf(filters),
  ...(tabs && { [tabs.field]: tabs.choices[0][1] }),
  ...own,
})
