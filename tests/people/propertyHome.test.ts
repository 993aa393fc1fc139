/*
 * Drives a property manager's home page through the real interface, against simulated servers. The
 * tests prepare those servers with atServers, trouble and holdAnswer, mostly before openHome,
 * because the page sends its first requests as it starts. After that they act through the page on
 * top and read back what is shown, what is stored under currentSite and which pages are on the
 * stack. Much of it is about order: answers that come after the user has moved on, a connection
 * that drops and a list of sites that changes underneath.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { goBack, pageStack } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import type { Site } from '../../sandbox/sites/sites'
import { atServers, eventually, holdAnswer, openApp, page, reloadApp, said, sentTo, trouble } from '../support/app'

afterEach(() => vi.restoreAllMocks())

const text = (words: string) => page.top().getByText(words, { exact: true })
const heading = (name: string) => page.top().getByRole('heading', { name })
/**
 * The name is matched as a part, not exactly, so a menu entry is still found when a badge stands
 * before its name, as in "99+ 设备".
 */
const button = (name: string) => page.top().getByRole('button', { name })

/**
 * The click waits for the offer of an open order and puts it off, as it would otherwise cover the
 * home. A test about the offer itself has to call openApp directly.
 */
async function openHome() {
  await openApp('/pages/index/index', 'property')
  await button('稍后再看').click()
}
/**
 * The first heading names the current site and opens the choice of sites, in which each site is a
 * button.
 */
async function pick(site: string) {
  await page.top().getByRole('heading').first().click()
  await button(site).click()
}
/**
 * Merges the change into the servers' own record, so fields that are left out keep their values.
 * It has to run before the app asks for the site. An id that does not exist makes Object.assign
 * throw.
 */
const changeSite = (id: number, change: Partial<Site>) =>
  atServers(
    (world, { id, change }) =>
      void Object.assign(
        world.of<Site[]>('sites').find(site => site.id === id)!,
        change,
      ),
    { id, change },
  )

const statistics = '/firstPage/queryStatisticInfo'
/**
 * 41.6 checks the rounding, as it is shown as 42%. The 0 checks that a true zero is shown as 0%
 * and not taken for a missing figure.
 */
const figures = {
  todayVisitor: 812,
  todayPaperUse: 96,
  positionsUsePercent: 41.6,
  assignmentFinishedPercent: 100,
  cleanPercent: 0,
}

test('a manager sees the figures of the site that they picked, after the next start too', async () => {
  await openHome()
  await expect.element(text('732')).toBeVisible()
  await pick('西湖断桥公园')
  await expect.element(text('1769')).toBeVisible()
  expect(getStored('currentSite')).toMatchObject({ id: 102, districtName: '西湖断桥公园' })
  reloadApp()
  await expect.element(heading('西湖断桥公园')).toBeVisible()
  await expect.element(text('1769')).toBeVisible()
})

// Of the five figures, "missing" counts those replaced by the words for an unsupported one. Wall
// mounting and withheld figures each take four and leave only the paper use, 96. In the last case
// -1 means unknown, whether it comes as text or as a number, so two drop out and 812, 100% and 0%
// remain.
test.for([
  { site: 'tells all', change: {}, reply: {}, shown: ['812', '96', '42%', '100%', '0%'], missing: 0 },
  { site: 'has its devices on the wall', change: { installType: 1 as const }, reply: {}, shown: ['96'], missing: 4 },
  { site: 'withholds its figures', change: { forbidFunction: 1 as const }, reply: {}, shown: ['96'], missing: 4 },
  {
    site: 'does not know some',
    change: {},
    reply: { todayPaperUse: '-1', positionsUsePercent: -1 },
    shown: ['812', '100%', '0%'],
    missing: 2,
  },
])('a site that $site says so', async ({ change, reply, shown, missing }) => {
  await changeSite(101, change)
  await trouble(statistics, { body: { code: 0, data: { ...figures, ...reply } } })
  await openHome()
  for (const figure of shown) await expect.element(text(figure)).toBeVisible()
  // This count is taken once and not retried. The loop above has already waited for the figures,
  // so the answer is on the page by now.
  expect(text('不支持该统计').all()).toHaveLength(missing)
})

test('a late answer about the former site changes nothing', async () => {
  // Held before the start, so that it catches the request for the first site. The request that
  // follows the change of site is answered normally, which is why 1769 can show while the older
  // answer is still waiting.
  const arrive = holdAnswer('get', statistics)
  await openHome()
  await pick('西湖断桥公园')
  await expect.element(text('1769')).toBeVisible()
  await arrive()
  await expect.element(text('1769')).toBeVisible()
})

