// The home of agents, property managers and operation staff.
import { expect, test, vi } from 'vitest'
import { emit, listen, type AppEvents } from '@/framework/events'
import { goBack, pageStack, userGoesBack } from '@/framework/pages'
import { pageTable } from '@/pageTable'
import { useCommonStore, type MenuGroup } from '@/store/modules/common'
import type { Account } from '../../sandbox/people/accounts'
import type { Message } from '../../sandbox/people/messages'
import { answered, atServers, eventually, openApp, page, people, said, trouble } from '../support/app'

const home = '/pages/index/index'
const button = (name: string) => page.top().getByRole('button', { name, exact: true })

test.for([
  { who: 'agent', tabs: ['站点', '扫码', '我'] },
  { who: 'property', tabs: ['站点', '扫码', '我'] },
  { who: 'operation', tabs: ['故障', '扫码', '我'] },
] as const)('$who has the tabs $tabs and begins on the first', async ({ who, tabs }) => {
  await openApp(home, who)
  await expect.element(button(tabs[0])).toHaveAttribute('aria-current', 'page')
  // The menu of the home is a navigation as well, so the tab bar is the last one.
  const bar = page.top().getByRole('navigation').last()
  expect(
    bar
      .getByRole('button')
      .all()
      .map(tab => tab.element().textContent?.trim()),
  ).toEqual([...tabs])
  // Only for operation staff does the first page have pull set on its window.
  expect(!!pageStack[0].window.pull).toBe(who === 'operation')
})

test('an account without a role is told so and can sign out', async () => {
  await atServers((world, userId) => {
    const account = world.of<Account[]>('accounts').find(account => account.userId === userId)!
    // Taken away before the app starts, since the role decides which home is built.
    account.enterpriseType = undefined
  }, people.property)
  await openApp(home, 'property')
  await expect.element(page.getByText('该账号没有可用的功能，请联系管理员')).toBeVisible()
  await button('退出').click()
  await page.getByRole('button', { name: '确定' }).click()
  await eventually(() => expect(pageStack.map(({ path }) => path)).toEqual(['pages/login/login']))
})

test('whoever may not scan at the current site is told so', async () => {
  await trouble('/agent/getMenuList', { body: { code: 0, data: { menuList: [] } } })
  await openApp(home, 'agent')
  // Waits for the answers, because only a menu that has arrived without the entry for scanning
  // forbids it. One still on its way would lead to another outcome.
  await answered()
  await button('扫码').click()
  await expect.element(page.getByText('暂未开启该项权限，请联系管理员开通后重试。')).toBeVisible()
  expect(pageStack).toHaveLength(1)
})

test('as long as the site is on its way, who scans is told just that', async () => {
  // The request for the agent's site gets no answer at all, so the app stays without a site for
  // the whole test.
  await trouble('/agent/selectDefaultDistrict', { silent: true })
  await openApp(home, 'agent')
  await button('扫码').click()
  await said('尚未获取到站点，无法扫码')
})

test('each visit to the scan page gets one answer, and none that another page asked for', async () => {
  const answers: AppEvents['callbakcmsg'][] = []
  const stop = listen('callbakcmsg', answer => answers.push(answer))
  // Only the date is faked, so that each visit can be placed a second after the last. Timers go on
  // as usual.
  vi.useFakeTimers({ toFake: ['Date'] })
  await openApp(home, 'operation')
  await expect.element(button('扫码')).toBeVisible()
  // Clicking the element itself is immediate, so two clicks fall on the same moment of the faked
  // clock. They must open one page, not two.
  const scan = button('扫码').element() as HTMLElement
  const code = { no: '30010001', type: 'd2' }
  // Plays a scanner that reports the same code twice in a row. A visit may pass on only one answer
  // for it.
  const readTwice = () => [emit('sendNo', code), emit('sendNo', code)]

  for (const visits of [1, 2]) {
    vi.setSystemTime(Date.now() + 1000)
    scan.click()
    scan.click()
    await eventually(() => expect(pageStack).toHaveLength(2))
    readTwice()
    await eventually(() => expect(answers).toHaveLength(visits))
    // Asks for more steps than there are pages, which has to end at the home and not beyond it.
    goBack(5)
    await eventually(() => expect(pageStack[0].shown).toBe(true))
  }
  expect(answers[1]).toMatchObject({ ...code, allow: true, userType: 'operation', detail: { snCode: 'X1230100001' } })

  vi.setSystemTime(Date.now() + 1000)
  scan.click()
  await eventually(() => expect(pageStack).toHaveLength(2))
  goBack()
  await eventually(() => expect(pageStack[0].shown).toBe(true))
  // The scan page has been left, so these two readings must go unanswered. Any answer to them
  // would turn up in the check of the answers after the first two.
  readTwice()

  // The servers are still looking the code up when the user goes back and scans anew.
  await trouble('/hardware/checkBind', { delay: 300 })
  // The type serves as a mark here to tell the visits apart. The first is left while its code is
  // still being looked up; the second stays open, hence the break before going back. Only 'waits'
  // may come out, although both lookups are answered in the end.
  for (const visit of ['left early', 'waits']) {
    vi.setSystemTime(Date.now() + 1000)
    scan.click()
    await eventually(() => expect(pageStack).toHaveLength(2))
    emit('sendNo', { ...code, type: visit })
    if (visit === 'waits') break
    goBack()
    await eventually(() => expect(pageStack[0].shown).toBe(true))
  }
  await eventually(() => expect(answers.length).toBeGreaterThan(2))
  expect(answers.slice(2).map(({ type }) => type)).toEqual(['waits'])
  stop()
})

