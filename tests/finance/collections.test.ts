// What customers were to repay in a month and what they have repaid, from the sum down to the order.
import { expect, test } from 'vitest'
import { topPage } from '@/framework/pages'
import { getDate, sum } from '@/utils'
import { eventually, openApp, page, sentTo, trouble } from '../support/app'

const folder = '/pages/common/paymentManage'
/**
 * The current month as year and month, the first seven characters of a date such as 2026-03-01.
 */
const period = getDate(Date.now(), 'date').slice(0, 7)
const lists = '/salerRepayment/salerRepayment'
const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })

const shown = (selector: string) =>
  [...document.querySelectorAll(`.page.top ${selector}`)].map(({ textContent }) => textContent!.trim())
/** The amounts beside a label, one for each card; the first card is that of all. */
const amounts = (label: string) =>
  [...document.querySelectorAll('.page.top .figures-card .share dl')]
    .filter(figure => figure.querySelector('dt')!.textContent === label)
    .map(figure => figure.querySelector('dd')!.textContent!.replaceAll(',', ''))
/**
 * Scrolls farther than a page is long; the browser stops at the end, which is what asks for the
 * next rows.
 */
const toEnd = () => topPage.value!.scroller.value!.scrollTo(0, 1e6)
/**
 * Calls the refresh hooks of the top page directly instead of making the gesture, and is done when
 * all of them are.
 */
const pull = () => Promise.all([...topPage.value!.hooks.pull].map(refresh => refresh()))

/**
 * The first amount of a label is the total and the rest are its parts: 300, 100 and 200 would fit.
 * It holds only when all rows are loaded, so callers scroll to the end first.
 */
function sumsFit(...labels: string[]) {
  for (const label of labels) {
    const [all, ...each] = amounts(label)
    expect(sum(each)).toBe(Number(all))
  }
}

