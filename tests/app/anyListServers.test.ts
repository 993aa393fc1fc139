// Lists at servers of every kind, while rows come and go and answers are late. The same seed makes the same run.
import { createApp, ref, watch } from 'vue'
import { test } from 'vitest'
import type { Reply } from '@/common/commonRequest'
import { usePagedList } from '@/composables/usePagedList'
import { pageKey } from '@/framework/page'
import type { Page } from '@/framework/pages'

interface Row {
  id?: number
  text: string
}

/** Gives whole numbers below a limit, the same for the same seed. */
function chance(seed: number) {
  return (limit: number) => {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) % limit
  }
}
type Chance = ReturnType<typeof chance>
const oneOf = <T>(below: Chance, ...choices: T[]) => choices[below(choices.length)]

/** What a list doesn't know of its servers. */
function anyKind(below: Chance) {
  const counts = oneOf<'rows' | 'pages' | undefined>(below, 'rows', 'pages', undefined)
  // The list asks for three.
  const length = oneOf(below, 3, 3, 2)
  const allUpToOne = oneOf(below, undefined, 'these', 'the first', 'that one', 'five rows at most')
  // As many rows as there are pages could be all.
  const isUnclear = allUpToOne === 'five rows at most' && counts !== 'rows'
  return {
    counts,
    length,
    // A count of pages would have to tell new lines from old ones that read alike.
    rows: oneOf(below, 'with id', 'without id', ...(counts === 'pages' ? [] : ['lines of a log'])),
    beyond: oneOf(below, 'nothing', 'the last page again'),
    allUpToOne: isUnclear ? undefined : allUpToOne,
    // Where nobody counts rows, only full pages tell the end by a short one.
    end: !below(2) && (counts === 'rows' || length === 3) ? ('short' as const) : ('never' as const),
  }
}

/** Servers of some kind, and a list of what they hold. */
function begin(seed: number) {
  const below = chance(seed)
  const kind = anyKind(below)
  const { length, allUpToOne } = kind
  const question = ref(1)
  const servers = { rows: [] as Row[], refuse: false, asked: 0 }

  let made = 0
  const write = () => `${question.value}:${kind.rows === 'lines of a log' ? made++ >> 1 : made++}`
  function make(count: number) {
    // Two lines of a log read alike.
    made += made % 2
    return Array.from({ length: count }, (): Row => ({ text: write(), id: kind.rows === 'with id' ? made : undefined }))
  }
  servers.rows = make(below(10))

  const upTo = (page: number, most = Infinity) => servers.rows.slice(0, Math.min(page * length, most))
  function single(page: number) {
    const last = Math.ceil(servers.rows.length / length) || 1
    const nth = kind.beyond === 'nothing' ? page : Math.min(page, last)
    return upTo(nth).slice((nth - 1) * length)
  }
  const wholes: Record<string, (page: number) => Row[]> = {
    these: upTo,
    'the first': () => single(1),
    'that one': single,
    'five rows at most': (page: number) => upTo(page, 5),
  }
  const whole = wholes[allUpToOne ?? '']
  let late: (() => void)[] = []
  /** The question or its answer is on its way for long: what comes is from then or from now. */
  function answer(find: () => Row[]) {
    servers.asked++
    const reply = () => {
      const counted = {
        rows: { records: servers.rows.length },
        pages: { total: Math.ceil(servers.rows.length / length) },
      }
      const data = { rows: structuredClone(find()), ...(kind.counts && counted[kind.counts]) }
      return { data: servers.refuse ? { code: 1 } : { code: 0, data } } as Reply<unknown>
    }
    const early = below(2) ? reply() : undefined
    return new Promise<Reply<unknown>>(resolve => late.push(() => resolve(early ?? reply())))
  }

  let list!: ReturnType<typeof usePagedList<Row>>
  const app = createApp({
    setup() {
      list = usePagedList<Row>({
        about: () => question.value,
        load: page => answer(() => single(page)),
        loadUpTo: whole && (page => answer(() => whole(page))),
        size: 3,
        end: kind.end,
        log: kind.rows === 'lines of a log',
        tell: false,
        followPage: false,
      })
      return () => null
    },
  })
  app.provide(pageKey, { scroller: ref() } as unknown as Page)
  app.mount(document.createElement('div'))

  const steps: string[] = []
  const shown = () => list.rows.value.map(({ text }) => text)
  const held = () => servers.rows.map(({ text }) => text)
  function must(hold: unknown, what: string) {
    if (hold) return
    const story = `seed ${seed}, ${JSON.stringify(kind)}\n${steps.join(', ')}`
    throw new Error(`${what}\n${story}\nshown: ${shown().join(' ')}\nthere: ${held().join(' ')}`)
  }

  async function settle() {
    for (let turn = 0; turn < 40; turn++) await Promise.resolve()
  }
  const arriveOne = () => late.splice(below(late.length || 1), 1).forEach(tell => tell())
  /** All late answers, and those to whatever is asked for then. */
  async function arriveAll() {
    const before = servers.asked
    for (await settle(); late.length; await settle()) {
      const now = late
      late = []
      now.forEach(tell => tell())
      must(servers.asked < before + 50, 'asks without end')
    }
  }
  async function scroll() {
    void list.next()
    await arriveAll()
  }
  async function scrollToEnd() {
    await scroll()
    for (let times = 0; !list.ended.value; times++) {
      must(times < 20, 'never comes to its end')
      await scroll()
    }
  }
  async function look() {
    void list.refresh()
    await arriveAll()
  }

  const change = (row: Row) => void (row.text = write())
  /** What others do meanwhile. */
  const others: Record<string, () => void> = {
    'one comes on top': () => void servers.rows.unshift(...make(1)),
    'some come at the end': () => void servers.rows.push(...make(1 + below(4))),
    'some come on top': () => void servers.rows.unshift(...make(1 + below(4))),
    'some go': () => void servers.rows.splice(below(servers.rows.length || 1), 1 + below(3)),
    'one changes': () =>
      servers.rows
        .slice(below(servers.rows.length || 1))
        .splice(0, 1)
        .forEach(change),
    'one comes on top, all others change': () => {
      servers.rows.forEach(change)
      servers.rows.unshift(...make(1))
    },
  }
  const close = () => app.unmount()
  return {
    below,
    kind,
    question,
    servers,
    make,
    write,
    list,
    steps,
    shown,
    held,
    must,
    settle,
    arriveOne,
    arriveAll,
    scroll,
    scrollToEnd,
    look,
    others,
    close,
  }
}
type Run = ReturnType<typeof begin>

