/*
 * These tests drive the settings pages in the running app: which entries a role finds, the message
 * switches of the account and of single sites, and the mailboxes for bills. Each one opens a page,
 * taps as a user would and then compares what the page shows with what the simulated servers hold.
 * Answers are disturbed through trouble, which stays in force for its address until it is called
 * for that address again. The order of taps matters, because a test goes on with the site,
 * switches and mailboxes its earlier steps left.
 */
import { expect, test } from 'vitest'
import { getStored } from '@/platform/storage'
import { makeCurrent } from '@/store/lifecycle'
import { answered, atServers, eventually, openApp, page, said, sentTo, trouble } from '../support/app'

/**
 * Reads the servers' switches and gives, for each place, the titles of those that are off.
 * Switches that are on don't show up, so an empty list means that everything there is on.
 */
const pushes = () =>
  atServers(world => {
    type Entry = { title: string; checked: boolean; children?: Entry[] }
    // Children are looked at even when their parent is on. A parent that is on with one child off
    // gives just the child's title, and a parent that is off comes before its children.
    const off = (entries: Entry[]): string[] =>
      entries.flatMap(({ title, checked, children = [] }) => [...(checked ? [] : [title]), ...off(children)])
    const all = Object.entries(world.of<Record<string, Entry[]>>('pushes'))
    return Object.fromEntries(all.map(([place, entries]) => [place, off(entries)]))
  })

// The titles are compared as a whole list, so an additional entry or another order fails as well.
test.for([
  ['operation', ['推送设置']],
  ['agent', ['推送设置', '收货地址设置']],
  ['property', ['推送设置', '账单接收邮箱设置', '收货地址设置']],
] as const)('%s find %j among their settings', async ([role, titles]) => {
  await openApp('/pages/common/systemSetting/index', role)
  await eventually(() =>
    expect([...document.querySelectorAll('.page.top .van-cell__title')].map(cell => cell.textContent)).toEqual(titles),
  )
})

test("a site's switches are stored one by one, and for all sites at a tap", async () => {
  await openApp('/pages/common/systemSetting/specificSetting/index', 'property')
  makeCurrent({ id: 101, districtName: '武林广场地铁站' })
  await page.top().getByRole('switch', { name: '维修消息' }).click()
  await expect.element(page.getByText('设置成功')).toBeVisible()
  await page.top().getByText('站点消息').click()
  await page.top().getByRole('switch', { name: '缺纸提醒' }).click()
  // The first switch was tapped before the site tab was opened and lands under 2, the second under
  // 2-101 for site 101. The match ignores other places, but each list named here must be complete.
  await eventually(async () => expect(await pushes()).toMatchObject({ 2: ['维修消息'], '2-101': ['缺纸提醒'] }))

  await page.top().getByText('武林广场地铁站').click()
  await page.top().getByText('西湖断桥公园').click()
  const other = page.top().getByRole('switch', { name: '缺纸提醒' })
  await expect.element(page.top().getByText('西湖断桥公园')).toBeVisible()
  await expect.element(other).toBeChecked()
  // The other sites get what was switched last, too, though it is still on its way.
  await trouble('/userManagement/updatePushState', { delay: 200 })
  await page.top().getByRole('switch', { name: '用户上报' }).click()
  await page.top().getByText('将当前设置应用于全部站点').click()
  await eventually(async () => expect(await pushes()).toMatchObject({ '2-101': ['用户上报'], '2-102': ['用户上报'] }))
})

test("a site's switches never stand under another site's name", async () => {
  await openApp('/pages/common/systemSetting/specificSetting/index', 'property')
  makeCurrent({ id: 101, districtName: '武林广场地铁站' })
  await page.top().getByText('站点消息').click()
  const entry = page.top().getByRole('switch', { name: '缺纸提醒' })
  await expect.element(entry).toBeVisible()
  // The failure is set only after the first site's switches have been seen, so that there are old
  // switches which could wrongly stay on the page.
  await trouble('/userManagement/getPushStateByDistrictId', { status: 500 })
  await page.top().getByText('武林广场地铁站').click()
  await page.top().getByText('西湖断桥公园').click()
  await expect.element(page.top().getByText('加载失败')).toBeVisible()
  // The query looks once without waiting. That is enough here, because the failed load is already
  // on show.
  expect(entry.query()).toBeNull()
})