test('neither late figures nor a refused menu keep the manager from a site and its pages', async () => {
  await openHome()
  await expect.element(button('耗材统计')).toBeVisible()
  const arrive = holdAnswer('get', statistics)
  await pick('西湖断桥公园')
  await expect.element(heading('西湖断桥公园')).toBeVisible()
  await button('清洁任务').click()
  await eventually(() => expect(pageStack).toHaveLength(2))
  const menu = '/property/getMenuList'
  await trouble(menu, { body: { code: 1 } })
  // The home asks for its menu again when it comes back into view. Only a growing count proves
  // that the refused answer was really requested; without that wait, the next click could pass on
  // the strength of the old answer.
  const before = (await sentTo(menu)).length
  goBack()
  await eventually(async () => expect((await sentTo(menu)).length).toBeGreaterThan(before))
  await button('清洁任务').click()
  await eventually(() => expect(pageStack).toHaveLength(2))
  goBack()
  await pick('武林广场地铁站')
  await expect.element(text('732')).toBeVisible()
  await arrive()
})

test('who turns to another site before a page of the former one has opened stays there', async () => {
  await openHome()
  // Opening a page about the site first waits for this request. While it is held, the user picks
  // another site, and the answer must then neither open the page nor bring site 101 back.
  const arrive = holdAnswer('post', '/district/queryDistrictById')
  await button('耗材统计').click()
  await pick('西湖断桥公园')
  await arrive()
  expect(pageStack).toHaveLength(1)
  expect(getStored('currentSite')).toMatchObject({ id: 102 })
})

test('the menu leads to the pages about the site and holds the right to scan', async () => {
  await openHome()
  // The search is limited to the menu because the tab bar has a 扫码 of its own. The menu's entry
  // for scanning is not drawn as a tile; it only sets scanPer.
  const menu = page.top().getByRole('navigation').first()
  await expect.element(menu.getByText('场所状态')).toBeVisible()
  expect(menu.getByText('扫码').query()).toBeNull()
  expect(useCommonStore().scanPer).toBe(true)

  await button('耗材统计').click()
  // The address carries the site's id as text, '101', whereas taskObj further down keeps the
  // number 101.
  await eventually(() =>
    expect(pageStack.at(-1)).toMatchObject({
      path: 'pages/common/pager/index',
      query: { urlType: 'property', districtId: '101' },
    }),
  )
  goBack()
  await button('清洁任务').click()
  await eventually(() => expect(pageStack.at(-1)?.address).toMatch(/task\/index$/))
  expect(getStored('taskObj')).toMatchObject({ districtId: 101, type: 'property' })
})

test.for([
  { entry: 'a badge above 99', count: 100, shown: '99+' },
  { entry: 'no badge for 0', count: 0, shown: undefined },
])('the menu shows $entry', async ({ count, shown }) => {
  const menuList = [{ param: 'p_device', name: '设备', icon: '', url: '/pages/common/device/index', count, orderBy: 1 }]
  await trouble('/property/getMenuList', { body: { code: 0, data: { menuList } } })
  await openHome()
  // A plain string would match any part of the text, so "0 设备" would pass as well. The anchored
  // pattern makes sure that nothing stands before the name.
  await expect.element(button('设备')).toHaveTextContent(shown ? `${shown} 设备` : /^设备$/)
  // Without the entry for it there is no right to scan.
  expect(useCommonStore().scanPer).toBe(false)
})

test('a site that senses nobody has no state page', async () => {
  await changeSite(101, { installType: 1, airdetectorFlag: 0 })
  await openHome()
  await button('场所状态').click()
  await expect.element(page.getByText('设备属于厕墙安装，不支持该功能')).toBeVisible()
  expect(pageStack).toHaveLength(1)
})

const watchers = () => atServers((world, _, { openSockets }) => openSockets(world))
/**
 * Pushes a message to those who watch site 102 and hands back the number that push reports. The
 * tests repeat it until that is 1, because a message sent before the connection is open would
 * reach nobody.
 */
const happensHere = (content: string) =>
  atServers(
    (world, content, { push }) =>
      push(world, { command: '0x009', data1: { content, createTime: Date.now() } }, { districtId: 102 }),
    content,
  )

test('what happens at the site shows at once, and again after the connection was lost', async () => {
  await openHome()
  await pick('西湖断桥公园')
  await eventually(async () => expect(await happensHere('二楼漏水')).toBe(1))
  await expect.element(page.top().getByRole('listitem').first()).toHaveTextContent('二楼漏水')
  await atServers((world, _, { dropSockets }) => dropSockets(world))
  // The first tries may fall into the gap before the app has connected again, so the push is
  // repeated until one arrives.
  await eventually(async () => expect(await happensHere('漏水已修复')).toBe(1))
  await expect.element(page.top().getByRole('listitem').first()).toHaveTextContent('漏水已修复')
  await button('我').click()
  await eventually(async () => expect(await watchers()).toBe(0))
})

