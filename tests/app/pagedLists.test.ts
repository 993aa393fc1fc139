// Lists that come page by page, whatever their servers answer.
import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import type { Reply } from '@/common/commonRequest'
import ListEnd from '@/components/lists/ListEnd.vue'
import { usePagedList } from '@/composables/usePagedList'
import { eventually, page, showInPage } from '../support/app'

type Options = Parameters<typeof usePagedList>[0]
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
const rows = () => [...document.querySelectorAll('.page.top .row')].map(({ textContent }) => textContent)
const pageOf = (page: number, length = 3) => Array.from({ length }, (_, index) => `${page}-${index}`)

test.for<[where: string, body: unknown, found: string[], total?: number]>([
  ['in data, with records', { code: 0, data: { rows: ['a'], records: 7 } }, ['a'], 7],
  ['in data, with a total beside', { code: '0', data: { rows: ['a'] }, total: 7 }, ['a'], 7],
  ['beside code', { code: 0, rows: ['a'], total: 7 }, ['a'], 7],
  ['without a code', { rows: ['a'], records: 7 }, ['a'], 7],
  ['as data itself', { code: 0, data: ['a'] }, ['a']],
  ['nowhere, for data is null', { code: 0, data: null }, []],
  ['nowhere, for they are null', { code: 0, data: { rows: null, records: null } }, []],
  ['nowhere, for a record stands in their place', { code: 0, data: { rows: { id: 1 } } }, []],
])('rows are found %s', async ([, body, found, total]) => {
  await show(() => body)
  await expect.element(page.top().getByText(found.length ? '到底了' : '暂无数据')).toBeVisible()
  expect(rows()).toEqual(found)
  expect(list.records.value).toBe(total)
})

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
  await list.refresh()
  expect(rows()).toHaveLength(80)
  expect(rows().at(-1)).toBe('2-39 已处理')
  expect(scroller.scrollTop).toBe(700)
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
  void list.restart()
  answers[2](['newest'])
  answers[1](['late'])
  await eventually(() => expect(rows()).toEqual(['newest']))
  expect(load).toHaveBeenCalledTimes(3)
})
