/*
 * Plays the points and wallet pages against simulated servers, whose data the tests read and
 * replace through atServers. What a page loads as it opens has to be set before openApp; after
 * that a test acts through locators and compares what is visible with the requests that sentTo
 * lists. The helpers text, shows and button look in the top page, so the buttons of dialogs are
 * sought with page instead. Where answers must overlap, holdAnswer keeps one back until its
 * release function is called.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { emit } from '@/framework/events'
import { goBack, openPage, topPage } from '@/framework/pages'
import { getDate } from '@/utils'
import { atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'

// Without this the camera would stay replaced by a promise that never settles in the tests that
// follow.
afterEach(() => vi.restoreAllMocks())

const points = '/pages/common/integral/integral'
const ofCleaner = `${points}?districtId=101&weixinBindFlag=1&authenticationFlag=0`
/**
 * Exact matching keeps a short text such as "5" from being found inside "205". For a regular
 * expression the pattern alone decides.
 */
const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const shows = (words: string | RegExp) => expect.element(text(words)).toBeVisible()
const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
/**
 * The path of topPage has neither the leading slash nor the query of the address that was opened,
 * so expected paths are written without them.
 */
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(path))

interface Entry {
  userId: number
  memo: string
  createTime: number
  state: number
  point: number
}
/** Somebody has earned so much, and nothing before. */
const earned = (userId: number, point: number, createTime = Date.now()) =>
  atServers(
    (world, entry) => {
      const entries = world.of<Entry[]>('points')
      // The world's own array is changed in place, since a new one would not reach the servers.
      // The filter runs before splice empties the array, so the entries of other users survive
      // behind the new one: with entries of users 1, 11 and 1, a new one for 1 leaves [new, 11].
      entries.splice(0, entries.length, entry, ...entries.filter(({ userId }) => userId !== entry.userId))
    },
    { userId, point, createTime, state: 0, memo: '上班打卡' },
  )

test('points are exchanged once for each confirmation, as far as they reach', async () => {
  await earned(1, 205)
  await openApp(ofCleaner, 'cleaner')
  await shows('今日获得积分：+205')
  await button('立即兑换').first().click()
  await page.getByRole('button', { name: '确定兑换' }).click()
  await said('已提交兑换申请，10元话费将在24小时内到账')
  // The first offer costs 200 points, and 205 - 200 leaves 5. The second confirmation therefore
  // finds too few and is refused, which is why the list below has one record and not two.
  await shows('5')
  await button('立即兑换').first().click()
  await page.getByRole('button', { name: '确定兑换' }).click()
  await said('积分不足')

  await button('兑换记录 >').click()
  await shows('共1条记录')
  await atServers(world => world.happen('the exchange is done'))
  await page.top().getByRole('tab', { name: '已兑换' }).click()
  await shows('共4条记录')
  await button('日期').click()
  await page.getByRole('button', { name: '确认' }).click()
  await shows('共1条记录')
  // Cancelling the picker does more than close it: the day is dropped from the filter, and the
  // count goes back from 1 to 4.
  await button('日期').click()
  await page.getByRole('button', { name: '取消' }).click()
  await shows('共4条记录')
  // The last four requests belong to the four counts above: the opened list, the other tab, the
  // confirmed day and the cancelled one. Only the third may carry a date.
  const asked = await sentTo('/point/queryPointUse')
  expect(asked.slice(-4).map(({ body }) => body.date)).toEqual([
    undefined,
    undefined,
    getDate(Date.now(), 'date'),
    undefined,
  ])
})

test('money goes only to those who are known by name', async () => {
  await openApp('/pages/cleaning/index', 'cleaner')
  await page.top().getByRole('button', { name: /我$/ }).click()
  await shows('设置')
  // The scroller is taken while its page is still on top, because topPage changes with openPage.
  // It is scrolled away from 0 first, or the final check for 0 would prove nothing.
  const { scroller } = topPage.value!
  scroller.value!.scrollTo(0, 999)
  openPage(points, { districtId: 101, weixinBindFlag: 1, authenticationFlag: 0 })
  // The flags are those with which the first offer is exchanged in the test above. The fourth
  // offer also wants authenticationFlag, so being bound to WeChat is not enough for it.
  await button('立即兑换').nth(3).click()
  await expect.element(page.getByText('请先完成微信绑定和身份认证')).toBeVisible()
  await page.getByRole('button', { name: '立即前往' }).click()
  await isAt('pages/cleaning/index')
  expect(scroller.value!.scrollTop).toBe(0)
})

