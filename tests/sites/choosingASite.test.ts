/*
 * Drives the pages on which a site is chosen and checks both what they show and which requests
 * they send. The repair list carries most of the cases: paging, filters by city, letter and name,
 * pulling to refresh, and failed or late answers. The other pages follow with what differs in
 * them: how the choice is answered, when the page closes, and how the agent's choice becomes the
 * current site. Requests are read back from the record at the servers, and trouble on a path lasts
 * until it is called again for that path. Where a delay matters, the clock is faked only after the
 * page has loaded, because the page would otherwise wait for timers that nobody moves.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { nextTick } from 'vue'
import * as sites from '@/components/site/pickSite'
import { listen } from '@/framework/events'
import { goBack, openPage, topPage, type Params } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { usePropertyStore } from '@/store/modules/property'
import { atServers, eventually, openApp, page, sentTo, trouble } from '../support/app'

const repairSites = '/pages/common/repair/selectSite'
const plainSites = '/pages/common/operScan/children/device/children/siteList'
const list = () => document.querySelector<HTMLElement>('.page.top .up-below')!
/**
 * Headings and names come in one flat array in the order on the screen, so a test can check the
 * grouping as well. Empty lines are dropped.
 */
const shown = () => list().innerText.split('\n').filter(Boolean)
/** What was asked for in the site lists, without the page size. */
const asked = () =>
  atServers(world =>
    world.requests
      .filter(({ path }) => path.endsWith('/selectDistricts'))
      .map(({ body }) => ({ ...(body as { page: number; districtName?: string }), rows: undefined })),
  )
/** How many answers have come to questions of this test; one to the test before may still be on its way. */
const answers = (since: number) =>
  performance
    .getEntriesByType('resource')
    .filter(({ name, startTime }) => name.endsWith('/selectDistricts') && startTime > since).length
/**
 * The repair and the plain list ask here. The agents' list has a path of its own with the same
 * ending, so asked() counts both, while trouble set here leaves the agents' list alone.
 */
const siteList = '/siteSurvey/selectDistricts'
/**
 * Scrolling to where the list already stands raises no scroll event. So it goes to the top first,
 * and two frames let that move take effect before the jump to the bottom.
 */
async function toBottom(scroller = list()) {
  scroller.scrollTo(0, 0)
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  scroller.scrollTo(0, scroller.scrollHeight)
}
/**
 * Frames and Date stay real, so drawing and scrolling go on while the delays stand still.
 */
const clock = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })

test('sites stand under their initials, signs first, and come page by page until a short one', async () => {
  await openApp(repairSites, 'agent')
  await expect.element(page.top().getByText('站点总数：44')).toBeVisible()
  await eventually(() =>
    expect(shown().slice(0, 7)).toEqual([
      '#',
      '1933老场坊',
      '19楼创意园',
      '339电视塔',
      '798艺术区',
      'A',
      '奥林匹克公园',
    ]),
  )
  // A single sign searches for nothing yet, so more of the same list comes.
  await page.top().getByPlaceholder('输入站点名称关键字').fill('公')
  // Pages hold 15 sites: 15, then 30, then 44. The third brings only 14, and this short page tells
  // that the list has ended.
  for (const rows of [30, 44]) {
    await toBottom()
    await eventually(() => expect(list().querySelectorAll('.pick-row')).toHaveLength(rows))
  }
  await expect.element(page.top().getByText('—— 我也是有底线的 ——')).toBeInTheDocument()
  // One more scroll at the end must not ask for a fourth page.
  await toBottom()
  expect((await asked()).map(({ page }) => page)).toEqual([1, 2, 3])

  // A full last page does not tell that it is the last; the empty one after it does.
  await page.top().getByRole('button', { name: '全部城市' }).click()
  await page.top().getByRole('menuitem', { name: '杭州市' }).click()
  await expect.element(page.top().getByText('站点总数：15')).toBeVisible()
  await toBottom()
  // Three requests came before. 杭州市 has exactly 15 sites, a full page, so a second, empty one is
  // needed: five in all.
  await eventually(async () => expect(await asked()).toHaveLength(5))
  // asked() sets the page size to undefined, and toEqual treats such a key as absent.
  expect((await asked()).slice(3)).toEqual([
    { city: '杭州市', page: 1 },
    { city: '杭州市', page: 2 },
  ])
  await expect.element(page.top().getByText('—— 我也是有底线的 ——')).toBeVisible()
})