test('a dot on the last tab says that something waits to be read or handled', async () => {
  const dot = page.top().getByLabelText('有新内容')
  await openApp(home, 'agent')
  await expect.element(dot).toBeVisible()
  // The dot has two sources, unread messages and matters to be handled. Both must be emptied, or
  // either one would keep it lit.
  await atServers(world => {
    for (const message of world.of<Message[]>('messages')) message.status = 1
  })
  await trouble('/getMyMarks', { body: { code: 0, data: { toBeProcessed: 0, makeaCopyFor: 0 } } })
  await openApp(home, 'agent')
  // The query after this looks only once. Without waiting for data from the servers, the dot could
  // be missing just because nothing has arrived yet.
  await eventually(() => expect(useCommonStore().menuData).not.toEqual([]))
  expect(dot.query()).toBeNull()
})

test('no dot tells operation staff of messages that they have nowhere to read', async () => {
  await openApp(home, 'operation')
  await eventually(() => expect(useCommonStore().accountInfo.mobile).toBeTruthy())
  await button('我').click()
  await expect.element(page.top().getByText('登录账号')).toBeVisible()
  expect(page.top().getByLabelText('有新内容').query()).toBeNull()
})

test('an agent works on the site chosen at the head of the home', async () => {
  const site = page.top().getByRole('heading').first()
  await openApp(home, 'agent')
  await expect.element(site).toHaveTextContent('武林广场地铁站')
  await site.click()
  await page.top().getByPlaceholder('输入站点名称关键字').fill('西湖')
  await page.top().getByText('西湖断桥公园').click()
  // The list of sites is gone again once a site is picked, and the home is the only page left.
  await eventually(() => expect(pageStack).toHaveLength(1))
  await expect.element(site).toHaveTextContent('西湖断桥公园')
  await page.top().getByRole('button', { name: '设备', exact: true }).click()
  // The tile's address is completed with the chosen site, 102, so the page opened works on that
  // one and not on the site from the start.
  await eventually(() =>
    expect(pageStack.at(-1)).toMatchObject({
      path: 'pages/common/device/index',
      query: { urlType: 'agent', name: '设备', districtId: '102', propertyId: '1' },
    }),
  )
})

test("every tile that the servers offer leads to one of the app's pages", async () => {
  for (const who of ['agent', 'property'] as const) {
    await openApp(home, who)
    await eventually(() => expect(useCommonStore().menuData).not.toEqual([]))
    const urls = useCommonStore().menuData.flatMap((group: MenuGroup) => group.menuList!.map(({ url }) => url))
    // The servers' addresses begin with a slash and the keys of the table do not. Comparing the
    // unknown ones with an empty list names them when the test fails.
    expect(urls.filter(url => !pageTable.has(url!.slice(1)))).toEqual([])
  }
})

test('a tab comes back at the place where it was left', async () => {
  await openApp(home, 'agent')
  const scroller = document.querySelector('.page.top .content')!
  // Matches the end of the name, because the label of the dot may stand before it, which an exact
  // match would not find.
  const tab = (name: string) => page.top().getByRole('button', { name: new RegExp(`${name}$`) })
  await tab('我').click()
  await expect.element(page.top().getByText('客户管理')).toBeInTheDocument()
  scroller.scrollTop = 150
  // Scroll events are sent along with a frame, so two frames give the app time to note the
  // position before the tab is left.
  await new Promise(requestAnimationFrame)
  await new Promise(requestAnimationFrame)
  await tab('站点').click()
  // The other tab must be seen at 0 first. Otherwise the 150 below could simply be the old
  // position that nobody had touched.
  await eventually(() => expect(scroller.scrollTop).toBe(0))
  await tab('我').click()
  await eventually(() => expect(scroller.scrollTop).toBe(150))
})

test('the home is where "back" leaves the app', async () => {
  await openApp(home, 'agent')
  // Replaced by an empty function, as a real step back in the history would leave the page on
  // which the test itself runs.
  const leave = vi.spyOn(history, 'go').mockImplementation(() => {})
  userGoesBack()
  expect(leave).toHaveBeenCalled()
  expect(pageStack.map(({ path }) => path)).toEqual(['pages/index/index'])
  leave.mockRestore()
})
