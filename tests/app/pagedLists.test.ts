// Lists that come page by page, whatever their servers answer.
import { defineComponent, h, KeepAlive, nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Reply } from '@/common/commonRequest'
import LongList from '@/components/lists/LongList.vue'
import ListEnd from '@/components/lists/ListEnd.vue'
import { usePagedList } from '@/composables/usePagedList'
import { emit } from '@/framework/events'
import { onPageShow } from '@/framework/page'
import { goBack, openPage, topPage } from '@/framework/pages'
import { eventually, openApp, page, sentTo, showInPage } from '../support/app'

/**
 * Taken from the parameter of `usePagedList` itself, so the tests stop compiling when its options
 * change in a way they do not fit.
 */
type Options = Parameters<typeof usePagedList>[0]
/**
 * Set in the setup of what `show` mounts, so a test uses it after `show` has returned; the next
 * `show` puts another list in its place.
 */
let list: ReturnType<typeof usePagedList<string>>

/** Shows the list of what `answer` gives for a page. */
async function show(answer: (page: number) => unknown, options: Partial<Options> = {}) {
  const load = vi.fn(async (page: number) => ({ data: await answer(page) }) as Reply<unknown>)
  const content = defineComponent(() => {
    list = usePagedList<string>({ load, size: 3, ...options })
    void list.reload()
    return () => [...list.rows.value.map(row => h('p', { class: 'row' }, row)), h(ListEnd, { list, end: '到底了' })]
  })
  await showInPage(content)
  return load
}
/**
 * Reads what is drawn on the top page, not `list.rows`, so a test also fails when the list holds
 * the right rows but the page does not show them.
 */
const rows = () => [...document.querySelectorAll('.page.top .row')].map(({ textContent }) => textContent)
/**
 * `pageOf(2)` gives 2-0, 2-1 and 2-2: a row's name tells which page it came from and where it
 * stood there.
 */
const pageOf = (page: number, length = 3) => Array.from({ length }, (_, index) => `${page}-${index}`)

// Each body is given for whatever page is asked. Where the fourth entry is left out, the count
// must equal the number of rows found; a given 0 stays 0, since `??` falls back for undefined and
// not for zero.
test.for<[where: string, body: unknown, found: string[], total?: number]>([
  ['in data, with records', { code: 0, data: { rows: ['a'], records: 7 } }, ['a'], 7],
  ['in data, with a total beside', { code: '0', data: { rows: ['a'] }, total: 7 }, ['a'], 7],
  ['beside code', { code: 0, rows: ['a'], total: 7 }, ['a'], 7],
  ['without a code', { rows: ['a'], records: 7 }, ['a'], 7],
  ['as data itself', { code: 0, data: ['a'] }, ['a']],
  ['nowhere, for data is null', { code: 0, data: null }, []],
  ['nowhere, for they are null', { code: 0, data: { rows: null, records: null } }, []],
  ['nowhere, for a log has none', { rows: null }, []],
  ['nowhere, for there is no code and no row', { records: 0 }, [], 0],
  ['in data, without a code', { data: { rows: ['a'] } }, ['a']],
  ['nowhere, for a record stands in their place', { code: 0, data: { rows: { id: 1 } } }, []],
])('rows are found %s', async ([, body, found, total]) => {
  await show(() => body)
  await expect.element(page.top().getByText(found.length ? '到底了' : '暂无数据')).toBeVisible()
  expect(rows()).toEqual(found)
  expect(list.records.value).toBe(total ?? found.length)
})

/**
 * With size 3, page 1 is abc, page 3 is g alone and page 4 is empty; with size 2, page 4 is g and
 * page 5 is empty.
 */