test('sites that could not be fetched are not said to be none', async () => {
  await trouble(siteList, { status: 500 })
  await openApp(repairSites, 'agent')
  const retry = page.top().getByRole('button', { name: '重新加载' })
  await expect.element(retry).toBeVisible()
  // The trouble has to end before the button is clicked, or the retry would fail like the first
  // request.
  await trouble(siteList)
  await retry.click()
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
})

test('the same city, chosen again after a failure, asks again', async () => {
  await openApp(repairSites, 'agent')
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
  // The button carries the name of the city now chosen, so the caller says under which name it is
  // to be found.
  const choose = async (open: string, city: string) => {
    await page.top().getByRole('button', { name: open }).click()
    await page.top().getByRole('menuitem', { name: city }).click()
  }
  await trouble(siteList, { status: 500 })
  await choose('全部城市', '杭州市')
  await expect.element(page.top().getByRole('button', { name: '重新加载' })).toBeVisible()
  await trouble(siteList)
  // The choice does not change here, so a page that waits for a change would never ask again and
  // would stay on its failure.
  await choose('杭州市', '杭州市')
  await expect.element(page.top().getByText('站点总数：15')).toBeVisible()
})

test('a page of sites that failed is asked for again, and a late answer to an older filter is dropped', async () => {
  // Clears the timings of earlier tests and notes the start, so that answers() counts only what
  // this test has asked for.
  performance.clearResourceTimings()
  const start = performance.now()
  await openApp(repairSites, 'agent')
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
  await trouble(siteList, { status: 500 })
  await toBottom()
  await expect.element(page.getByText('网络连接异常，请确保网络良好')).toBeVisible()
  await trouble(siteList)
  await toBottom()
  // The rows show that page 2 itself was asked for again. Had the failure moved the list on to
  // page 3, there would be 15 + 14 = 29 rows.
  await eventually(() => expect(list().querySelectorAll('.pick-row')).toHaveLength(30))

  // The answer for B takes 400 ms, long enough for X to be chosen and answered in between.
  await trouble(siteList, { delay: 400 })
  await page.top().getByRole('button', { name: 'B', exact: true }).click()
  // The request for B must have reached the servers before the delay is lifted, or it would be
  // answered at once and not be late.
  await eventually(async () => expect((await asked()).at(-1)).toMatchObject({ firstCharacter: 'B' }))
  await trouble(siteList)
  await page.top().getByRole('button', { name: 'X', exact: true }).click()
  await expect.element(page.top().getByText('西湖断桥公园')).toBeVisible()
  // Waits until as many answers as requests have come, the late one for B included. Before that, a
  // list headed by X would prove nothing.
  await eventually(async () => expect(answers(start)).toBe((await asked()).length))
  await eventually(() => expect(shown()[0]).toBe('X'))
})

test('a name is looked for from two characters on, half a second after the first change, among all sites', async () => {
  await openApp(repairSites, 'agent')
  await page.top().getByRole('button', { name: 'B', exact: true }).click()
  await expect.element(page.top().getByText('站点总数：1')).toBeVisible()
  clock()
  const field = page.top().getByPlaceholder('输入站点名称关键字')
  await field.fill('公')
  // A single character sends nothing, however long it stands.
  vi.advanceTimersByTime(1000)
  await field.fill('公园')
  // The half second runs from 公园 and is not started again by later changes: 400 ms here and 100 ms
  // below make 500. The request then carries the text of that moment, 湾公园.
  vi.advanceTimersByTime(400)
  await field.fill('公园南')
  await field.fill('湾公园')
  vi.advanceTimersByTime(100)
  await expect.element(page.top().getByText('深圳湾公园')).toBeVisible()
  // The clock is not moved after this, so an emptied field has to bring back the list at once.
  await field.clear()
  await expect.element(page.top().getByText('北京南站')).toBeVisible()
  // The search by name sends neither city nor letter. Both filters are only set aside, for the
  // last request has them again.
  expect((await asked()).slice(1)).toEqual([
    { city: '全部城市', firstCharacter: 'B', page: 1 },
    { districtName: '湾公园', page: 1 },
    { city: '全部城市', firstCharacter: 'B', page: 1 },
  ])
})