test('a switch shows what the servers hold, and the sites of the settings move nothing else', async () => {
  await openApp('/pages/common/systemSetting/specificSetting/index', 'agent')
  makeCurrent({ id: 101, districtName: '武林广场地铁站', installType: 0, airdetectorFlag: 1 })
  // Kept to compare at the end: choosing a site within the settings must not change the site
  // stored for the rest of the app.
  const before = getStored('currentSite')
  const update = '/userManagement/updatePushState'
  // Code 1 is a refusal by the servers. The switch was on, so it has to be on again once the
  // reason is shown.
  await trouble(update, { body: { code: 1, err: '没有权限' } })
  const orders = page.top().getByRole('switch', { name: '工单消息' })
  await orders.click()
  await expect.element(page.getByText('没有权限')).toBeVisible()
  await expect.element(orders).toBeChecked()
  await answered()
  await trouble(update)
  await orders.click()
  await expect.element(orders).not.toBeChecked()
  await answered()
  // Here the servers carry out the change and only the answer is missing. The switch was off
  // before this tap, so it must end up on in spite of the network message.
  await trouble(update, { lost: true })
  await orders.click()
  await said('网络连接异常，请确保网络良好')
  await expect.element(orders).toBeChecked()

  await page.top().getByText('站点消息').click()
  await page.top().getByText('武林广场地铁站').click()
  await page.top().getByText('西湖断桥公园').click()
  await expect.element(page.top().getByRole('switch').first()).toBeVisible()
  expect(getStored('currentSite')).toEqual(before)
})

test('a mailbox is bound, confirmed from its mail and removed', async () => {
  await openApp('/pages/common/systemSetting/emailSetting', 'property')
  await page.top().getByText('+添加邮箱').click()
  const address = page.top().getByPlaceholder('请输入邮箱')
  // An address without a dot in its domain is refused in the form, and the same field is then
  // filled again.
  await address.fill('new@example')
  await page.top().getByRole('button', { name: '确定' }).click()
  await expect.element(page.top().getByText('输入格式不正确，请检查并重新输入！')).toBeVisible()
  await address.fill('new@example.com')
  await page.top().getByRole('button', { name: '确定' }).click()
  await page.top().getByRole('button', { name: '好的' }).click()
  await expect.element(page.top().getByText('new@example.com')).toBeVisible()

  // A mailbox that was confirmed meanwhile says so, and one asks for a mail only once a minute.
  const again = page.top().getByRole('button', { name: '重新认证' })
  await again.first().click()
  await page.top().getByRole('button', { name: '好的' }).click()
  await expect.element(again.first()).toHaveTextContent(/重新认证\(\d\ds\)/)
  // This tap falls within the running minute, so the servers must still have seen a single
  // request.
  await again.first().click()
  expect(await sentTo('/mallBillMail/againVerification')).toHaveLength(1)
  // The page is not told of the confirmation. It has to find out while the other mailbox is
  // removed, after which no mailbox may be marked 未验证.
  await atServers(world => world.happen('the mailbox owner confirms'))
  await page.top().getByRole('button', { name: 'caiwu@example.com的操作' }).click()
  await page.getByRole('dialog').getByText('删除', { exact: true }).click()
  await page.top().getByRole('button', { name: '确认' }).click()
  await expect.element(page.top().getByText('caiwu@example.com')).not.toBeInTheDocument()
  await expect.element(page.top().getByText('未验证')).not.toBeInTheDocument()

  // The mailbox is stored although the answer is lost. Leaving the dialog by 取消 must therefore
  // still bring the new address into the list.
  await trouble('/mallBillMail/addMail', { lost: true })
  await page.top().getByText('+添加邮箱').click()
  await address.fill('another@example.com')
  await page.top().getByRole('button', { name: '确定' }).click()
  await said('网络连接异常，请确保网络良好')
  await page.top().getByRole('button', { name: '取消' }).click()
  await expect.element(page.top().getByText('another@example.com')).toBeVisible()
})
