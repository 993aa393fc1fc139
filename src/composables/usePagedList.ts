// A list that arrives page by page: pulling down starts it again, its bottom asks for more.
import { ref, type Ref } from 'vue'
import { onPullDown, onReachBottom } from '@/framework/page'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'

interface Options {
  /** Asks for a page, from 1. */
  load(page: number): Promise<Reply<Envelope>>
  /** How many rows a full page has. */
  size: number
  /**
   * When there is no more to ask for. "short": a page was not full; "never": the servers are asked at each bottom.
   */
  end?: 'short' | 'never'
  /** False for a list that does not scroll with its page; call reload and next yourself. */
  followPage?: boolean
}

type WithRows<Row> = { rows?: Row[]; data?: { rows?: Row[]; records?: number } | null }
/** They stand in `data.rows`, with some servers beside `code`. */
const rowsOf = <Row>(body: Envelope) => {
  const { data, rows } = body as WithRows<Row>
  return data?.rows ?? rows
}

export function usePagedList<Row>({ load, size, end = 'short', followPage = true }: Options) {
  const rows: Ref<Row[]> = ref([]) as Ref<Row[]>
  /** How many rows there are on all pages. */
  const records = ref(0)
  const loading = ref(false)
  /** The first answer is there, so that an empty list is really empty. */
  const loaded = ref(false)
  /** The latest question was refused, or got no answer. */
  const failed = ref(false)
  const ended = ref(false)
  /** The page asked for last; it may have failed. */
  const asked = ref(0)
  let page = 0
  let question = 0

  const forget = () => {
    page = 0
    ended.value = false
  }

  async function ask(wanted: number) {
    const mine = ++question
    asked.value = wanted
    loading.value = true
    let answered = false
    // Should a new start fail, the bottom asks for its first page again, not for the next one of the former list.
    if (wanted === 1) forget()
    try {
      const { data: body, ...rest } = await load(wanted)
      // The filter, the site or the day has changed since: this reply belongs to no question any more.
      if (mine !== question) return
      if (!succeeded({ data: body, ...rest })) return showToast(body.err || '加载失败', { duration: 3000 })
      const found = rowsOf<Row>(body) ?? []
      records.value = (body as WithRows<Row>).data?.records ?? 0
      rows.value = wanted === 1 ? found : [...rows.value, ...found]
      page = wanted
      const isLast = rows.value.length % size !== 0 || (wanted > 1 && !found.length)
      ended.value = end === 'short' && isLast
      answered = true
    } finally {
      if (mine === question) {
        loading.value = false
        failed.value = !answered
        loaded.value = true
      }
    }
  }

  const reload = () => ask(1)
  const next = async () => {
    if (!loading.value && !ended.value) await ask(page + 1)
  }
  /** Empties the list at once, when what it showed has nothing to do with what is asked for next. */
  function clear() {
    question++
    forget()
    rows.value = []
    loading.value = loaded.value = false
  }
  if (followPage) {
    onPullDown(reload)
    onReachBottom(next)
  }
  return { rows, records, loading, loaded, failed, ended, asked, reload, next, clear }
}