const part = (size: number, page: number) => [...'abcdefg'].slice((page - 1) * size, page * size)
// `asked` is how many pages the first reading takes. Seven rows in threes take three when there is
// a count, or when a short page means the end; with neither, a fourth, empty page has to tell. Six
// rows at once could be two full pages with more behind them, so a second question follows, and
// its repeated rows end the list. In a log equal lines are separate rows: aaabaac must not shrink.
test.for<[kind: string, answer: (page: number) => object, found: string, asked: number, options?: Partial<Options>]>([
  ['count', page => ({ rows: part(3, page), records: 7 }), 'abcdefg', 3],
  ['count only where there are rows', page => ({ rows: part(3, page), records: page > 3 ? 0 : 7 }), 'abcdefg', 3],
  ['count their pages', page => ({ rows: part(3, page), total: 3 }), 'abcdefg', 3],
  ['count nothing', page => ({ rows: part(3, page) }), 'abcdefg', 4],
  ['count nothing, but fill their pages', page => ({ rows: part(3, page) }), 'abcdefg', 3, { end: 'short' }],
  ['have smaller pages, and count', page => ({ rows: part(2, page), total: 7 }), 'abcdefg', 4, { end: 'short' }],
  ['have smaller pages, and count nothing', page => ({ rows: part(2, page) }), 'abcdefg', 5],
  ['have larger pages, and count', page => ({ rows: part(5, page), records: 7 }), 'abcdefg', 2],
  ['answer all there is', () => ({ rows: part(7, 1) }), 'abcdefg', 1, { end: 'short' }],
  ['answer all there is, in what looks like full pages', () => ({ rows: part(6, 1) }), 'abcdef', 2],
  ['give the last page again', page => ({ rows: part(3, Math.min(page, 2)), records: 6 }), 'abcdef', 3],
  ['send a code of their own', page => ({ code: 7, rows: part(3, page), records: 7 }), 'abcdefg', 3],
  [
    'keep a log in which lines read alike',
    page => ({ rows: [...'aaabaac'].slice(page * 3 - 3, page * 3) }),
    'aaabaac',
    4,
    { log: true },
  ],
  ['give the last page of a log again', page => ({ rows: part(3, Math.min(page, 2)) }), 'abcdef', 3, { log: true }],
])(
  'all rows come from servers that %s, and no page is asked for without need',
  async ([, body, found, asked, options]) => {
    const load = await show(body, { end: 'never', ...options })
    await expect.element(page.top().getByText('到底了')).toBeVisible()
    expect(rows().join('')).toBe(found)
    expect(load.mock.calls.flat()).toEqual(Array.from({ length: asked }, (_, nth) => nth + 1))
    // A look finds the end where it was.
    await list.refresh()
    // Gives a question that the look may have set off at the bottom time to be sent; the count
    // below would otherwise be taken too early.
    await new Promise(resolve => setTimeout(resolve, 50))
    expect(rows().join('')).toBe(found)
    expect(load.mock.calls.length).toBeLessThanOrEqual(2 * asked)
  },
)

// Seven rows make three pages. The first look asks once for all up to page 3, gets at most three
// rows, and falls back to single pages; the second look does not try again. So `load` is called
// three times at first and three times in each look, nine in all.
test.for([
  ['the first page', true],
  ['the last page', false],
])('servers that give %s in place of all are asked page by page from then on', async ([, first]) => {
  const looks: number[] = []
  const answer = (page: number) => ({ code: 0, data: { rows: part(3, page) } })
  const load = await show(answer, {
    loadUpTo: async page => {
      looks.push(page)
      return { data: answer(first ? 1 : page) } as Reply<unknown>
    },
  })
  for (let times = 0; times < 2; times++) {
    await expect.element(page.top().getByText('到底了')).toBeVisible()
    await list.refresh()
    expect(rows().join('')).toBe('abcdefg')
  }
  expect(looks).toEqual([3])
  expect(load).toHaveBeenCalledTimes(9)
})