test('a finger on the letter bar picks the letter under it; several letters in a row make one request', async () => {
  await openApp(repairSites, 'agent')
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
  const bar = page.top().getByLabelText('首字母').element()
  // The upper edge of a letter on the screen. The touches below are placed relative to it, so they
  // do not depend on the size of the bar.
  const top = (letter: string) => bar.querySelector(`[data-letter="${letter}"]`)!.getBoundingClientRect().top
  // A finger is reported by its position alone: the target is the whole bar, and the page has to
  // work out the letter from the height.
  const touch = (type: string, clientY: number) =>
    bar.dispatchEvent(
      new TouchEvent(type, { changedTouches: [new Touch({ identifier: 1, target: bar, clientX: 360, clientY })] }),
    )
  const bubble = () => bar.querySelector('.bubble')?.textContent

  clock()
  // Each row is a height and the letter expected in the bubble. Above the sign # there is no
  // letter, so the bubble goes away and comes back at X.
  for (const [y, letter] of [
    [top('C') + 9, 'C'],
    [top('C') + 12, 'C'], // hardly moved
    [top('H'), 'H'],
    [top('#') - 30, undefined],
    [top('X') + 5, 'X'],
  ] as const) {
    touch('touchmove', y)
    await eventually(() => expect(bubble()).toBe(letter))
  }
  // The touch on H is 150 ms old when the one on X replaces it, so H is never asked for. Another
  // 200 ms are enough for X.
  touch('touchend', top('H'))
  vi.advanceTimersByTime(150)
  touch('touchend', top('X'))
  vi.advanceTimersByTime(200)
  await expect.element(page.top().getByText('西湖断桥公园')).toBeVisible()
  expect(bubble()).toBeUndefined()
  // Lifting the finger above the bar takes the letter away, and the list of all sites is asked for
  // without one.
  touch('touchend', top('#') - 30)
  vi.advanceTimersByTime(200)
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
  expect((await asked()).slice(1)).toEqual([
    { city: '全部城市', firstCharacter: 'X', page: 1 },
    { city: '全部城市', page: 1 },
  ])
})

test('the list refreshes when it is pulled far enough, and rests a moment after the answer', async () => {
  await openApp(repairSites, 'agent')
  await expect.element(page.top().getByText('1933老场坊')).toBeVisible()
  const touch = (type: string, clientY: number) =>
    list().dispatchEvent(
      new TouchEvent(type, { touches: [new Touch({ identifier: 1, target: list(), clientX: 100, clientY })] }),
    )
  // The distance counts from the start to the last move. The height given at the end is 0 and must
  // not matter.
  const pull = (distance: number) => {
    touch('touchstart', 200)
    touch('touchmove', 200 + distance)
    touch('touchend', 0)
  }
  const held = () => list().classList.contains('pulled')
  clock()
  // One pixel short of the 140 that are needed, so the list springs back and asks for nothing.
  pull(139)
  await nextTick()
  expect(held()).toBe(false)
  pull(140)
  await eventually(async () => expect(await asked()).toHaveLength(2))
  // The rest begins only when the answer has come. Moving the clock before its timer exists would
  // move nothing, so the test waits for that one timer.
  await eventually(() => expect(vi.getTimerCount()).toBe(1))
  // After 500 ms the list is still held, and after 600 it is free. Checking both sides shows that
  // it neither jumps back at once nor stays pulled.
  vi.advanceTimersByTime(500)
  await nextTick()
  expect(held()).toBe(true)
  vi.advanceTimersByTime(100)
  await nextTick()
  expect(held()).toBe(false)
  expect(await asked()).toHaveLength(2)
})