test('every sum is that of what it leads to: sales staff, their sites, their orders', async () => {
  await openApp(`${folder}/index`, 'agent')
  await text('回款管理').last().click()
  // Scrolls anew at each attempt, because rows that arrive move the end further down. The full
  // number of figures shows that no row is missing from the sums.
  await eventually(() => {
    toEnd()
    expect(amounts('已回款')).toHaveLength(14 * 2)
  })
  sumsFit('本月回款目标合计', '本月已回款合计', '超期超3月回款目标')
  // The headings name the people but not the total, hence the shift by one: the first name belongs
  // to the second amount.
  const own = amounts('本月回款目标合计')[shown('h3').indexOf('韩销售') + 1]

  await text('韩销售').click()
  await eventually(() => expect(amounts('全部应回款合计')).toHaveLength(4))
  expect(amounts('全部应回款合计')[0]).toBe(own)
  sumsFit('全部应回款合计', '已回款合计')

  const [, first] = amounts('全部应回款合计')
  await text('站点名称：武林广场地铁站').click()
  // Takes the total out of the text of a row: 总金额1,200.50 / gives 1200.50. The sum of the orders
  // must match the card of the site that led here.
  const owed = () =>
    shown('.info-row')
      .filter(row => row.startsWith('实际账期应回款'))
      .map(row => row.match(/总金额([\d,.]+) \//)![1].replaceAll(',', ''))
  await eventually(() => {
    toEnd()
    expect(sum(owed())).toBe(Number(first))
  })
})

test('rows and sum turn to another month together, and a late answer for the former is dropped', async () => {
  for (const list of ['Page', 'Statistics']) await trouble(`${lists}${list}`, { delay: 700 })
  await openApp(`${folder}/collectionManage`, 'agent')
  // The slow requests must be out before the delay is lifted. Only then do the answers for the new
  // month overtake those for the former.
  await eventually(async () => expect(await sentTo(`${lists}Statistics`)).toHaveLength(1))
  for (const list of ['Page', 'Statistics']) await trouble(`${lists}${list}`)

  const today = new Date()
  // In January the month becomes -1, which Date turns into December of the year before.
  const then = getDate(new Date(today.getFullYear(), today.getMonth() - 1).getTime(), 'date').slice(0, 7)
  await button('月份').click()
  await expect.element(page.getByRole('button', { name: '确认' })).toBeVisible()
  const wheels = [...document.querySelectorAll('.page.top .van-picker-column')]
  // The parts match the wheels by position: for 2025-12 the first wheel is set to 2025 and the
  // second to 12.
  for (const [nth, wanted] of then.split('-').entries()) {
    const items = [...wheels[nth].querySelectorAll<HTMLElement>('.van-picker-column__item')]
    items.find(({ textContent }) => textContent === wanted)!.click()
  }
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(text(then)).toBeVisible()

  // By then the answers for the former month have come.
  await new Promise(resolve => setTimeout(resolve, 900))
  // A sum of one month above rows of another would not fit. More than two amounts means a total
  // with at least two rows under it.
  await eventually(() => {
    toEnd()
    expect(amounts('本月回款目标合计').length).toBeGreaterThan(2)
    sumsFit('本月回款目标合计', '本月已回款合计')
  })
  await text('韩销售').click()
  expect(topPage.value!.query).toMatchObject({ period: then })
})

test('who sells sees only themselves, without a sum of one', async () => {
  await openApp(`${folder}/collectionManage`, 18)
  await expect.element(text('韩销售')).toBeVisible()
  await expect.element(text('回款目标数据汇总')).not.toBeInTheDocument()
})

test('a choice that was not applied goes out when the list is pulled down, not with its next page', async () => {
  await openApp(`${folder}/collectionManage/collectionTargetTotal?salerUserId=18&period=${period}`, 'agent')
  await eventually(() => expect(amounts('全部应回款合计')).toHaveLength(4))
  await button('筛选').click()
  await page.top().getByRole('radio', { name: '超期超3月', exact: true }).click()
  // Closes the filter beside its buttons, so the choice stays marked but is not applied.
  document.querySelector<HTMLElement>('.van-overlay')!.click()
  const asked = async () => (await sentTo(`${lists}CustomerStatisticsPage`)).map(({ body }) => body.overdueStatus)
  // The next page must still go with the former filter, or the list would mix two choices. The set
  // below holds the empty status alone.
  for (const next of [...topPage.value!.hooks.bottom]) await next()
  expect(new Set(await asked())).toEqual(new Set(['']))
  await pull()
  expect((await asked()).at(-1)).toBe('1')
  await eventually(async () =>
    expect((await sentTo(`${lists}CustomerStatistics`)).map(({ body }) => body)).toContainEqual(
      expect.objectContaining({ overdueStatus: '1', salerUserId: '18' }),
    ),
  )
  await eventually(() => sumsFit('全部应回款合计'))
})

// Both ways load the list again with an unchanged filter, so the old total would look right if it
// were left standing.
test.each([
  ['pulled down', pull],
  [
    'filtered as before',
    async () => {
      await button('筛选').click()
      await button('确定').click()
    },
  ],
])('no old sum stands above new rows when the new one fails: %s', async (_, again) => {
  await openApp(`${folder}/collectionManage/collectionTargetTotal?salerUserId=18&period=${period}`, 'agent')
  await eventually(() => expect(amounts('全部应回款合计')).toHaveLength(4))
  await trouble(`${lists}CustomerStatistics`, { body: { code: 1, err: '统计繁忙' } })
  await again()
  await expect.element(button('重新加载')).toBeVisible()
  // Of four amounts three remain: the rows are there, and only the total has gone.
  await eventually(() => expect(amounts('全部应回款合计')).toHaveLength(3))
  await trouble(`${lists}CustomerStatistics`)
  await button('重新加载').click()
  await expect.element(text('应回款数据汇总')).toBeVisible()
})

test('a site with monthly bills shows these first, and each leads to its own orders', async () => {
  await openApp(`${folder}/collectionManage/collectionTargetTotal?salerUserId=18&period=${period}`, 'agent')
  await text('站点名称：19楼创意园').click()
  await text(/^账单周期/)
    .first()
    .click()
  await expect.element(text(/^订单编号/).first()).toBeVisible()
  const [{ body }] = await sentTo(`${lists}CustomerOrderPage`)
  // The site comes from the tapped card. An amount without a lower limit goes out as null, not as
  // an empty string.
  expect(body).toMatchObject({ districtId: '114', startTotalOrderAmount: null, orderInvoiceState: '' })
  expect(body.billNo).toMatch(/^ZD/)
  await text(/预下单人员/).click()
  // The page of an order gets both the bill and the site, so it stays within the bill that led to
  // it.
  expect(topPage.value!.query).toMatchObject({ billNo: body.billNo, districtId: '114' })
})
