/*
 * Checks the list of install orders and its search page by what they ask the servers for. Filters,
 * tabs, scrolling and searches are worked by hand in the browser, and lastAsked then gives the
 * body of the newest request to the one list path that both pages use. As requests go out some
 * time after a click, these checks are repeated until they hold. Tests about dates fix the clock
 * before the app opens.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { eventually, openApp, page, sentTo, trouble } from '../support/app'

const list = '/pages/common/workOrder/installWorkOrder'
const path = '/installOrder/applyPageList'
const text = (label: string) => page.top().getByText(label, { exact: true })
const openFilter = () => page.top().getByRole('button', { name: '筛选' }).click()
const cards = () => page.top().getByRole('article')
/**
 * Labels such as 全部 and 自定义时间 occur in several sections, so an option is looked for inside its own
 * group.
 */
const option = (section: string, label: string) =>
  page.top().getByRole('radiogroup', { name: section }).getByText(label, { exact: true })
const lastAsked = async () => (await sentTo(path)).at(-1)?.body

test('a list shows one state and what the filter leaves; choices wait for 确定', async () => {
  // Just Date is replaced; timers keep running, or the waiting in the tests would stand still.
  // Months count from 0, so this is 31 March.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 31, 9) })
  await openApp(list, 'agent')
  await expect.element(cards().first()).toBeVisible()
  // Another state is shown from its beginning.
  const content = document.querySelector('.top .content')!
  content.scrollTop = 500
  await page.top().getByRole('tab', { name: '已结束' }).click()
  await eventually(async () => expect(await lastAsked()).toMatchObject({ orderState: 7, page: 1, installType: -1 }))
  expect(content.scrollTop).toBe(0)

  await openFilter()
  await option('装机类型', '测试装机').click()
  await option('申请日期', '近30天').click()
  await option('完成日期', '自定义时间').click()
  // A calendar closed without a choice asks for all days again; what was chosen stays while the sheet is closed.
  await expect.element(text('日期选择')).toBeVisible()
  // The first step back closes the calendar and leaves the sheet open; the second one, below,
  // closes the sheet.
  history.back()
  await expect.element(option('完成日期', '全部')).toHaveAttribute('aria-checked', 'true')
  await expect.element(text('筛选条件')).toBeVisible()
  const before = (await sentTo(path)).length
  history.back()
  await expect.element(text('筛选条件')).not.toBeVisible()
  await openFilter()
  // Neither choosing nor closing and opening the sheet has asked the servers for anything.
  expect((await sentTo(path)).length).toBe(before)

  await text('确定').click()
  // Thirty days back from 31 March is 1 March, and today is included. The completion date went
  // back to all, which is sent as an empty string.
  const filtered = { installType: 1, applyDateStart: '2026-03-01', applyDateEnd: '2026-03-31', finishDateStart: '' }
  await eventually(async () => expect(await lastAsked()).toMatchObject({ ...filtered, orderState: 7 }))
  await openFilter()
  await text('重置').click()
  // 重置 clears the filter but keeps the tab, so the state is still 7.
  const all = { installType: -1, applyDateStart: '', applyDateEnd: '', orderState: 7 }
  await eventually(async () => expect(await lastAsked()).toMatchObject(all))
})

test('one calendar serves both ranges, each for its own days', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 1, 18, 9) })
  await openApp(list, 'agent')
  await openFilter()
  for (const [section, first, last] of [
    ['申请日期', '3', '5'],
    ['完成日期', '17', '17'],
  ]) {
    await option(section, '自定义时间').click()
    // The new year's day of the lunar calendar.
    await expect.element(text('正月')).toBeVisible()
    // A cell's name goes on after the number, and the non-digit keeps 3 from matching 30.
    const day = (number: string) => page.top().getByRole('gridcell', { name: new RegExp(`^${number}\\D`) })
    // Today is the 18th, so the 19th lies in the future and cannot be chosen.
    await expect.element(day('19')).toHaveClass('van-calendar__day--disabled')
    await day(first).click()
    // For the second range both taps hit the 17th: a range may be a single day, with the same
    // start and end.
    await day(last).click()
    await text('确认').click()
  }
  // The first range must still be there after the same calendar has served the second.
  await expect.element(text('2026-02-03 至 2026-02-05')).toBeVisible()
  await text('确定').click()
  const days = { applyDateStart: '2026-02-03', applyDateEnd: '2026-02-05', finishDateStart: '2026-02-17' }
  await eventually(async () => expect(await lastAsked()).toMatchObject({ ...days, finishDateEnd: '2026-02-17' }))
})

test('a refused page says why, leaves what is there and is asked for again', async () => {
  const refuse = () => trouble(path, { body: { code: 1, err: '系统繁忙' } })
  const answer = () => trouble(path)
  await refuse()
  await openApp(list, 'agent')
  await expect.element(text('重新加载')).toBeVisible()
  await answer()
  await text('重新加载').click()
  await expect.element(cards().nth(9)).toBeInTheDocument()
  const content = document.querySelector('.top .content')!
  // A position far beyond the end is cut down to the end by the browser. The event is also sent by
  // hand, so the list reacts without waiting for the browser's own.
  const scroll = (top: number) => {
    content.scrollTop = top
    content.dispatchEvent(new Event('scroll'))
  }
  await refuse()
  scroll(99999)
  await expect.element(page.getByText('系统繁忙')).toBeVisible()
  expect(cards().length).toBe(10)
  await answer()
  // The list has to leave its end and reach it again before it asks once more.
  scroll(0)
  scroll(99999)
  await expect.element(cards().nth(19)).toBeInTheDocument()
  // The refused request did not count as a page: the next one asks for page 2, not 3.
  expect(await lastAsked()).toMatchObject({ page: 2 })
})

test('searches are remembered, the latest first and each once, until they are taken out for good', async () => {
  await openApp(`${list}/installOrderSearch`, 'agent')
  const field = page.top().getByRole('searchbox')
  const search = async (word: string) => {
    await field.fill(word)
    await userEvent.keyboard('{Enter}')
    await eventually(async () => expect(await lastAsked()).toMatchObject({ name: word, orderState: -1, rows: 20 }))
  }
  const reset = () => page.top().getByRole('button', { name: '取消' }).first().click()
  // The second 一 moves that word to the front instead of adding it again, and the empty search is
  // not remembered.
  for (const word of ['一', '二', '三', '四', '五', '六', '七', '广场', '', '一']) await search(word)
  await search('没有的站点')
  await expect.element(text('暂无数据')).toBeVisible()
  await search('广场')
  await expect.element(text('共有4条记录')).toBeVisible()

  await reset()
  const words = () => [...document.querySelectorAll('.top .word')].map(word => word.textContent).filter(Boolean)
  // Nine words are kept, but seven are shown until the list is unfolded; 三 and 二 follow then.
  await eventually(() => expect(words()).toEqual(['广场', '没有的站点', '一', '七', '六', '五', '四']))
  await page.top().getByLabelText('展开').click()
  await eventually(() => expect(words().slice(7)).toEqual(['三', '二']))

  // What is taken out comes back unless it is confirmed.
  await page.top().getByLabelText('编辑历史搜索').click()
  await page.top().getByLabelText('删除广场').click()
  // Leaving without 完成 drops the removal.
  await reset()
  await expect.element(text('广场')).toBeVisible()
  await page.top().getByLabelText('编辑历史搜索').click()
  await page.top().getByLabelText('删除广场').click()
  await text('完成').click()
  await reset()
  await expect.element(text('广场')).not.toBeInTheDocument()
})