/**
 * Some pages answer with the whole record of the site, of which only these two fields are checked;
 * others answer with exactly the two fields of choice.
 */
const site = expect.objectContaining({ id: 104, districtName: '城站火车站' })
const choice = { districtId: 104, districtName: '城站火车站' }
/**
 * This page tells its choice by an event and not by a returned promise. The wrapper makes a
 * promise of it, so the page fits into the same table as the others. It listens before a site can
 * be clicked.
 */
const switchSite = (params: Params) => {
  openPage('/pages/agent/children/index/selectSiteNew', params)
  return new Promise(resolve => void listen('siteChange', resolve))
}
// The last column is the time in milliseconds between the answer and the closing of the page.
test.for<[what: string, pick: (params: Params) => Promise<unknown>, answer: unknown, wait: number]>([
  ['a repair', sites.pickRepairSite, { key: 104, value: '城站火车站' }, 800],
  ['a stock', sites.pickInventorySite, site, 0],
  ['a battery inspection', sites.pickBatterySite, choice, 100],
  ['an agent', switchSite, site, 800],
  ['a device', sites.pickDeviceSite, choice, 0],
  ['gateways', sites.pickGatewaySite, choice, 0],
])('the page that picks the site of %s answers once and closes', async ([, pick, answer, wait]) => {
  await openApp('/pages/common/contract/index', 'agent')
  const heard = vi.fn()
  void pick({ districtId: 101 }).then(heard)
  // The path of the picker that has just opened, kept to see later that it is still on top.
  const { path } = topPage.value!
  const row = page.top().getByRole('button', { name: '城站火车站' })
  await expect.element(row).toBeVisible()
  clock()
  const button = row.element() as HTMLElement
  // Both clicks come before the page can draw itself again, so it cannot rely on a disabled button
  // to stop the second one.
  button.click()
  button.click()
  await nextTick()
  // The answer comes at once, before the page closes, and the list of calls has one entry in spite
  // of two clicks.
  expect(heard.mock.calls).toEqual([[answer]])
  if (wait) {
    // For 800 the page is still there after 799 ms and gone one later. With no wait this step is
    // left out, and the single millisecond below is enough.
    vi.advanceTimersByTime(wait - 1)
    expect(topPage.value!.path).toBe(path)
  }
  vi.advanceTimersByTime(1)
  expect(topPage.value!.path).toBe('pages/common/contract/index')
})

test('agents narrow their sites by city and label; the site that they choose is the current one from then on', async () => {
  const lists = ['/agent/selectDistricts', '/customerManagement/districtLableList']
  // The sites and the labels both fail, and one retry has to fetch the two of them.
  for (const list of lists) await trouble(list, { status: 500 })
  await openApp('/pages/agent/children/index/selectSiteNew?districtId=101', 'agent')
  const labels = () => [...document.querySelectorAll('.page.top .tags button')].map(({ textContent }) => textContent)
  const top = page.top()
  const retry = top.getByRole('button', { name: '重新加载' })
  await expect.element(retry).toBeVisible()
  for (const list of lists) await trouble(list)
  await retry.click()
  await top.getByRole('button', { name: '商场', exact: true }).click()
  await expect.element(top.getByText('站点总数：12')).toBeVisible()
  // A chosen label moves to the front. When it is clicked again below, it is given up and leaves
  // that place.
  expect(labels().slice(0, 4)).toEqual(['商场', '重点站点', '景区', '交通枢纽'])

  await top.getByRole('button', { name: '全部城市' }).click()
  await userEvent.fill(top.getByPlaceholder('请选择城市名称搜索'), '海')
  await userEvent.keyboard('{Enter}')
  await expect.element(top.getByText('北京市')).not.toBeInTheDocument()
  await top.getByRole('button', { name: '上海市' }).click()
  // City and label apply together: 12 sites have the label, 4 of them in 上海市. Without the label
  // the city has 10.
  await expect.element(top.getByText('站点总数：4')).toBeVisible()
  await top.getByRole('button', { name: '商场', exact: true }).click()
  await expect.element(top.getByText('站点总数：10')).toBeVisible()
  expect(labels().slice(0, 3)).toEqual(['重点站点', '景区', '交通枢纽'])

  await top.getByRole('button', { name: '外滩游客中心' }).click()
  expect(usePropertyStore().siteId).toBe(119)
  // The choice is kept in the store and in storage, where it also carries the stored uuid.
  expect(getStored('currentSite')).toMatchObject({ id: 119, uuid: getStored('uuid') })
})