test('points for clocking in are collected at a device of the own site, others by tasks', async () => {
  const [own, other] = await atServers(world => {
    const labels = world.of<{ checkCode: string; snCode?: string }[]>('deviceLabels')
    const devices = world.of<{ snCode: string; districtId: number }[]>('devices')
    // A label knows only its device, and the device knows its site, so the two lists are joined by
    // snCode. A label without an snCode matches no device.
    const at = (site: number) =>
      labels.find(({ snCode }) => devices.some(one => one.snCode === snCode && one.districtId === site))!
    return [at(101), at(104)]
  })
  // Nothing is held before the camera.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockReturnValue(new Promise(() => {}))
  await openApp(ofCleaner, 'cleaner')
  // A locator is looked up anew at each click, so this one still works after the page has been
  // left and shown again.
  const collect = button('去领取').first()
  await collect.click()
  await isAt('pages/common/operScan/common-scan')
  goBack()
  await isAt('pages/common/integral/integral')
  // Another page's scan.
  openPage('/pages/common/operScan/common-scan')
  // Going back has ended the wait for a scan, so this code must not be looked up although it fits
  // the own site. The single request counted below is the one for the other site's device.
  emit('sendNo', { no: own.checkCode, type: 'd2' })
  goBack()
  await collect.click()
  await isAt('pages/common/operScan/common-scan')
  emit('sendNo', { no: other.checkCode, type: 'd2' })
  await said('当前设备不在您的管理范围，请与管理员联系')
  await isAt('pages/common/integral/integral')
  expect(await sentTo('/hardware/scannByCheckCode')).toHaveLength(1)
  // A device counts, whatever code it comes with.
  await trouble('/hardware/scannByCheckCode', { body: { code: 7, data: { snCode: own.snCode } } })
  await collect.click()
  await isAt('pages/common/operScan/common-scan')
  emit('sendNo', { no: own.checkCode, type: 'd2' })
  await isAt('pages/cleaning/children/scan/punchClock')
  await button(/^上班打卡/).click()
  await said('打卡成功！')
  goBack()
  await shows('已领完')
  await shows('今日获得积分：+5')
})

test('a manager sees the points of a cleaner, and can spend none', async () => {
  await earned(11, 77)
  await openApp(`${points}?userId=11&title=她的积分`, 'property')
  await shows('她的积分')
  await expect.element(page.top().getByText('77').first()).toBeVisible()
  await shows('10元话费200积分')
  // query() looks once and does not wait. The offer awaited above shows that the list has been
  // drawn, so a missing button is not merely a late one.
  expect(button('立即兑换').query()).toBeNull()
  expect(text('兑换记录 >').query()).toBeNull()
  await button('积分明细 >').click()
  await shows('+77')
})

test('a day that is chosen while another one loads shows its own points', async () => {
  const now = new Date()
  // Months count from 0, so 1 is February. Date would turn 29 February 2027 into 1 March 2027, a
  // month too far, whereas day 1 gives 1 February 2027.
  const isLeapDay = now.getMonth() === 1 && now.getDate() === 29
  // From a day that the other year doesn't have the wheels go to the first one of its month.
  const aYearAgo = new Date(now.getFullYear() - 1, now.getMonth(), isLeapDay ? 1 : now.getDate())
  await earned(1, 33)
  // This has to come before openApp, as the page asks for its log on opening. Only that first
  // answer is held: the one for the chosen day gets through before release().
  const release = holdAnswer('post', '/point/queryPointLog')
  await openApp('/pages/common/integral/integralDetails', 'cleaner')
  await button('日期').click()
  await page.getByRole('dialog').getByText(String(aYearAgo.getFullYear())).click()
  await earned(1, 44, aYearAgo.getTime())
  await page.getByRole('button', { name: '确认' }).click()
  await shows('+44')
  await release()
  await shows('+44')
})

test('a wallet shows the money of the city that is chosen, whatever answer comes late', async () => {
  await openApp('/pages/common/myWallet/index', 'agent')
  await shows('￥23000.00')
  const choose = async (from: string, city: string) => {
    // The button that opens the choice bears the name of the present city, so each call has to
    // start from the city that the last one chose.
    await button(from).click()
    await page.top().getByRole('button', { name: city }).last().click()
  }
  // The answer for 上海市 is held while 宁波市 is chosen and shown. Once released it must not put 500.00
  // under the name of 宁波市.
  const release = holdAnswer('post', '/account/getAccountInfo')
  await choose('杭州市', '上海市')
  await choose('上海市', '宁波市')
  await shows('未开通账户功能')
  await release()
  await shows('未开通账户功能')
  await choose('宁波市', '上海市')
  await shows('￥500.00')
  await button(/^活动金/).click()
  await shows('50.00')
  await expect.element(page.top().getByText('活动金发放').first()).toBeVisible()
  await button(/^变动明细/).click()
  await shows('活动金变动明细')
  await page.top().getByRole('tab', { name: '支出' }).click()
  await page.top().getByRole('tab', { name: '收入' }).click()
  await expect.element(page.top().getByText('活动金发放').last()).toBeVisible()
  // The 5 rows without a type are the wallet's own short list, and the 20 with an empty type the
  // full list as it opens. Then 支出 asks for type 1 and 收入 for type 0, with the chosen city going
  // along throughout.
  const asked = await sentTo('/account/getActivityDetails')
  expect(asked.map(({ body }) => [body.rows, body.type, body.city])).toEqual([
    [5, undefined, '上海市'],
    [20, '', '上海市'],
    [20, 1, '上海市'],
    [20, 0, '上海市'],
  ])
})
