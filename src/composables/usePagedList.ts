// A list that arrives page by page: pulling down starts it again, its bottom asks for more. ListEnd says below the rows
// how things stand.
import { ref, toRaw, type Ref } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import { rowsIn } from './useRows'
import { onPullDown, onReachBottom, usePage } from '@/framework/page'
import { keepUnchanged } from '@/utils/keepUnchanged'

/** What a list of known rows asks for; `load` takes others, too. */
export type PageOf<Row> = Promise<Reply<Envelope<{ rows: Row[] }>>>

interface Options {
  /** Asks for a page, from 1. The rows are found wherever the servers put them. */
  load(page: number): Promise<Reply<unknown>>
  /**
   * Asks for all pages up to one in a single answer, of servers that can do so. `refresh` is faster with it, and no row
   * is left out at the bottom when others have gone meanwhile.
   */
  loadUpTo?(page: number): Promise<Reply<unknown>>
  /** How many rows a full page has. Without it only an empty page is the last. */
  size?: number
  /** What the bottom does after a page that was not full: "short" asks for nothing more, "never" asks all the same. */
  end?: 'short' | 'never'
  /** False for a list that does not scroll with its page; call reload and next yourself. */
  followPage?: boolean
}

interface Body<Row> extends Partial<Envelope> {
  rows?: Row[]
  records?: number
  total?: number
}

/** The rows and their number on all pages: in `data`, beside `code`, or without either. */
function read<Row>(body: Body<Row> | Row[] | null) {
  const outer = (Array.isArray(body) ? { rows: body } : body) ?? {}
  const inner = (Array.isArray(outer.data) ? { rows: outer.data } : outer.data) as Body<Row> | null | undefined
  const found = [inner?.rows, outer.rows].find(Array.isArray) as Row[] | undefined
  return {
    found: rowsIn(found),
    count: inner?.records ?? inner?.total ?? outer.records ?? outer.total ?? undefined,
    // Some logs come without a code.
    accepted: succeeded({ data: outer }) || (outer.code === undefined && !!found),
    reason: outer.err,
  }
}

export function usePagedList<Row>({ load, loadUpTo, size, end = 'short', followPage = true }: Options) {
  const page = usePage()
  const rows = ref([]) as Ref<Row[]>
  /** How many rows there are on all pages, if the servers tell. */
  const records = ref<number>()
  const loading = ref(false)
  /** An answer is there, so that an empty list is really empty. */
  const loaded = ref(false)
  /** The latest question was refused, or got no answer. */
  const failed = ref(false)
  /** The last page was not full: there are no more rows for now. */
  const ended = ref(false)
  /** How many pages are there. */
  let pages = 0
  /** Rows may have gone since the pages came, and others have moved up. */
  let moved = false
  let question = 0
  let retry: () => Promise<void>

  /** Puts one question; an answer that comes after the next question is dropped. */
  async function ask(send: () => Promise<Reply<unknown>[]>, upTo: number, adds = false) {
    const mine = ++question
    retry = () => ask(send, upTo, adds)
    loading.value = true
    failed.value = false
    let answered = false
    try {
      const answers = (await send()).map(({ data }) => read<Row>(data as Body<Row>))
      if (mine !== question) return
      const refusal = answers.find(({ accepted }) => !accepted)
      if (refusal) return showToast(refusal.reason || '加载失败', { duration: 3000 })
      const found = answers.flatMap(answer => answer.found)
      const last = answers.at(-1)!
      // Rows that are still the same are not drawn again.
      rows.value = adds ? [...rows.value, ...found] : [...keepUnchanged(toRaw(rows.value), found)]
      records.value = last.count
      // A page without rows is asked for again: there may be some by then.
      if (last.found.length) pages = upTo
      ended.value = !last.found.length || (!!size && rows.value.length % size !== 0)
      answered = loaded.value = true
    } finally {
      if (mine === question) {
        loading.value = false
        failed.value = !answered
      }
    }
  }
  const one = (page: number) => async () => [await load(page)]

  /** Starts again with the first page. */
  function reload() {
    // Should it fail, the bottom asks for the first page again, not for the next one of the former list.
    pages = 0
    moved = ended.value = false
    return ask(one(1), 1)
  }
  async function next() {
    // A list that was emptied begins with reload.
    const begun = loaded.value || failed.value
    if (!begun || loading.value || (ended.value && end === 'short')) return
    const upTo = pages + 1
    if (loadUpTo && moved) await ask(async () => [await loadUpTo(upTo)], upTo)
    else await ask(one(upTo), upTo, pages > 0)
  }
  /** Asks anew for all that is there, and leaves the user at their place. */
  async function refresh() {
    moved = true
    if (loadUpTo && pages) {
      await ask(async () => [await loadUpTo(pages)], pages)
      moved = failed.value
      return
    }
    if (pages < 2) return reload()
    const all = Array.from({ length: pages }, (_, index) => index + 1)
    return ask(() => Promise.all(all.map(load)), pages)
  }
  /** Takes rows away that belong here no longer. */
  function remove(isGone: (row: Row) => boolean) {
    moved = true
    rows.value = rows.value.filter(row => !isGone(row))
    // An answer on its way may still have them.
    if (loading.value) void refresh()
  }
  /** Empties the list at once, when what it showed has nothing to do with what is asked for next. */
  function clear() {
    question++
    pages = 0
    rows.value = []
    records.value = undefined
    loading.value = loaded.value = failed.value = ended.value = false
  }
  /** For another tab, filter, site or word: the former rows go at once, and the new list begins at its top. */
  function restart() {
    clear()
    if (followPage) page.toTop()
    return reload()
  }

  if (followPage) {
    onPullDown(reload)
    onReachBottom(next)
  }
  return {
    rows,
    records,
    loading,
    loaded,
    failed,
    ended,
    reload,
    refresh,
    restart,
    next,
    remove,
    clear,
    retry: () => retry(),
  }
}
export type PagedList<Row = unknown> = ReturnType<typeof usePagedList<Row>>