// A look is still out when `restart` begins the list anew, and its answer arrives after that. This
// must not be taken as a sign that the server cannot give all pages at once: both later looks have
// to manage with `loadUpTo` alone, even when seven rows have become six.
test('one answer with all pages stays enough after a look that nobody waited for, and after counted rows have gone', async () => {
  let held = 'abcdefg'
  let counts = false
  let arrive = () => {}
  const late = new Promise<void>(resolve => (arrive = resolve))
  const answer = (from: number, upTo: number) => ({
    rows: [...held.slice(from, upTo)],
    records: counts ? held.length : undefined,
  })
  const load = await show(page => answer(page * 3 - 3, page * 3), {
    loadUpTo: async page => {
      await late
      return { data: answer(0, page * 3) } as Reply<unknown>
    },
  })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  const look = list.refresh()
  void list.restart()
  arrive()
  await look
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  load.mockClear()
  await list.refresh()
  counts = true
  held = 'abdefg'
  list.remove(row => row === 'c')
  await list.refresh()
  expect(rows().join('')).toBe(held)
  expect(load).not.toHaveBeenCalled()
})

// The server's pages hold 2 rows though the list's size is 3. With one row on top, +abcd fills the
// pages +a, bc and d, so the look must go on to a third page where two were enough. In the second
// case five pages end at j and k is on the sixth; the count of 11 shows that a row is missing.
test.for<[what: string, before: string, after: string, atOnce: boolean]>([
  ['has pushed others beyond the last page', 'abcd', '+abcd', false],
  ['stands behind all pages that come in one answer', 'abcdefghij', 'abcdefghijk', true],
])('of servers with pages of their own size a look finds the row that %s', async ([, before, after, atOnce]) => {
  let held = before
  const answer = (from: number, upTo: number) => ({
    rows: [...held.slice(from * 2 - 2, upTo * 2)],
    records: atOnce ? held.length : undefined,
  })
  const loadUpTo = async (page: number) => ({ data: answer(1, page) }) as Reply<unknown>
  await show(page => answer(page, page), { end: 'never', loadUpTo: atOnce ? loadUpTo : undefined })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  held = after
  await list.refresh()
  await eventually(() => expect(rows().join('')).toBe(after))
})

// Pages 1 and 2 come without a touch. Page 3 is refused, which stops this until the user taps; it
// is then asked for again, hence 3 twice, and page 4 with its single row ends the list: 3 + 3 + 3
// + 1 = 10.
test('a window that is not full gets further pages by itself, until one fails or is the last', async () => {
  let refuses = true
  const load = await show(page =>
    page === 3 && refuses
      ? { code: 1, err: '系统繁忙' }
      : { code: 0, data: { rows: pageOf(page, page === 4 ? 1 : 3) } },
  )
  await expect.element(page.top().getByText('加载失败')).toBeVisible()
  expect(rows()).toHaveLength(6)
  refuses = false
  await page.top().getByText('重新加载').click()
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  expect(rows()).toHaveLength(10)
  expect(load.mock.calls.flat()).toEqual([1, 2, 3, 3, 4])
})

test('what has changed is there while the user keeps their place', async () => {
  let state = '待处理'
  await show(page => ({ code: 0, data: { rows: pageOf(page, 40).map(row => `${row} ${state}`) } }), { size: 40 })
  await eventually(() => expect(rows()).toHaveLength(40))
  await list.next()
  const scroller = document.querySelector<HTMLElement>('.page.top .content')!
  scroller.scrollTop = 700
  state = '已处理'
  // The look has to renew both pages: 2-39 is the last row of the second. If the rows were taken
  // away meanwhile, the page would become short and the scroll position would be lost.
  await list.refresh()
  expect(rows()).toHaveLength(80)
  expect(rows().at(-1)).toBe('2-39 已处理')
  expect(scroller.scrollTop).toBe(700)
})