test('who comes back finds the feed at its place, with what has happened since', async () => {
  await openHome()
  const feed = page.top().getByRole('listitem')
  await expect.element(feed.first()).toBeVisible()
  const before = feed.all().length
  await pick('西湖断桥公园')
  await eventually(async () => expect(await happensHere('二楼漏水')).toBe(1))
  await expect.element(feed.first()).toHaveTextContent('二楼漏水')
  await button('我').click()
  // With the list held back, the feed on the page is the one from before. The message pushed now
  // has to appear on top of it, and has to survive when the held list replaces the rest.
  const arrive = holdAnswer('post', '/firstPage/queryAppLog')
  await button('站点').click()
  await eventually(async () => expect(await happensHere('漏水已修复')).toBe(1))
  await expect.element(feed.first()).toHaveTextContent('漏水已修复')
  await arrive()
  // What came live before is in the servers' own list by now, or was only said in passing.
  await expect.element(page.top().getByText('二楼漏水')).not.toBeInTheDocument()
  await expect.element(feed.first()).toHaveTextContent('漏水已修复')
  expect(feed.all().length).toBeGreaterThanOrEqual(before)
})

test('a day on which nothing has happened is empty, whatever code it comes with', async () => {
  await trouble('/firstPage/queryAppLog', { body: { code: 1, rows: [] } })
  await openHome()
  await expect.element(text('今日暂无动态')).toBeVisible()
})

test('among many sites the user searches, beginning at the current one', async () => {
  await openHome()
  await pick('良渚博物院')
  await expect.element(heading('良渚博物院')).toBeVisible()
  await heading('良渚博物院').click()
  // The current site's name is on two buttons by now, and the last one is its entry in the list.
  // Being in the viewport shows that the list has scrolled to it.
  await expect.element(button('良渚博物院').last()).toBeInViewport()
  await page.top().getByPlaceholder('输入站点名称关键字').fill('火车')
  // One button of that name is left because the filter removes only the entry in the list.
  await expect.element(button('良渚博物院')).toHaveLength(1)
  await button('城站火车站').click()
  await expect.element(heading('城站火车站')).toBeVisible()
})

test('a menu that has not arrived forbids nothing', async () => {
  const menu = '/property/getMenuList'
  await trouble(menu, { body: { code: 1, err: '系统繁忙' } })
  await openHome()
  await expect.element(heading('武林广场地铁站')).toBeVisible()
  await button('扫码').click()
  // The home asks for it, too, but only who has tapped is told.
  await said('系统繁忙')
  // Called with the path alone, trouble ends and the usual answer comes again. The next tap asks
  // for the menu afresh, so an earlier failure does not stick.
  await trouble(menu)
  await button('扫码').click()
  await eventually(() => expect(pageStack.at(-1)?.path).toBe('pages/common/operScan/common-scan'))
})

test('the sites are looked at again each minute', async () => {
  // Intervals are faked before the app starts, or its minute timer would run on the real clock.
  // Timeouts stay real, so waiting and retrying still work.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openHome()
  await expect.element(heading('武林广场地铁站')).toBeVisible()
  // Removes the current site, so that the next look has to move the home on to the one that is
  // first now.
  await atServers(world => void world.of<Site[]>('sites').splice(0, 1))
  vi.advanceTimersByTime(60_000)
  await expect.element(heading('西湖断桥公园')).toBeVisible()
  // A new one that stands first is no reason to go there.
  await atServers(world => {
    const sites = world.of<Site[]>('sites')
    sites.unshift({ ...sites[0], id: 199, districtName: '钱江新城' })
  })
  vi.advanceTimersByTime(60_000)
  // Waits until the new list has been stored. The heading is right already, so checking it earlier
  // would prove nothing about the new site.
  await eventually(() => expect(JSON.stringify(getStored('propertySites'))).toContain('钱江新城'))
  await expect.element(heading('西湖断桥公园')).toBeVisible()
})

// test.for hands over each row as it is, so the inner brackets are the row and data is [] or null.
test.for([[[]], [null]])('a company whose list of sites is %j is told that it has none', async ([data]) => {
  await trouble('/property/queryDistrictByPropertyId', { body: { code: 0, data } })
  await openHome()
  await expect.element(text('暂无站点')).toBeVisible()
  expect(await watchers()).toBe(0)
})

test("the latest order that waits for the company's word is offered once after a start", async () => {
  await openApp('/pages/index/index', 'property')
  await expect.element(page.top().getByText('大盘卷纸')).toBeVisible()
  await page.top().getByText('查看详情').click()
  await eventually(() =>
    expect(pageStack.at(-1)).toMatchObject({
      path: 'pages/common/order/orderDetails',
      query: { type: 'myOrder', orderNo: 'YD202406180001' },
    }),
  )
  goBack()
  await expect.element(heading('武林广场地铁站')).toBeVisible()
  // The home has been shown twice by now, before and after the order's page, but has asked only
  // once.
  expect(await sentTo('/mallGoodsOrder/queryLastBeforehandOrder')).toHaveLength(1)
})
