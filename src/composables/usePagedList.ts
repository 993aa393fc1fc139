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
import { joinPages } from './paging/joinPages'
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
  /** The pages that are there, and how many there will be when the answer comes. */
  let held: Row[][] = []
  let wanted = 1
  /** Rows have gone since the pages came, and others have moved up. */
  let moved = false
  /** All pages can be had in a single answer, as far as is known. */
  let atOnce = !!loadUpTo

  const read = ({ data }: Reply<unknown>) => readPage<Row>(data as Envelope, tell || undefined)

  /** A few at a time: after a long scroll there are dozens. */
  async function askPages(from: number, upTo: number, isAsked: () => boolean) {
    const pages: Page<Row>[] = []
    for (let first = from; first <= upTo && isAsked(); first += 4) {
      const numbers = [0, 1, 2, 3].map(nth => first + nth).filter(page => page <= upTo)
      pages.push(...(await Promise.all(numbers.map(page => load(page)))).map(read))
    }
    return pages
  }
  /** One answer with all pages. Where it is no longer than the first, the servers may know single pages only. */
  async function askAtOnce(upTo: number, isAsked: () => boolean) {
    const length = held[0]?.length
    const whole = read(await loadUpTo!(upTo))
    const { found, count } = whole
    if (upTo === 1) return [whole]
    if (found.length <= length) {
      // And that may be the first or the last.
      const pages = await askPages(1, upTo, isAsked)
      atOnce = pages.flatMap(page => page.found).length <= found.length
      return pages
    }
    const pages = Array.from({ length: Math.ceil(found.length / length) }, (_, nth) => nth * length)
    return pages.map(from => ({ found: found.slice(from, from + length), count }))
  }

  /** Every question is the same: the pages up to one. Those before `from` are kept as they are. */
  async function show(upTo: number, from = 1, isLook = upTo > 1 && from === 1) {
    const { isNew, isNothing } = subject()
    if (isNew) {
      empty()
      upTo = from = 1
      isLook = false
    }
    if (isNothing) return
    wanted = upTo
    await ask(
      // A lone page may not be full yet: how long the others are, nobody knows.
      isAsked =>
        isLook && atOnce && (upTo === 1 || held.length > 1) ? askAtOnce(upTo, isAsked) : askPages(from, upTo, isAsked),
      answers => {
        const pages = [...held.slice(0, from - 1), ...answers.map(({ found }) => found)]
        const added = joinPages(pages, log)
        const { found, count } = answers.at(-1)!
        const repeated = found.length - added.at(-1)!.length
        const grown = count && records.value ? count - records.value : 0
        // New rows on top have pushed as many known ones down. If anything else has moved, or a whole page, rows were missed.
        const isMissing = grown < 0 || grown > repeated || (grown > 0 && repeated === found.length)
        if (from > 1 && !log && isMissing) return show(upTo)
        // What the page has changed in its rows stays until they are looked at anew.
        const all = from > 1 ? [...toRaw(rows.value), ...added.slice(from - 1).flat()] : added.flat()
        const last = toRaw(rows.value).at(-1)
        // Rows that are still the same are not drawn again.
        rows.value = keepUnchanged(toRaw(rows.value), all)
        // A page that is not full may be the last. A look finds the end where it was, unless new rows have pushed it on.
        const isShort = !!size && found.length % size !== 0
        const wasLast = ended.value && toRaw(rows.value).at(-1) === last
        const isLast = count ? count <= pages.flat().length : end === 'short' || wasLast
        ended.value = repeated === found.length || (isShort && isLast)
        // A page that adds nothing is asked for again: there may be more by then.
        held = pages.filter((_, nth) => added.slice(nth).some(rows => rows.length))
        records.value = count ?? (ended.value ? all.length : undefined)
        if (from === 1) moved = false
        loaded.value = true
      },
    )
  }

  /** Starts again with the first page; the rows stay until it is there. */
  const reload = () => show(1)
  /** The next page, for the bottom of the list. */
  async function next() {
    // A list that was emptied begins with reload.
    if (loading.value || !(loaded.value || failed.value) || (ended.value && end === 'short')) return
    await show(held.length + 1, moved ? 1 : held.length + 1)
  }
  let look: Promise<void> | undefined
  /**
   * Asks anew for all that is there or on its way, and leaves the user at their place. Who asks in the same breath, as
   * several may when their page shows, shares the answer.
   */
  function refresh() {
    if (!look) void nextTick(() => (look = undefined))
    return (look ??= show(loading.value ? wanted : held.length || 1, 1, true))
  }
  /** Asks again for what has failed. */
  const retry = () => show(wanted, moved || wanted <= held.length ? 1 : held.length + 1)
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
    held = []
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