test('a look asks for all pages in one answer, also for the first alone; who looks in the same breath shares it', async () => {
  const looks: number[] = []
  const answer = (upTo: number) => ({ data: { code: 0, data: { rows: pageOf(1, upTo * 3) } } }) as Reply<unknown>
  const load = await show(() => answer(1).data, {
    followPage: false,
    loadUpTo: async page => {
      looks.push(page)
      return answer(page)
    },
  })
  await eventually(() => expect(rows().length).toBeGreaterThan(0))
  list.clear()
  // The list has just been emptied, yet the look must ask for page 1. Both calls start before
  // either has an answer, and the single entry in `looks` shows that they shared one question.
  await Promise.all([list.refresh(), list.refresh()])
  expect(looks).toEqual([1])
  expect(load.mock.calls[0]).toEqual([1])
})

test('another question takes the old rows away at once, and their late answers with them', async () => {
  const answers: ((rows: string[]) => void)[] = []
  const load = await show(
    () => new Promise(resolve => answers.push(rows => resolve({ code: 0, data: { rows, records: rows.length } }))),
  )
  answers[0](['old'])
  await eventually(() => expect(rows()).toEqual(['old']))
  void list.restart()
  await expect.element(page.top().getByText('正在加载')).toBeVisible()
  expect(rows()).toEqual([])
  expect(list.records.value).toBeUndefined()
  // This makes the question of the first restart out of date. Its answer comes last and would
  // overwrite the newest rows if the list took whatever arrives.
  void list.restart()
  answers[2](['newest'])
  answers[1](['late'])
  await eventually(() => expect(rows()).toEqual(['newest']))
  expect(load).toHaveBeenCalledTimes(3)
})

/** Servers that hold these rows, and answer each question when the test says so. */
function slowServers(rows: string[]) {
  const answers: (() => void)[] = []
  const answer = (page: number) => {
    // Cut when the question is asked, not when it is answered, so a change in between is missing
    // from answers already under way.
    const found = rows.slice((page - 1) * 3, page * 3)
    return new Promise(resolve => answers.push(() => resolve({ code: 0, data: { rows: found } })))
  }
  /** Answers what has been asked so far. */
  const tell = async () => {
    await eventually(() => expect(answers).not.toHaveLength(0))
    // `splice(0)` empties the queue before the answers go out; questions that these set off wait
    // for the next `tell`.
    answers.splice(0).forEach(answer => answer())
  }
  return { answer, tell, answers }
}

test.for([
  ['single pages', undefined],
  ['one page in place of all', 1],
])('a look while the next page is on the way brings both, of servers that give %s', async ([, whole]) => {
  const held = pageOf(1, 6)
  const { answer, tell } = slowServers(held)
  await show(answer, { loadUpTo: whole ? async () => ({ data: await answer(1) }) as Reply<unknown> : undefined })
  await tell()
  await eventually(() => expect(rows()).toHaveLength(3))
  await eventually(() => expect(list.loading.value).toBe(true))
  // Page 1 is already shown and page 2 was cut before this, so the changed row can come only from
  // a question sent by the look.
  held[0] = 'changed'
  const look = list.refresh()
  await tell()
  await look
  expect(rows()).toEqual(['changed', ...held.slice(1)])
})

test('after a pull that was refused a look still finds all rows', async () => {
  let refuses = false
  await show(page => (refuses ? { code: 1 } : { rows: part(3, page) }), { tell: false })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  refuses = true
  await list.reload()
  refuses = false
  // The refusal must not make the list forget how far it had read: a look that renewed page 1
  // alone would show abc.
  await list.refresh()
  expect(rows().join('')).toBe('abcdefg')
})

