// A list that arrives page by page: pulling down starts it again, its bottom asks for more. ListEnd says below the rows
// how things stand.
//
//   const list = usePagedList<Order>({
//     about: () => [status.value, word.value],
//     load: page => post(service.order.list, { page, rows: 20, status: status.value, name: word.value }),
//     size: 20,
//   })
//   onPageShow(list.refresh)
import { nextTick, ref, toRaw, watch, type Ref } from 'vue'
import { Refusal, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { rowsIn } from './useRows'
import { onPullDown, onReachBottom, usePage } from '@/framework/page'
import { keepUnchanged } from '@/utils/keepUnchanged'
import { useQuestion, useSubject, type About } from './useQuestion'

/** What a list of known rows asks for; `load` takes others, too. */
export type PageOf<Row> = Promise<Reply<Envelope<{ rows: Row[] }>>>

interface Options extends About {
  /** Asks for a page, from 1. The rows are found wherever the servers put them. */
  load(page: number): Promise<Reply<unknown>>
  /**
   * Asks for all pages up to one in a single answer, of servers that can do so. `refresh` always goes by it: that is
   * faster, and no row is left out at the bottom when others have gone meanwhile.
   */
  loadUpTo?(page: number): Promise<Reply<unknown>>
  /** How many rows a full page has, whether the request names it or not. Without it only an empty page is the last. */
  size?: number
  /** What the bottom does after a page that was not full: "short" asks for nothing more, "never" asks all the same. */
  end?: 'short' | 'never'
  /** Said when the servers refuse without a reason; with false they are refused in silence. */
  tell?: string | false
  /** False for a list that does not scroll with its page; call reload and next yourself. */
  followPage?: boolean
}

interface Body<Row> extends Partial<Envelope> {
  rows?: Row[] | null
  records?: number
  total?: number
}

/** The rows and their number on all pages: in `data`, beside `code`, or without either. */
function readPage<Row>(body: Body<Row> | Row[] | null, refused = '') {
  const outer = (Array.isArray(body) ? { rows: body } : body) ?? {}
  // Some lists come without a code, and without rows when there are none. A web page is no answer.
  const isBare = typeof outer === 'object' && (outer.code ?? undefined) === undefined && !outer.err
  if (!isBare && !succeeded({ data: outer })) throw new Refusal(outer.err, refused)
  const inner = (Array.isArray(outer.data) ? { rows: outer.data } : outer.data) as Body<Row> | null | undefined
  return {
    found: rowsIn([inner?.rows, outer.rows].find(Array.isArray) as Row[] | undefined),
    count: inner?.records ?? inner?.total ?? outer.records ?? outer.total ?? undefined,
  }
}

/** The rows of pages that were asked for one after the other. What has moved on meanwhile stands there once. */
function join<Row>(pages: Row[][]) {
  const known = new Set<string>()
  return pages.flatMap(rows => {
    const texts = rows.map(row => JSON.stringify(row))
    const fresh = rows.filter((_, nth) => !known.has(texts[nth]))
    texts.forEach(text => known.add(text))
    return fresh
  })
}

export function usePagedList<Row>(options: Options) {
  const { load, loadUpTo, size, end = 'short', tell = '加载失败', followPage = true } = options
  const page = usePage()
  const rows = ref([]) as Ref<Row[]>
  /** How many rows there are on all pages, if the servers tell or all are there. */
  const records = ref<number>()
  /** An answer is there, so that an empty list is really empty. */
  const loaded = ref(false)
  /** The last page was not full: there are no more rows for now. */
  const ended = ref(false)
  const { asking: loading, failed, reason, ask, forget } = useQuestion({ tell: tell !== false })
  const subject = useSubject(options, () => show(1))
  /** How many pages are there, and how many there will be when the answer comes. */
  let pages = 0
  let wanted = 1
  /** Rows have gone since the pages came, and others have moved up. */
  let moved = false

  /** Every question is the same: the list up to a page, of which the first ones may be kept as they are. */
  async function show(upTo: number, kept = 0, whole = !!loadUpTo && upTo > 1 && !kept) {
    const { isNew, isNothing } = subject()
    if (isNew) {
      empty()
      upTo = 1
      kept = 0
    }
    if (isNothing) return
    wanted = upTo
    const numbers = Array.from({ length: upTo - kept }, (_, index) => kept + index + 1)
    await ask(
      async () => {
        const replies = whole ? [await loadUpTo!(upTo)] : []
        // After a long scroll there are dozens.
        while (!whole && replies.length < numbers.length)
          replies.push(
            ...(await Promise.all(numbers.slice(replies.length, replies.length + 4).map(page => load(page)))),
          )
        return replies.map(({ data }) => readPage<Row>(data as Body<Row>, tell || undefined))
      },
      answers => {
        const found = answers.flatMap(answer => answer.found)
        const last = answers.at(-1)!
        const former = kept ? toRaw(rows.value) : []
        const all = join([former, ...answers.map(answer => answer.found)])
        const doubled = former.length + found.length - all.length
        // New rows on top have pushed as many known ones down. If anything else has moved, rows were missed.
        if (kept && last.count !== undefined && last.count - (records.value ?? 0) !== doubled) return show(upTo)
        // Rows that are still the same are not drawn again.
        rows.value = keepUnchanged(toRaw(rows.value), all)
        // A page without rows is asked for again: there may be some by then.
        const full = whole
          ? Math.ceil(found.length / (size ?? 1))
          : answers.filter(answer => answer.found.length).length
        pages = Math.min(upTo, kept + full)
        // Some servers have pages of their own size.
        ended.value =
          !last.found.length || (!!size && (found.length < size * numbers.length || found.length % size !== 0))
        records.value = last.count ?? (ended.value ? all.length : undefined)
        if (!kept) moved = false
        loaded.value = true
      },
    )
  }

  /** Starts again with the first page; the rows stay until it is there. */
  const reload = () => show(1)
  /** Who comes to the bottom while the rows are looked at anew wants those below all the same. */
  let wantsMore = false
  watch(loading, () => wantsMore && next())
  /** The next page, for the bottom of the list. */
  async function next() {
    wantsMore = loading.value && wanted === pages
    if (loading.value) return
    // A list that was emptied begins with reload.
    if (!(loaded.value || failed.value) || (ended.value && end === 'short')) return
    await show(pages + 1, moved ? 0 : pages)
  }
  let look: Promise<void> | undefined
  /**
   * Asks anew for all that is there or on its way, and leaves the user at their place. Who asks in the same breath, as
   * several may when their page shows, shares the answer.
   */
  function refresh() {
    if (!look) void nextTick(() => (look = undefined))
    return (look ??= show(loading.value ? wanted : pages || 1, 0, !!loadUpTo))
  }
  /** Asks again for what has failed. */
  const retry = () => show(wanted, moved || wanted <= pages ? 0 : pages)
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
    pages = 0
    rows.value = []
    records.value = undefined
    moved = wantsMore = loaded.value = ended.value = false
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
