// The homes of agents: the one of their current site, and the one of all their sites.
import { expect, test } from 'vitest'
import { emit } from '@/framework/events'
import { goBack, openPage, topPage } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import { usePropertyStore } from '@/store/modules/property'
import type { Site } from '../../sandbox/sites/sites'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { changeSite } from '../support/sites'

const home = '/pages/index/index'
const statistics = '/firstPage/queryStatisticInfo'
/**
 * A function, so that every use asks page.top() again instead of keeping the page that was on top
 * at first.
 */
const title = () => page.top().getByRole('heading', { level: 1 }).first()

test('a site chosen quickly never shows the figures of the former one', async () => {
  await openApp(home, 'agent')
  await expect.element(page.top().getByText('732', { exact: true })).toBeVisible()
  const second = await changeSite({}, 102)
  // The delay keeps the figures of site 102 under way while the title changes already, which opens
  // the gap in which old figures could still stand.
  await trouble(statistics, { delay: 300 })
  emit('siteChange', { ...second })
  await expect.element(title()).toHaveTextContent('西湖断桥公园')
  // query() looks once and does not wait. A waiting check would also pass if 732 went away only
  // when the late answer came.
  expect(page.top().getByText('732', { exact: true }).query()).toBeNull()
  // Both answers are late; only the one about the last site counts.
  emit('siteChange', { ...(await changeSite({ visitorFlag: 0 }, 103)) })
  await expect.element(page.top().getByText('不支持该统计').first()).toBeVisible()
  await expect.element(title()).toHaveTextContent('湖滨银泰')
})

test('the home follows when its site is renamed or deleted, not when it is refused for a moment', async () => {
  await openApp(home, 'agent')
  await expect.element(title()).toHaveTextContent('武林广场地铁站')
  await changeSite({ districtName: '武林广场东站' })
  // The event says only that a site changed and carries no name, so the home has to fetch the new
  // one itself.
  emit('siteUpdata', { site: true })
  await expect.element(title()).toHaveTextContent('武林广场东站')
  // Leaves the home for another page and returns, which makes the home look at its site again. The
  // wait for `shown` keeps goBack from running before the other page has really opened.
  async function comeBack() {
    openPage('/pages/common/aboutUs/aboutUs')
    await eventually(() => expect(topPage.value?.shown).toBe(true))
    goBack()
  }
  // A refusal with code 1 looks much like a site that is gone. The home must tell the two apart by
  // asking for the list of sites.
  await trouble('/district/queryDistrictById', { body: { code: 1, err: '系统繁忙' } })
  await comeBack()
  // The old title is there all the time, so checking it at once would prove nothing. This request
  // shows that the home has dealt with the refusal.
  await eventually(async () => expect(await sentTo('/agent/selectDistricts')).toHaveLength(1))
  await expect.element(title()).toHaveTextContent('武林广场东站')
  // Called with a path alone, trouble() ends what was set for that path.
  await trouble('/district/queryDistrictById')
  // On another phone: this one sees it when the home comes back.
  await atServers(world => void world.of<Site[]>('sites').shift())
  await comeBack()
  await expect.element(title()).toHaveTextContent('西湖断桥公园')
  // With the first site gone, the next in the list takes its place, on the screen and in storage
  // alike.
  expect(getStored('currentSite')).toMatchObject({ id: 102 })
})

test('staff who look after no site read just that', async () => {
  // The rights of user 3, the agent, are emptied before the app opens, so that the home finds no
  // site at its first look.
  await atServers(world => void (world.of<Record<number, number[]>>('siteRights')[3] = []))
  await openApp(home, 'agent')
  await expect.element(page.top().getByText('暂无站点')).toBeVisible()
})

test('the feed is asked for as the servers read it', async () => {
  const frames: string[] = []
  const { send } = WebSocket.prototype
  // Replaced before the app opens, so that the very first frame is caught. It is a plain function
  // because an arrow function would not get the socket as `this`, which the real send needs.
  WebSocket.prototype.send = function (data) {
    // The test runner talks through sockets, too.
    if (String(data).startsWith('{"command"')) frames.push(String(data))
    send.call(this, data)
  }
  try {
    await openApp(home, 'agent')
    await eventually(() => expect(frames).toHaveLength(1))
    // Compared as text and not as parsed JSON, so the order of the keys and the unquoted number of
    // the site count, too.
    expect(frames[0]).toBe(`{"command":"0x009","uuid":"${useCommonStore().uuid}","districtId":101}`)
  } finally {
    // The prototype is shared by whatever else runs on this page, the test runner included, so it
    // is put back even when a check fails.
    WebSocket.prototype.send = send
  }
})