// Asking for the refused page 2 again is not enough once rows have moved. After a has gone the
// server's pages are bcd and efg, so page 2 would put efg behind bc and leave out d. After two
// came on top of ab, page 2 is just b, and + and - would be missed.
test.for<[what: string, before: string, after: string, how: 'retry' | 'next']>([
  ['one has gone, and the user tries again', 'abcdefg', 'bcdefg', 'retry'],
  ['one has gone, and the user scrolls', 'abcdefg', 'bcdefg', 'next'],
  ['two came on top of a page that was not full', 'ab', '+-ab', 'next'],
])('a refused page leaves no row out when it comes at last: %s', async ([, before, after, how]) => {
  let held = before
  let refuses = true
  const answer = (page: number) => ({ rows: [...held.slice(page * 3 - 3, page * 3)] })
  await show(page => (page > 1 && refuses ? { code: 1 } : answer(page)), { tell: false, end: 'never' })
  await expect.element(page.top().getByText('加载失败')).toBeVisible()
  held = after
  if (!after.includes(before[0])) list.remove(row => row === before[0])
  refuses = false
  await list[how]()
  await eventually(() => expect(rows().join('')).toBe(after))
})

test('when a new search was refused, the bottom does not pass the old rows off as its own', async () => {
  let held = 'abcd'
  let refuses = false
  const answer = (page: number) => ({ rows: [...held.slice(page * 3 - 3, page * 3)] })
  await show(page => (refuses ? { code: 1 } : answer(page)), { tell: false, end: 'never' })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  held = 'x'
  refuses = true
  await list.reload()
  refuses = false
  // The refused search has no first page yet, so the bottom must ask for page 1. Page 2 of the new
  // search is empty, and abcd would stay as if it were the result.
  await list.next()
  await eventually(() => expect(rows().join('')).toBe(held))
})

// Page 1 is aab. The two equal rows on it make the list ask for it once more; as it reads the same
// again, both are kept and pages 2 and 3 follow.
test('rows that always read alike are asked for once more, not without end', async () => {
  const load = await show(async page => {
    await new Promise(resolve => setTimeout(resolve))
    return { rows: [...'aabcdef'].slice(page * 3 - 3, page * 3) }
  })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  expect(rows().join('')).toBe('aabcdef')
  expect(load.mock.calls.flat()).toEqual([1, 1, 2, 3])
})

test('a row that comes on top during a look shows none twice', async () => {
  let held = 'abcdefg'
  let comes = false
  await show(page => {
    // Cut before the new row comes, so the first answer of the look is still abc. Page 2 is then
    // cde and page 3 fg: joined as they are, c would stand twice and + would be missing.
    const found = [...held.slice(page * 3 - 3, page * 3)]
    if (comes) held = '+abcdefg'
    return { rows: found }
  })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  comes = true
  await list.refresh()
  await eventually(() => expect(rows().join('')).toBe(held))
})

test('rows that have filled up the only page are found at its bottom', async () => {
  let held = 'ab'
  await show(page => ({ rows: [...held.slice(page * 3 - 3, page * 3)] }), { end: 'never' })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  held = 'abcd'
  // Page 1 was not full, so the bottom must read it again: page 2 of abcd holds d alone, and c
  // would be left out.
  await list.next()
  await eventually(() => expect(rows().join('')).toBe(held))
})

test.for([
  ['reload', 'not full', 'ab'],
  ['refresh', 'not full', 'ab'],
  ['reload', 'full', 'abc'],
  ['refresh', 'full', 'abc'],
] as const)(
  'a %s finds the rows that follow the only page, which was %s, at servers that count pages',
  async ([how, , before]) => {
    let held: string = before
    // `total` counts pages here: 1 for ab and for abc, 2 for abcde. It has to be worked out anew
    // for each answer, because its step from 1 to 2 is what tells of the second page.
    await show(page => ({ rows: [...held.slice(page * 3 - 3, page * 3)], total: Math.ceil(held.length / 3) }))
    await expect.element(page.top().getByText('到底了')).toBeVisible()
    held = 'abcde'
    await list[how]()
    await eventually(() => expect(rows().join('')).toBe(held))
  },
)