async function inManyRuns(count: number, run: (run: Run) => Promise<void>) {
  for (let seed = 1; seed <= count; seed++) {
    const one = begin(seed)
    await run(one)
    one.close()
  }
}

test('whatever has happened, a look and a scroll to the end show just what is there', () =>
  inManyRuns(6000, async run => {
    const { below, kind, question, servers, make, list, steps, shown, held, must, others } = run
    const removed = new Set<string>()
    const acts: Record<string, () => unknown> = {
      ...others,
      'an answer arrives': run.arriveOne,
      'all answers arrive': run.arriveAll,
      scroll: list.next,
      'pull down': list.reload,
      look: list.refresh,
      'the same choice again': list.restart,
      'try again': () => list.failed.value && list.retry(),
      remove() {
        const text = shown()[below(shown().length || 1)]
        if (!text || kind.rows === 'lines of a log') return
        servers.rows = servers.rows.filter(row => row.text !== text)
        removed.add(text)
        list.remove(row => row.text === text)
      },
      'ask something else'() {
        question.value++
        servers.rows = make(below(10))
      },
      'refuse, or no longer': () => void (servers.refuse = !servers.refuse),
    }
    for (let count = 3 + below(12); count; count--) {
      const act = oneOf(below, ...Object.keys(acts), 'all answers arrive', 'all answers arrive', 'scroll', 'scroll')
      steps.push(act)
      // Of the others only what they have asked for counts.
      const done = acts[act]()
      await (act === 'all answers arrive' ? done : run.settle())
      must(!shown().some(text => removed.has(text)), 'a removed row is back')
      must(
        shown().every(text => text.startsWith(`${question.value}:`)),
        'a row of a former question is back',
      )
    }
    servers.refuse = false
    await run.arriveAll()
    steps.push('quiet')
    await run.look()
    await run.scrollToEnd()
    must(String(shown()) === String(held()), 'other rows than there are')

    // Now the last row changes, as in a list that is looked at every few seconds.
    await run.look()
    must(list.ended.value, 'a look forgets the end')
    const last = servers.rows.at(-1)
    if (!last) return
    last.text = run.write()
    let flickers = false
    watch(list.ended, () => (flickers = true), { flush: 'sync' })
    const before = servers.asked
    await run.look()
    must(String(shown()) === String(held()), 'the last row is an old one')
    must(!flickers, 'the end flickers')
    const pages = servers.rows.length / kind.length
    const needed = Math.ceil(pages) + Number(kind.counts !== 'rows' && Number.isInteger(pages))
    must(servers.asked - before <= needed, `asks ${servers.asked - before} times, not ${needed}`)
    const looked = servers.asked
    await run.scroll()
    must(kind.beyond !== 'nothing' || servers.asked - looked <= 1, 'asks for more than the next page')
  }))

test('rows that come or go between one page and another leave none out, and none twice', () =>
  inManyRuns(3000, async run => {
    const { below, kind, list, servers, make, steps, shown, held, must, others } = run
    const isPartOf = (all: string[]) =>
      all.some((_, from) => String(all.slice(from, from + shown().length)) === String(shown()))
    servers.rows.push(...make(3))
    await run.look()
    for (let times = 0; times < 5; times++) {
      // Without a count nobody can know that some have gone or a whole page has come, nor what happens during a look.
      const counts = kind.counts === 'rows'
      const looks = counts && !below(2)
      const change = oneOf(
        below,
        'one comes on top',
        'some come at the end',
        ...(counts ? ['some come on top', 'some go'] : []),
        ...(!looks && (counts || kind.rows === 'with id') ? ['one comes on top, all others change'] : []),
      )
      if (!looks && list.ended.value && kind.end === 'short') break
      steps.push(`${change} ${looks ? 'during a look' : 'before a scroll'}`)
      const before = held()
      const looked = looks && run.look()
      others[change]()
      // No count beside no rows may mean that nobody has counted.
      if (!servers.rows.length) break
      await (looked || run.scroll())
      must(isPartOf(held()) || isPartOf(before), 'rows are missing, or there twice')
      // One change at a time: a row for another leaves the count as it was.
      await run.look()
    }
  }))