test('an agent who starts from an entry is asked at which site', async () => {
  // The name holds & and #, which would cut an address short if they were not encoded. The two
  // flags make the site one that the first entry has to turn down.
  await changeSite({ installType: 1, airdetectorFlag: 0, districtName: '甲&乙#1' }, 102)
  await openApp('/pages/agent/index', 'agent')
  const top = page.top()
  await expect.element(top.getByText('浙江洁云设备服务有限公司')).toBeVisible()
  expect(useCommonStore()).toMatchObject({ scanPer: true, paperSetPer: true })
  await top.getByRole('button', { name: '场所状态' }).click()
  await top.getByText('安居物业').click()
  await top.getByRole('button', { name: '甲&乙#1' }).click()
  await said('设备属于厕墙安装，不支持该功能')
  expect((await sentTo('/agent/selectSite'))[0].query).toEqual({ type: 'a_t_s' })

  // The url brings a query of its own. What the page adds must be joined to `from=a`, not put
  // behind a second question mark.
  openPage('/pages/agent/children/index/selectSite', {
    type: 'a_device',
    url: '/pages/common/device/index?from=a',
    districtId: 102,
  })
  // The group of the site that is marked stands open. Only the one tapped last counts.
  const former = holdAnswer('post', '/district/queryDistrictById')
  // The answer to this tap is the one held back, so the choice of site 101 is still open when site
  // 102 is tapped.
  await top.getByRole('button', { name: '武林广场地铁站' }).click()
  await top.getByRole('button', { name: '甲&乙#1' }).click()
  await eventually(() =>
    expect(topPage.value).toMatchObject({
      path: 'pages/common/device/index',
      query: { from: 'a', type: 'agent', name: '甲&乙#1', districtId: '102', propertyId: '1' },
    }),
  )
  // The answer about site 101 arrives only after the page for 102 has opened. It must not replace
  // 102 in the store, or the device page would work on the wrong site.
  await former()
  expect(usePropertyStore().siteInfo).toMatchObject({ id: 102 })

  // No url is given this time, so the page stays and the tapped site can be seen as marked.
  openPage('/pages/agent/children/index/selectSite', { type: 'a_device', districtId: 102 })
  await top.getByText('绿城服务').click()
  const other = top.getByRole('button', { name: '人民广场站' })
  await other.click()
  await expect.element(other).toHaveAttribute('aria-pressed', 'true')
  // The company above it stays as it was, and so does the place under the finger.
  await expect.element(top.getByRole('button', { name: '武林广场地铁站' })).toBeVisible()

  const tasks = '/pages/property/children/index/children/task/index'
  openPage('/pages/agent/children/index/selectSite', { type: 'a_t', url: tasks, districtId: 101 })
  await top.getByRole('button', { name: '武林广场地铁站' }).click()
  // The path of a page is kept without its leading slash, while openPage is given one.
  await eventually(() => expect(`/${topPage.value!.path}`).toBe(tasks))
  expect(getStored('taskObj')).toMatchObject({ districtId: 101, type: 'agent', name: '武林广场地铁站' })
})

test('the totals of all sites are asked for again with the menu, where they got lost', async () => {
  const totals = '/firstPage/queryStatisticByAgentId'
  await trouble(totals, { lost: true })
  await openApp('/pages/agent/index', 'agent')
  await expect.element(page.top().getByRole('button', { name: '场所状态' })).toBeVisible()
  // Waits until the first request is over. If the trouble ended sooner, that request might still
  // succeed, and the test would not show that the totals are asked for a second time.
  await answered()
  await trouble(totals)
  await page.top().getByRole('button', { name: '场所状态' }).click()
  await expect.element(page.top().getByText('安居物业')).toBeVisible()
  goBack()
  await expect.element(page.top().getByText('浙江洁云设备服务有限公司')).toBeVisible()
})