// Seven rows are 3 pages and a hundred are 34, so the limits are 5 and 67 questions: two for each
// page, less one.
test.for([
  [7, 2 * 3 - 1],
  [100, 2 * 34 - 1],
])(
  '%i rows that stand in another order on each page come once each, in %i questions at most',
  async ([count, most]) => {
    const held = Array.from({ length: count }, (_, nth) => `${nth}`)
    let asked = 0
    /** Each answer begins with another row. */
    function answer(from: number, upTo: number) {
      // With 7 rows the first answer starts at 0, the second at 5, the third at 3. Page 1 gives 0,
      // 1, 2; if page 2 is asked for next, it is cut from 5, 6, 0, 1, 2, 3, 4 and gives 1, 2, 3,
      // of which only 3 is new.
      const first = (asked++ * 5) % count
      return { data: { rows: [...held.slice(first), ...held.slice(0, first)].slice(from, upTo) } } as Reply<unknown>
    }
    await show(page => answer(page * 3 - 3, page * 3).data, { loadUpTo: async page => answer(0, page * 3) })
    await eventually(async () => {
      await list.next()
      expect(list.ended.value).toBe(true)
    })
    // The order depends on which answers came, so both sides are sorted; a row shown twice or left
    // out still fails.
    expect([...rows()].sort()).toEqual([...held].sort())
    expect(asked).toBeLessThanOrEqual(most)
  },
)

test('what has become of a row stays when the next page comes', async () => {
  await show(page => ({ rows: pageOf(page, 40) }), { size: 40 })
  await eventually(() => expect(rows()).toHaveLength(40))
  // The page writes to the rows itself, while the server goes on saying 1-0. The next page has to
  // go behind the rows as they stand now, not behind a copy kept from the answers.
  list.rows.value = list.rows.value.map(row => (row === '1-0' ? '已派送' : row))
  await list.next()
  expect(rows()).toHaveLength(80)
  expect(rows()[0]).toBe('已派送')
})

test('when rows have gone, the bottom stops at the end, and leaves none out', async () => {
  const held = pageOf(1, 8)
  const load = await show(page => ({ code: 0, data: { rows: held.slice((page - 1) * 3, page * 3) } }))
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  // Six are left: two full pages.
  for (const gone of held.splice(0, 2)) list.remove(row => row === gone)
  // The end was reached before the two left. Six rows could pass for full pages with more behind
  // them, but the bottom must send nothing; the wait gives a needless question time to show.
  const asked = load.mock.calls.length
  await new Promise(resolve => setTimeout(resolve, 200))
  expect(load).toHaveBeenCalledTimes(asked)
  await list.refresh()
  expect(rows()).toEqual(held)
})

// The first answer is abc; from then on the server holds `after`. With one row on top, page 2 is
// cde: c is known, so no row lies between, and + is left for a later look. With three on top page
// 2 is abc again, with two gone it is fg, and with c changed it is Cde. In these three cases the
// list starts again at page 1.
test.for<[what: string, after: string, found: string, asked: number[], counts?: boolean]>([
  ['one came on top', '+abcdefg', 'abcdefg', [1, 2, 3]],
  ['one came on top, and nobody counts', '+abcdefg', 'abcdefg', [1, 2, 3], false],
  ['a whole page came on top', '+-*abcdefg', '+-*abcdefg', [1, 2, 1, 2, 3, 4]],
  ['some have left', 'cdefg', 'cdefg', [1, 2, 1, 2]],
  ['one that was pushed down has changed', '+abCdefg', '+abCdefg', [1, 2, 1, 2, 3]],
])('rows move before the next page is asked for: %s', async ([, after, found, asked, counts = true]) => {
  let held = 'abcdefg'
  const load = await show(page => {
    const rows = [...held.slice((page - 1) * 3, page * 3)]
    const records = counts ? held.length : undefined
    held = after
    return { code: 0, data: { rows, records } }
  })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  expect(rows().join('')).toBe(found)
  expect(load.mock.calls.flat()).toEqual(asked)
})

