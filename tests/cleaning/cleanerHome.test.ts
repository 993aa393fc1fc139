/*
 * Drives the cleaner's home in a running app against sandbox servers: which tab opens, what a
 * change of site does to answers and timers under way, and how live messages arrive, get lost and
 * return. A test may first shape the servers' world or spoil an answer; then it opens the app,
 * acts on the topmost page and looks at the screen, the stores, the page stack or the requests
 * sent. Steps that depend on a request or a connection wait for it, and spies go in at the moment
 * from which calls should count.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { GLOBAL } from '@/common/config'
import { goBack, openPage, pageStack } from '@/framework/pages'
import { inForeground } from '@/platform/foreground'
import { useCleaningStore } from '@/store/modules/cleaning'
import { usePropertyStore } from '@/store/modules/property'
import { loginRecord } from '@/store/session'
import type { Membership } from '../../sandbox/people/memberships'
import { atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

afterEach(() => vi.restoreAllMocks())

const home = '/pages/cleaning/index'
const organisation = 'pages/cleaning/children/mine/children/organManage'
const button = (name: string) => page.top().getByRole('button', { name })
const text = (words: string) => page.getByText(words)
const inFront = (tab: string) => expect.element(button(tab)).toHaveAttribute('aria-current', 'page')

/** Moves the cleaner to another site before the app starts. */
const workAt = (districtId: number) =>
  atServers((world, districtId) => {
    // The memberships at the wanted district become current and the others stop being so, whoever
    // they belong to; setting the flag alone would leave the former site current too.
    for (const one of world.of<Membership[]>('memberships')) one.current = one.districtId === districtId
  }, districtId)
const wallMounted = 106

// Two things move the start away from 状态: a site that cannot sense people, and an address with
// page=task or type=declare. The plain address opens 状态 at site 101 but 任务 at site 106.
test.for([
  { cleaner: 'usually', at: home, site: 101, tab: '状态' },
  { cleaner: 'where nobody senses who is inside', at: home, site: wallMounted, tab: '任务' },
  { cleaner: 'when told to', at: `${home}?page=task`, site: 101, tab: '任务' },
  { cleaner: 'after declaring a task', at: `${home}?type=declare`, site: 101, tab: '任务' },
])('$cleaner the home opens at $tab', async ({ at, site, tab }) => {
  await workAt(site)
  await openApp(at, 'cleaner')
  await inFront(tab)
})

test("the site's own page shows the restrooms to the cleaner who is signed in", async () => {
  await atServers(world => void world.of<number[]>('sitesWithPage').push(101))
  const ownPage = '/district/findH5UrlById'
  await trouble(ownPage, { status: 500 })
  await openApp(home, 'cleaner')
  // The question that fails has to be sent before the trouble is lifted, or the first try would
  // succeed and the retry would go untested.
  await eventually(async () => expect(await sentTo(ownPage)).not.toEqual([]))
  // Nobody knows yet whether there is one.
  await trouble(ownPage)
  window.dispatchEvent(new Event('online'))
  const frame = page.top().getByTitle('场所状态')
  await expect.element(frame).toBeVisible()
  const shown = new URL((frame.element() as HTMLIFrameElement).src)
  const { uuid, number } = loginRecord()!
  // toEqual compares the whole query, so a parameter too many fails just as a missing one does.
  // Values read from an address are strings, hence '101', and the time can only be matched by its
  // form.
  expect(Object.fromEntries(shown.searchParams)).toEqual({
    type: 'app',
    districtId: '101',
    uuid,
    phone: number,
    level: 'cleaning',
    time: expect.stringMatching(/^\d{13}$/),
  })
  // A moment in the background changes nothing.
  const { src } = frame.element() as HTMLIFrameElement
  // The address holds the time, so building it anew would alter src and reload the frame. The two
  // changes get a tick each because Vue batches watchers: false and true within one tick would
  // look like no change.
  inForeground.value = false
  await nextTick()
  inForeground.value = true
  await nextTick()
  expect((frame.element() as HTMLIFrameElement).src).toBe(src)
  await button('任务').click()
  expect(frame.query()).toBeNull()
})

test('a site that senses nobody has no state tab', async () => {
  await workAt(wallMounted)
  await openApp(home, 'cleaner')
  await button('状态').click()
  await expect.element(text('设备属于厕墙安装，不支持该功能')).toBeVisible()
  await inFront('任务')
})

