// A list that arrives page by page: pulling down starts it again, its bottom asks for more. ListEnd says below the rows
// how things stand.
//
//   const list = usePagedList<Order>({
//     about: () => [status.value, word.value],
//     load: page => post(service.order.list, { page, rows: 20, status: status.value, name: word.value }),
//     size: 20,
//   })
//   onPageShow(list.refresh)
import { nextTick, ref, toRaw, type Ref } from 'vue'
import type { Envelope, Reply } from '@/common/commonRequest'
import { onPullDown, onReachBottom, usePage } from '@/framework/page'
import { keepUnchanged } from '@/utils/keepUnchanged'
import { joinPages, nextRows, type Joined } from './paging/joinPages'
import { readPage, type Page } from './paging/readPage'
import { useQuestion, useSubject, type About } from './useQuestion'

/** What a list of known rows asks for; `load` takes others, too. */
export type PageOf<Row> = Promise<Reply<Envelope<{ rows: Row[] }>>>

interface Options extends About {
  /** Asks for a page, from 1. The rows are found wherever the servers put them. */
  load(page: number): Promise<Reply<unknown>>
  /**
   * Asks for all pages up to one in a single answer, of servers that can do so. `refresh` goes by it: that is faster, and
   * no row is left out at the bottom when others have gone meanwhile.
   */
  loadUpTo?(page: number): Promise<Reply<unknown>>
  /** How many rows a full page has, whether the request names it or not. */
  size?: number
  /**
   * Where the servers don't count the rows, "short" takes a page that is not full for the last; with "never" only one that
   * adds nothing is, and who comes to the bottom again asks again.
   */
  end?: 'short' | 'never'
  /** The rows are lines of a log: two that read alike are two. */
  log?: boolean
  /** Said when the servers refuse without a reason; with false they are refused in silence. */
  tell?: string | false
  /** False for a list that does not scroll with its page; call reload and next yourself. */
  followPage?: boolean
}

/** All pages anew; the same of what is there, in as few answers as possible; or the next page alone. */
type Way = 'all' | 'look' | 'next'