test('a look at a long list asks for a few pages at a time', async () => {
  let open = 0
  let most = 0
  const answer = async (page: number) => {
    // Counts the questions under way; the timer keeps each open long enough to overlap with others
    // sent beside it. Twenty pages have one row each and the next is empty, and at most five may
    // be open together.
    most = Math.max(most, ++open)
    await new Promise(resolve => setTimeout(resolve))
    open--
    return { code: 0, data: { rows: pageOf(page, page > 20 ? 0 : 1) } }
  }
  await show(answer, { size: 1 })
  await expect.element(page.top().getByText('到底了')).toBeVisible()
  await list.refresh()
  expect(rows()).toHaveLength(20)
  expect(most).toBeLessThan(6)
})

test('an empty list stays empty while it is looked at again', async () => {
  const { answer, tell } = slowServers([])
  await show(answer)
  await tell()
  await expect.element(page.top().getByText('暂无数据')).toBeVisible()
  const look = list.refresh()
  await nextTick()
  // The look is still unanswered here. `query` reads once; an expectation that waits could pass
  // after the answer, when the text is there anyway.
  expect(page.top().getByText('暂无数据').query()).not.toBeNull()
  await tell()
  await look
})

test('a list asks by itself for what it is about, once', async () => {
  const site = ref<number>()
  const state = ref(1)
  const asked: unknown[] = []
  const content = defineComponent(() => {
    list = usePagedList<string>({
      // False means there is nothing to ask about yet. The comparison is with undefined because 0
      // is a site like any other and must bring its rows.
      about: () => site.value !== undefined && [site.value, state.value],
      load: async page => {
        asked.push([site.value, state.value, page])
        return { data: { code: 0, data: { rows: [`${site.value}-${state.value}`] } } } as Reply<unknown>
      },
      size: 3,
    })
    onPageShow(list.refresh)
    return () => [...list.rows.value.map(row => h('p', { class: 'row' }, row)), h(ListEnd, { list })]
  })
  await showInPage(content)
  await list.refresh()
  expect(asked).toEqual([])
  site.value = 0
  await eventually(() => expect(rows()).toEqual(['0-1']))
  // Two changes and a reload in one go must end in the single question 7, 2, 1; none may go out
  // for site 7 with the old state.
  site.value = 7
  state.value = 2
  // The page asks, too, in the same breath.
  void list.reload()
  await eventually(() => expect(rows()).toEqual(['7-2']))
  expect(asked).toEqual([
    [0, 1, 1],
    [7, 2, 1],
  ])
  site.value = undefined
  await eventually(() => expect(rows()).toEqual([]))
  expect(asked).toHaveLength(2)
})

test('what was changed on a page above a list is asked for once, when the user comes back', async () => {
  await openApp('/pages/common/workOrder/deliveryWorkOrder', 'installer')
  await expect.element(page.top().getByRole('article').first()).toBeVisible()
  const asked = () => sentTo('/delivery/deliveryListByPage')
  const before = (await asked()).length
  openPage('/pages/common/aboutUs/aboutUs')
  await expect.element(page.top().getByRole('heading').first()).toBeVisible()
  emit('updateList')
  await new Promise(resolve => setTimeout(resolve, 100))
  goBack()
  // The event came while another page was in front, and coming back may ask as well, yet one
  // question must do. The wait after this is for a late second one.
  await eventually(async () => expect(await asked()).toHaveLength(before + 1))
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(await asked()).toHaveLength(before + 1)
})