test('the same city chosen again asks again, the current site is no switch, and one letter is one request', async () => {
  await openApp('/pages/common/contract/index', 'agent')
  // Site 104 is the current one here; the end of the test chooses it once more.
  openPage('/pages/agent/children/index/selectSiteNew', { districtId: 104 })
  const top = page.top()
  const choose = async (city: string) => {
    await top.getByRole('button', { name: /^全部城市$/ }).click()
    await top.getByRole('button', { name: city }).click()
  }
  await expect.element(top.getByText('站点总数：44')).toBeVisible()
  await choose('全部城市')
  // The first request came with the opening of the page, the second from choosing the city that
  // was already chosen.
  await eventually(async () => expect(await asked()).toHaveLength(2))

  await top.getByRole('button', { name: /^全部城市$/ }).click()
  await expect.element(top.getByText('北京市')).toBeVisible()
  const cities = () => sentTo('/agent/selectCitysByFirstLetter')
  // Opening the choice of cities has asked for some already, so only the requests after this count
  // belong to the letter. 北京市 has to be visible first, or that earlier request might be counted
  // too.
  const before = (await cities()).length
  const letter = top.getByRole('button', { name: 'S', exact: true }).element() as HTMLElement
  letter.parentElement!.dispatchEvent(
    new TouchEvent('touchend', {
      changedTouches: [new Touch({ identifier: 1, target: letter, clientX: 360, clientY: 5 })],
    }),
  )
  // A phone's click follows at once.
  letter.click()
  // 北京市 does not begin with S and goes, while 深圳市 does and stays.
  await expect.element(top.getByText('北京市')).not.toBeInTheDocument()
  await expect.element(top.getByText('深圳市')).toBeVisible()
  expect((await cities()).slice(before).map(({ query }) => query.firstLetter)).toEqual(['S'])
  // Leaves the choice of cities, so that the list of sites is on top again.
  goBack()

  await top.getByRole('button', { name: '城站火车站' }).click()
  // Checked right after the click with no clock moved: the site is the current one already, so the
  // page closes without the 800 ms that a real switch takes.
  expect(topPage.value!.path).toBe('pages/common/contract/index')
})

test('a plain list of sites is searched half a second after each sign, and says when it has shown all', async () => {
  await openApp(plainSites, 'agent')
  const top = page.top()
  await expect.element(top.getByText('站点总数：44')).toBeVisible()
  const names = () => document.querySelectorAll('.page.top .pick-row')
  for (const rows of [40, 44]) {
    // On this page the content around the rows scrolls, not the list itself.
    await toBottom(document.querySelector<HTMLElement>('.page.top .content')!)
    await eventually(() => expect(names()).toHaveLength(rows))
  }
  await expect.element(top.getByText('没有更多了~')).toBeInTheDocument()

  clock()
  const field = top.getByPlaceholder('输入站点名称关键字')
  // Here one character is enough for a search, unlike in the repair list, where it takes two.
  await field.fill('公')
  vi.advanceTimersByTime(500)
  await expect.element(top.getByText('站点总数：6')).toBeVisible()
  await field.fill('没有这里')
  vi.advanceTimersByTime(500)
  await expect.element(top.getByText('暂无数据!')).toBeVisible()
  // The clock stands still from here on, so the button has to bring back the full list without the
  // half second.
  await top.getByRole('button', { name: '清空' }).click()
  await expect.element(top.getByText('站点总数：44')).toBeVisible()
  expect((await asked()).map(({ page, districtName }) => [page, districtName])).toEqual([
    [1, undefined],
    [2, undefined],
    [3, undefined],
    [1, '公'],
    [1, '没有这里'],
    [1, undefined],
  ])
})
