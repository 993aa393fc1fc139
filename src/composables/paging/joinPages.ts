// How the pages of a list go together, while rows come and go at the servers.
import type { Page } from './readPage'

export interface Joined<Row> {
  rows: Row[]
  /** How many came with each page. */
  lengths: number[]
  count?: number
  /** Rows have come or gone between one page and another. */
  isTorn?: boolean
}

const textOf = (row: unknown) => JSON.stringify(row)
const isSame = (some: unknown[], others: unknown[]) => textOf(some) === textOf(others)
/** What tells a row from others, also when something has changed in it. */
const nameOf = (row: unknown) => (row as { id?: unknown }).id ?? textOf(row)

/** Pages that came together. Some servers give the last one again for the one beyond it. */
export function joinPages<Row>(pages: Page<Row>[], areLines = false): Joined<Row> {
  const beyond = pages.findIndex(({ found }, nth) => !found.length || (nth && isSame(found, pages[nth - 1].found)))
  const all = pages.slice(0, beyond < 0 ? undefined : beyond).map(({ found }) => found)
  const rows = all.flat()
  const counts = new Set(pages.map(({ count }) => count).filter(Boolean))
  return {
    rows,
    lengths: all.map(({ length }) => length),
    count: pages[0]?.count,
    isTorn: counts.size > 1 || (!areLines && new Set(rows.map(textOf)).size < rows.length),
  }
}

/**
 * The rows that the next page adds to those that are there, maybe none; undefined if others were missed, and all pages must
 * be asked for anew. New rows on top have pushed as many known ones onto it, and these must be the last ones. `last`: how
 * many came with the last page; `grown`: how many more the servers count than before, if they do.
 */
export function nextRows<Row>(
  rows: Row[],
  page: Row[],
  { last, grown, areLines }: { last?: number; grown?: number; areLines?: boolean },
): Row[] | undefined {
  const [end, start] = [rows.slice(-page.length).map(textOf), page.map(textOf)]
  const isPushed = (count: number) => start.slice(0, count).every((text, nth) => text === end[end.length - count + nth])
  // The last page again is the end; where nobody counts, just as many new rows on top look the same until the next look.
  if (!page.length || (page.length === last && isPushed(last))) return grown ? undefined : []
  const pushed = grown ?? page.findIndex((_, nth) => isPushed(nth + 1)) + 1
  const known = new Set(areLines ? [] : rows.map(nameOf))
  const added = page.slice(pushed)
  // Lines that read alike may be the same, or two.
  const isSure = !pushed || (pushed > 0 && !areLines && isPushed(pushed))
  return isSure && added.length && !added.some(row => known.has(nameOf(row))) ? added : undefined
}