/** Shows so many rows, each 100 px high with 12 px between them, in a browser that holds no place by itself, as iPhones do. */
async function showLong(count: number) {
  const all = ref<string[]>([])
  const show = (count: number, name = '') =>
    (all.value = Array.from({ length: count }, (_, nth) => `${name}第${nth}行`))
  show(count)
  const row = ({ row }: { row: string }) => h('p', { class: 'row', style: 'height: 100px; margin: 12px' }, row)
  const List = () => h(LongList<string>, { rows: all.value }, { default: row })
  // `KeepAlive` keeps components, so each tab is one of its own: the list leaves the document when
  // the other tab is in front, but lives on.
  const tabs = [defineComponent(() => List), defineComponent(() => () => '另一页签')]
  const tab = ref(0)
  await showInPage(() => h(KeepAlive, () => h(tabs[tab.value])))
  await eventually(() => expect(rows()[0]).toBe('第0行'))
  const scroller = topPage.value!.scroller.value!
  scroller.style.overflowAnchor = 'none'
  const rowAt = (y: number) => document.elementFromPoint(100, scroller.getBoundingClientRect().top + y)?.textContent
  return { show, scroller, rowAt, tab }
}
/**
 * From the top of one row to the top of the next: 100 px of row and 12 px of gap. A point 20 px
 * below the top edge is therefore past the gap and hits a row.
 */
const step = 112

test('of a thousand rows those near the window are drawn; each is found at its place, also after another page', async () => {
  const { scroller, rowAt } = await showLong(1000)
  for (const nth of [500, 985, 200]) {
    scroller.scrollTo(0, nth * step)
    await eventually(() => expect(rowAt(20)).toBe(`第${nth}行`))
  }
  await eventually(() => expect(rows().length).toBeLessThan(120))
  expect(rowAt(20)).toBe('第200行')
  openPage('/pages/common/aboutUs/aboutUs')
  await expect.element(page.top().getByRole('heading').first()).toBeVisible()
  goBack()
  await eventually(() => expect(rowAt(20)).toBe('第200行'))
})

test.for([
  ['shrinks by one', 41, 40],
  ['gives way to a short one', 200, 3],
  ['gives way to another long one', 200, 60],
])('a long list that %s is there from its first row on, however far it was scrolled', async ([, before, after]) => {
  const { show, scroller, rowAt } = await showLong(before as number)
  scroller.scrollTo(0, scroller.scrollHeight)
  await eventually(() => expect(rows()).not.toContain('第0行'))
  show(after as number, '新')
  // Sent before Vue has drawn the new rows, so the list meets its new length and the jump
  // together.
  scroller.scrollTo(0, 0)
  await eventually(() => expect(rowAt(20)).toBe('新第0行'))
  scroller.scrollTo(0, scroller.scrollHeight)
  await eventually(() => expect(rows().at(-1)).toBe(`新第${(after as number) - 1}行`))
})

test('of two rows with one name both are gone when they have left', async () => {
  const held = ref(['甲', '乙', '丙', '丙'])
  const row = ({ row }: { row: string }) => h('p', { class: 'row' }, row)
  await showInPage(() => h(LongList<string>, { rows: held.value, keyOf: (row: string) => row }, { default: row }))
  // Both 丙 have the same key. First the rows change places, then one is replaced, then both 丙
  // leave; one that stayed in the document would show in the last comparison.
  for (const next of [
    ['丙', '甲', '丙', '乙'],
    ['丁', '丙', '甲', '丙'],
    ['丁', '戊'],
  ]) {
    held.value = next
    await nextTick()
    expect(rows()).toEqual(next)
  }
})

test('a list that grew while another tab was in front has room for all its rows', async () => {
  const { show, scroller, rowAt, tab } = await showLong(20)
  tab.value = 1
  await eventually(() => expect(rows()).toEqual([]))
  show(500)
  await nextTick()
  tab.value = 0
  await eventually(() => expect(rowAt(20)).toBe('第0行'))
  // Row 400 starts near 44,800 px. Twenty rows are about 2,240 px high, and a browser cuts a jump
  // off at the end of the content, so row 400 is reached only if the height has grown with the
  // list.
  scroller.scrollTo(0, 400 * step)
  await eventually(() => expect(rowAt(20)).toBe('第400行'))
})