test('an answer from before the cleaner went to another site does not take them back', async () => {
  await openApp(`${home}?page=task`, 'cleaner')
  await expect.element(text('武林广场地铁站')).toBeVisible()
  const arrive = holdAnswer('get', '/my/baseInfo')
  await button('我').click()
  await page.top().getByText('我的当前站点').click()
  await button('西湖断桥公园').click()
  await button('保存').click()
  await said('登录站点已切换')
  // Order is the point: the answer was held while the cleaner worked at 101, the move to 102 was
  // saved, and only then is it let through. The store must still say 102.
  await arrive()
  expect(usePropertyStore().siteId).toBe(102)
})

const tell = (message: object) => atServers((world, message, { push }) => push(world, message, { userId: 1 }), message)
const approvalBy = (memo: string) => ({ command: '0x011', data1: JSON.stringify({ memo }) })

test.for(['状态', '任务', '设备', '我'])('an approved application is announced on the tab %s', async tab => {
  await openApp(home, 'cleaner')
  // It leads to the sites with that of today.
  await eventually(() => expect(useCleaningStore().districtNumber).toBe('600101'))
  await button(tab).click()
  // While no connection listens the count is not 1 and the push is tried again; the try that gives
  // 1 has delivered the message.
  await eventually(async () => expect(await tell(approvalBy('湖滨银泰'))).toBe(1))
  await expect.element(text('湖滨银泰站点审核通过，')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  await eventually(() =>
    expect(pageStack.at(-1)).toMatchObject({ path: organisation, query: { districtNumber: '600101' } }),
  )
})

test('live messages come while the home is in front, and again after their connection was lost', async () => {
  const open = () => atServers((world, _, { openSockets }) => openSockets(world))
  const connections = (count: number) => eventually(async () => expect(await open()).toBe(count))
  const drop = () => atServers((world, _, { dropSockets }) => dropSockets(world))
  await openApp(`${home}?page=task`, 'cleaner')
  await eventually(async () => expect(await tell({ command: '0x003', data1: [7] })).toBe(1))
  await eventually(() => expect(useCleaningStore().taskData).toMatchObject({ data1: [7] }))

  // The fake timers come before the spy, so that it wraps the fake setTimeout; the other way round
  // the fake would replace the spy and no wait would be recorded. Date is not faked and keeps
  // running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] })
  const setTimer = vi.spyOn(window, 'setTimeout')
  for (const wait of [0, 1000]) {
    await drop()
    await eventually(() => expect(setTimer).toHaveBeenCalledWith(expect.any(Function), wait))
    vi.advanceTimersByTime(wait)
    await connections(1)
  }

  const { socketSrc } = GLOBAL
  onTestFinished(() => void (GLOBAL.socketSrc = socketSrc))
  GLOBAL.socketSrc += '/refused'
  await drop()
  // Refused tries double the wait from 1000 up to 32,000; the next is 60,000 and not 64,000, so a
  // minute is the limit.
  for (const wait of [1000, 2000, 4000, 8000, 16_000, 32_000, 60_000]) {
    await eventually(() => expect(setTimer).toHaveBeenCalledWith(expect.any(Function), wait))
    // Cleared before the clock moves: the next wait may be set as soon as this one fires, and
    // clearing afterwards could wipe it out.
    setTimer.mockClear()
    if (wait === 60_000) GLOBAL.socketSrc = socketSrc
    vi.advanceTimersByTime(wait)
  }
  // Requests give up after a minute, too: the last wait may have begun only now.
  await eventually(async () => {
    vi.advanceTimersByTime(1000)
    expect(await open()).toBe(1)
  })

  const send = vi.spyOn(WebSocket.prototype, 'send')
  // Nine minutes of quiet must bring at least one ping. Its frame is JSON text, quotes included.
  vi.advanceTimersByTime(540_000)
  expect(send).toHaveBeenCalledWith('"ping"')

  inForeground.value = false
  await connections(0)
  inForeground.value = true
  await connections(1)
})

test.for([
  [
    'the home is shown again',
    async () => {
      openPage('/pages/common/aboutUs/aboutUs')
      await expect.element(page.top().getByRole('heading').first()).toBeVisible()
      goBack()
    },
  ],
  ['the user turns to another tab', () => button('设备').click()],
] as const)('a connection that has died without a word is replaced when %s', async ([, act]) => {
  await openApp(`${home}?page=task`, 'cleaner')
  await eventually(async () => expect(await tell({ command: '0x003', data1: [7] })).toBe(1))
  // Unlike a dropped connection, this one gives the app no sign that it has ended, so act() has to
  // bring about the replacement.
  await atServers((world, _, { forgetSockets }) => forgetSockets(world))
  await act()
  // The 8 in place of 7 shows that this message came over the new connection, as the store may
  // still hold the former one.
  await eventually(async () => expect(await tell({ command: '0x003', data1: [8] })).toBe(1))
  await eventually(() => expect(useCleaningStore().taskData).toMatchObject({ data1: [8] }))
})

test('the servers are asked for news anew when the cleaner works at another site', async () => {
  await openApp(`${home}?page=task`, 'cleaner')
  await eventually(async () => expect(await tell({ command: '0x003' })).toBe(1))
  const send = vi.spyOn(WebSocket.prototype, 'send')
  usePropertyStore().changeSiteId(105)
  await eventually(() => expect(send).toHaveBeenCalledWith(expect.stringContaining('0x003')))
})

test('an approved application is announced above any page, once', async () => {
  await openApp(home, 'cleaner')
  // Above the news only the home listens, so the push counts 1; the page of sites listens too,
  // which makes 2, and its announcement has a different button.
  for (const [path, sockets, yes] of [
    ['/pages/common/notice/news', 1, '确定'],
    [`/${organisation}`, 2, '前往'],
  ] as const) {
    openPage(path)
    await eventually(async () => expect(await tell(approvalBy('西溪湿地北门'))).toBe(sockets))
    await expect.element(text('西溪湿地北门站点审核通过，')).toBeVisible()
    await page.getByRole('button', { name: yes }).click()
    await expect.element(button('西溪湿地北门')).toHaveAttribute('aria-pressed', 'true')
    expect(text('西溪湿地北门站点审核通过，').query()).toBeNull()
    goBack(pageStack.length - 1)
    // The page that has closed no longer listens.
    await eventually(async () => expect(await tell({ command: '0x003' })).toBe(1))
  }
})

test('a connection lost below another page comes back with its own page', async () => {
  await openApp(home, 'cleaner')
  const listeners = (count: number) => eventually(async () => expect(await tell({ command: '0x003' })).toBe(count))
  await listeners(1)
  openPage(`/${organisation}`)
  await listeners(2)
  const send = vi.spyOn(WebSocket.prototype, 'send')
  // Frames that do not start with a command, such as pings, give an empty list and vanish in
  // flatMap; the others leave their code, for instance 0x002.
  const asked = () => send.mock.calls.flatMap(([frame]) => /^{"command":"(\w+)"/.exec(String(frame))?.[1] ?? [])
  // Some servers keep one for each session, and end the other.
  await atServers((world, _, { dropSockets }) => dropSockets(world))
  await listeners(1)
  usePropertyStore().changeSiteId(105)
  await listeners(1)
  // Only the page in front has asked so far; 0x001 follows once the home is in front again.
  expect(new Set(asked())).toEqual(new Set(['0x002']))
  goBack()
  await eventually(() => expect(asked()).toContain('0x001'))
})

test('devices of another site are not watched before their tab is in front', async () => {
  await openApp(home, 'cleaner')
  await button('设备').click()
  const loaded = async () => (await sentTo('/hardware/getBJFloorToHard')).length
  await eventually(async () => expect(await loaded()).toBe(1))
  await button('任务').click()
  const start = vi.spyOn(window, 'setInterval')
  usePropertyStore().changeSiteId(102)
  // The second load is awaited first, because the check for an absent interval would pass
  // trivially before the new site's devices were asked for.
  await eventually(async () => expect(await loaded()).toBe(2))
  expect(start).not.toHaveBeenCalledWith(expect.any(Function), 10_000)
  await button('设备').click()
  await eventually(() => expect(start).toHaveBeenCalledWith(expect.any(Function), 10_000))
})

test('what arrives by itself, too, says that the network is back', async () => {
  await openApp(home, 'cleaner')
  const notice = page.top().getByText('网络已断开')
  await expect.element(text('公共区域').first()).toBeVisible()
  await eventually(async () => expect(await tell({ command: '0x003' })).toBe(1))
  dispatchEvent(new Event('offline'))
  await expect.element(notice).toBeVisible()
  // No online event is sent: the pushed message alone must remove the notice.
  await tell({ command: '0x003' })
  await expect.element(notice).not.toBeInTheDocument()
})

test('a cleaner who has signed in on another phone learns it within a minute', async () => {
  // Faked before the app starts, so that the interval it sets is one the test can advance;
  // setTimeout stays real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openApp(home, 'cleaner')
  await inFront('状态')
  await trouble('/my/baseInfo', { body: { code: 104, err: '已在别处登录' } })
  vi.advanceTimersByTime(60_000)
  await expect.element(text('已在别处登录,请重新登录')).toBeVisible()
})

test('a cleaner whom no site has taken in is shown the way', async () => {
  await atServers(world => void world.of<Membership[]>('memberships').splice(0))
  await openApp(home, 'cleaner')
  await button('去加入站点').click()
  await eventually(() => expect(pageStack.at(-1)?.path).toBe(organisation))
})
