// What an answer holds that brings a page of a list.
import { Refusal, succeeded, type Envelope } from '@/common/commonRequest'
import { rowsIn } from '../useRows'

interface Body<Row> extends Partial<Envelope> {
  rows?: Row[] | null
  records?: number
  total?: number
}

/** The rows and their number on all pages: in `data`, beside `code`, or without either. */
export function readPage<Row>(body: Body<Row> | Row[] | null, refused = '') {
  const outer = (Array.isArray(body) ? { rows: body } : body) ?? {}
  const inner = (Array.isArray(outer.data) ? { rows: outer.data } : outer.data) as Body<Row> | null | undefined
  const found = rowsIn([inner?.rows, outer.rows].find(Array.isArray) as Row[] | undefined)
  // A list that came with rows is no refusal, whatever code stands beside them.
  if (!found.length && !succeeded({ data: outer })) throw new Refusal(outer.err, refused)
  // Beside a page beyond the last, none may mean that nobody has counted.
  return { found, count: inner?.records || inner?.total || outer.records || outer.total || undefined }
}
export type Page<Row> = ReturnType<typeof readPage<Row>>