export function usePagedList<Row>(options: Options) {
  const { load, loadUpTo, size, end = 'short', log, tell = '加载失败', followPage = true } = options
  const page = usePage()
  const rows = ref([]) as Ref<Row[]>
  /** How many rows there are on all pages, if the servers tell or all are there. */
  const records = ref<number>()
  /** An answer is there, so that an empty list is really empty. */
  const loaded = ref(false)
  /** The last page is there: there are no more rows for now. */
  const ended = ref(false)
  const { asking: loading, failed, reason, ask, forget } = useQuestion({ tell: tell !== false })
  const subject = useSubject(options, () => show(1))
  /** How many rows came with each page that is there. One that was pushed onto the next page counts in both. */
  let lengths: number[] = []
  /**
   * The last page that was asked for. Once the answer is there: the page up to which a look asks, which is the one beyond
   * the last where only that tells the end.
   */
  let wanted = 1
  /** How it was asked for last. */
  let way: Way
  /** What the servers have counted last, be it rows or pages. */
  let counted: number | undefined
  /** Rows have gone since the pages came, and others have moved up. */
  let moved = false
  /** All pages can be had in a single answer, as far as is known. */
  let atOnce = !!loadUpTo

  const read = ({ data }: Reply<unknown>) => readPage<Row>(data as Envelope, tell || undefined)
  const total = () => lengths.reduce((sum, length) => sum + length, 0)
  /**
   * Whether more may follow. The first page tells how long a full one is; a lone one is measured by `size`, of which some
   * servers send several at once, and is full without it.
   */
  const isFull = () => !(lengths.at(-1)! % (lengths[1] ? lengths[0] : size!))

  /** A few at a time: after a long scroll there are dozens. Where rows come or go meanwhile, they are asked for once more. */
  async function askPages(upTo: number, isAsked: () => boolean, isAgain = false): Promise<Joined<Row>> {
    const pages: Page<Row>[] = []
    for (let first = 1; first <= upTo && isAsked(); first += 4) {
      const numbers = [0, 1, 2, 3].map(nth => first + nth).filter(page => page <= upTo)
      pages.push(...(await Promise.all(numbers.map(page => load(page)))).map(read))
    }
    const { isTorn, ...joined } = joinPages(pages, log)
    return isTorn && !isAgain && isAsked() ? askPages(upTo, isAsked, true) : joined
  }
  /** One answer counts for all pages if it holds as many rows as are there: some servers give one page, or not all. */
  async function askAtOnce(upTo: number, isAsked: () => boolean, rest?: number): Promise<Joined<Row>> {
    const whole = read(await loadUpTo!(upTo))
    const { found, count } = whole
    if (upTo === 1) return joinPages([whole])
    const isAsBefore = found.length === total() && (!count || count === counted)
    // So small a count may be one of pages.
    const isCounted = count && count > size! && found.length === Math.min(count, upTo * size!)
    if (rest === undefined ? isAsBefore || isCounted : found.length === (upTo - 1) * size! + rest) {
      const pages = Array.from({ length: upTo }, (_, nth) => found.slice(nth * size!, (nth + 1) * size!))
      return { rows: found, lengths: pages.map(({ length }) => length).filter(Boolean), count }
    }
    const pages = await askPages(upTo, isAsked)
    if (isAsked()) atOnce = pages.rows.length === found.length
    return pages
  }
  /** How many rows the page holds, if it doesn't go on where the list ends. */
  async function askNext(page: number): Promise<Joined<Row> | number> {
    const { found, count } = read(await load(page))
    // What follows a page that was not full has come since, and may have filled that first.
    if (found.length && !isFull() && (ended.value || lengths[1])) return found.length
    const there = toRaw(rows.value)
    const grown = count && counted ? count - counted : undefined
    const added = nextRows(there, found, { last: lengths.at(-1), grown, areLines: log })
    if (!added) return found.length
    if (!added.length) return { rows: there, lengths, count: count ?? counted }
    return { rows: [...there, ...added], lengths: [...lengths, found.length], count }
  }

  /**
   * Every question goes through here: for all pages up to one, or for that one alone. `rest`: how many rows that one has
   * brought, if it did not go on where the list ends.
   */
  async function show(upTo: number, how: Way = 'all', rest?: number): Promise<void> {
    const { isNew, isNothing } = subject()
    if (isNew) {
      empty()
      upTo = 1
      how = 'all'
    }
    if (isNothing) return
    wanted = upTo
    way = how
    // Of a lone page, or of others than were asked for, nobody knows how many rows all would be.
    const isLook = how === 'look' && (upTo === 1 || (lengths[1] && lengths[0] === size))
    const isWhole = atOnce && (isLook || (rest !== undefined && lengths[0] === size))
    await ask(
      isAsked => (how === 'next' ? askNext(upTo) : isWhole ? askAtOnce(upTo, isAsked, rest) : askPages(upTo, isAsked)),
      answer => (typeof answer === 'number' ? show(upTo, 'all', answer) : take(answer)),
    )
  }
  function take({ rows: all, lengths: came, count: told }: Joined<Row>) {
    // Fewer than there are must be pages.
    const count = told && told >= all.length ? told : undefined
    const [before, wasEnd] = [total(), ended.value && wanted >= lengths.length]
    lengths = came
    const seemsAll = count ? count <= total() : !isFull()
    // A page beyond has added nothing, or a look finds no more than before. Else a page that is not full tells the end, if
    // the servers count or `end` is short.
    const isEnd = isFull() ? wasEnd && total() <= before : wasEnd || !!told || end === 'short'
    ended.value = wanted > came.length || (seemsAll && isEnd)
    wanted = came.length + Number(ended.value && !seemsAll)
    // Rows that are still the same are not drawn again.
    rows.value = keepUnchanged(toRaw(rows.value), all)
    counted = told
    records.value = count ?? (ended.value ? all.length : undefined)
    moved = false
    loaded.value = true
  }

  /** Starts again with the first page; the rows stay until it is there. */
  const reload = () => show(1)
  /** The next page, for the bottom of the list. */
  async function next() {
    // A list that was emptied begins with reload.
    if (loading.value || !(loaded.value || failed.value) || (ended.value && end === 'short')) return
    // What is there may be of a former question, if the latest for all has failed.
    await show(lengths.length + 1, moved || (failed.value && way !== 'next') ? 'all' : 'next')
  }
  let look: Promise<void> | undefined
  /**
   * Asks anew for all that is there or on its way, and leaves the user at their place. Who asks in the same breath, as
   * several may when their page shows, shares the answer.
   */
  function refresh() {
    if (!look) void nextTick(() => (look = undefined))
    return (look ??= show(loading.value ? wanted : Math.max(wanted, lengths.length), 'look'))
  }
  /** Asks again for what has failed. */
  const retry = () => show(wanted, moved ? 'all' : way)
  /** Takes rows away that belong here no longer. */
  function remove(isGone: (row: Row) => boolean) {
    moved = true
    const left = rows.value.filter(row => !isGone(row))
    if (records.value !== undefined) records.value -= rows.value.length - left.length
    rows.value = left
    // An answer on its way may still have them.
    if (loading.value) void refresh()
  }
  /** Empties the list at once, when what it showed has nothing to do with what is asked for next. */
  function clear() {
    forget()
    lengths = []
    wanted = 1
    rows.value = []
    records.value = undefined
    moved = loaded.value = ended.value = false
  }
  function empty() {
    if (followPage && rows.value.length) page.toTop()
    clear()
  }
  /**
   * For a choice that is made again: the former rows go at once, and the list begins at its top. A new choice, of which
   * `about` has told already, is not asked for twice.
   */
  async function restart() {
    if (options.about && loading.value && !loaded.value && !subject().isNew) return
    empty()
    await reload()
  }

  if (followPage) {
    onPullDown(reload)
    onReachBottom(next)
  }
  return { rows, records, loading, loaded, failed, reason, ended, reload, refresh, restart, next, remove, clear, retry }
}
export type PagedList<Row = unknown> = ReturnType<typeof usePagedList<Row>>
