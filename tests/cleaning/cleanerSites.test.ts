/*
 * Works through the page on which a cleaner chooses, saves, applies for and leaves sites, with
 * sandbox servers that hold the memberships. openSites starts the app with site 101 chosen; the
 * tests then tap through the page and compare the screen with the property store or with the
 * current membership at the servers. Answers that are late, lost or not JSON are arranged before
 * the tap they should disturb, to show that the user's choice outlives them.
 */
import { expect, test } from 'vitest'
import { openPage, pageStack } from '@/framework/pages'
import { useCommonStore } from '@/store/modules/common'
import { usePropertyStore } from '@/store/modules/property'
import type { Membership } from '../../sandbox/people/memberships'
import { answered, atServers, eventually, holdAnswer, openApp, page, reloadApp, sentTo, trouble } from '../support/app'

const button = (name: string) => page.top().getByRole('button', { name })
const memberships = () => atServers(world => world.of<Membership[]>('memberships'))
/**
 * Gives undefined when user 1 has no current membership.
 */
const currentSite = async () => (await memberships()).find(({ userId, current }) => userId === 1 && current)?.districtId
async function openSites() {
  await openApp('/pages/cleaning/children/mine/children/organManage?districtNumber=600101', 'cleaner')
  await expect.element(button('武林广场地铁站')).toHaveAttribute('aria-pressed', 'true')
}
const shows = (words: string) => expect.element(page.getByText(words)).toBeVisible()

test('a cleaner goes to work at another site, and the next start knows what it offers', async () => {
  await openSites()
  await button('西溪湿地北门').click()
  await button('保存').click()
  await shows('登录站点已切换')
  expect(await currentSite()).toBe(106)
  // The stores are read right after the restart, without waiting, so the site and what it offers
  // must be there before a list has been loaded.
  reloadApp()
  expect(usePropertyStore().siteId).toBe(106)
  expect(useCommonStore()).toMatchObject({ installType: 1, airdetectorFlag: 0 })

  // Of the next one the list may not say how its devices are hung.
  await atServers(world =>
    Object.assign(
      world.of<{ id: number }[]>('sites').find(({ id }) => id === 102)!,
      { installType: null },
    ),
  )
  await openSites()
  await button('西湖断桥公园').click()
  await button('保存').click()
  await shows('登录站点已切换')
  // Site 106 left installType at 1. The null of site 102 must turn into 0, or the cleaner would
  // carry the former site's value along.
  expect(useCommonStore().installType).toBe(0)
})

test('a site number that was typed is never taken for the chosen site', async () => {
  await openSites()
  await button('+ 添加').click()
  await page.getByPlaceholder('输入要申请加入的站点编号').fill('999')
  await button('申请加入').click()
  await shows('站点编号不存在')
  await expect.element(button('武林广场地铁站')).toHaveAttribute('aria-pressed', 'true')

  // An answer that is not JSON gives the page no reason to show, so it falls back on words of its
  // own, which differ from those above.
  await trouble('/app/existOrgan', { body: '<html>502</html>' })
  await button('+ 添加').click()
  await page.getByPlaceholder('输入要申请加入的站点编号').fill('999')
  await button('申请加入').click()
  await shows('站点号不存在')
  await button('西湖断桥公园').click()
  await button('保存').click()
  await eventually(async () => expect(await currentSite()).toBe(102))
})

test('who typed a number that no site has can leave without a question', async () => {
  await openApp('/pages/cleaning/index', 'cleaner')
  openPage('/pages/cleaning/children/mine/children/organManage', { districtNumber: '600101' })
  await button('+ 添加').click()
  await page.getByPlaceholder('输入要申请加入的站点编号').fill('999')
  await button('申请加入').click()
  await shows('站点编号不存在')
  // This is the browser's own way back; ending with one page in the stack proves that no question
  // held the user up.
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))
})

test('an application waits for its approval, which shows at once', async () => {
  await openSites()
  await button('+ 添加').click()
  await button('申请加入').click()
  await shows('输入要申请加入的站点编号')
  await page.getByPlaceholder('输入要申请加入的站点编号').fill('600104')
  await button('申请加入').click()
  await shows('申请已提交，请耐心等待')
  await button('审核中').click()
  await shows('尚未通过审核的站点不可选择')

  await atServers(world => world.happen('the manager approves'))
  await shows('城站火车站站点审核通过，')
  await page.getByRole('button', { name: '前往' }).click()
  await button('城站火车站').click()
  await expect.element(button('城站火车站')).toHaveAttribute('aria-pressed', 'true')
})

async function applyForSite() {
  await openSites()
  await button('+ 添加').click()
  await page.getByPlaceholder('输入要申请加入的站点编号').fill('600104')
  await button('申请加入').click()
  await expect.element(button('审核中')).toBeVisible()
}

test('who goes to a new site is not kept at the former one by a list that is late', async () => {
  await applyForSite()
  // The hold starts after the application was sent, so it catches the list wanted once the
  // approval has come, not the one before it.
  const arrive = holdAnswer('get', '/app/queryOrgans')
  await atServers(world => world.happen('the manager approves'))
  await page.getByRole('button', { name: '前往' }).click()
  // The point lies 5 pixels inside the corner of 保存. A .blocker found there covers the button, so
  // the former site cannot be saved by a tap while the list is still out.
  const { x, y } = button('保存').element().getBoundingClientRect()
  await eventually(() => expect(document.elementFromPoint(x + 5, y + 5)?.closest('.blocker')).toBeTruthy())
  await arrive()
  await expect.element(button('城站火车站')).toHaveAttribute('aria-pressed', 'true')
  await button('保存').click()
  await shows('登录站点已切换')
  expect(await currentSite()).toBe(104)
})

test('the list that a new site needs is asked for again when it was lost', async () => {
  await applyForSite()
  await trouble('/app/queryOrgans', { lost: true })
  await atServers(world => world.happen('the manager approves'))
  await expect.element(page.getByRole('button', { name: '前往' })).toBeVisible()
  // The lost request has to be over before the trouble ends; then the tap on 前往 must lead to a new
  // request for the list.
  await answered()
  await trouble('/app/queryOrgans')
  await page.getByRole('button', { name: '前往' }).click()
  await expect.element(button('城站火车站')).toHaveAttribute('aria-pressed', 'true')
})

test('the phone follows the site that was saved, whatever the list does meanwhile', async () => {
  await openSites()
  // The 300 ms keep the saving under way while 添加 is tapped, so its answer arrives on a page that
  // has moved on.
  await trouble('/app/saveOrgan', { delay: 300 })
  await button('西湖断桥公园').click()
  await button('保存').click()
  await button('+ 添加').click()
  await shows('登录站点已切换')
  expect(usePropertyStore().siteId).toBe(102)
})

// A refusal with a code shows its own err; a body that cannot be read as JSON shows the general
// words.
test.for([
  ['系统繁忙', { code: 1, err: '系统繁忙' }],
  ['加载失败', '<html>502</html>'],
] as const)('a list that could not be had (%s) is not said to be empty', async ([told, body]) => {
  await trouble('/app/queryOrgans', { body })
  await openApp('/pages/cleaning/children/mine/children/organManage', 'cleaner')
  await shows(told)
  expect(page.getByText('您还没有加入站点').query()).toBeNull()
  await trouble('/app/queryOrgans')
  await button('重新加载').click()
  await expect.element(button('武林广场地铁站')).toBeVisible()
})

test('a cleaner leaves a site after saying so twice', async () => {
  const sites = async () => (await memberships()).map(({ districtId }) => districtId)
  await openSites()
  const remove = page.top().getByRole('listitem').filter({ hasText: '湖滨银泰' }).getByLabelText('删除')
  await remove.click()
  await page.getByRole('button', { name: '取消' }).click()
  expect(await sites()).toContain(103)
  await remove.click()
  await page.getByRole('button', { name: '确定' }).click()
  await shows('删除成功')
  expect(await sites()).not.toContain(103)
  // The locator is searched afresh at each use, so the same one that was clicked can show that the
  // entry has gone.
  await expect.element(remove).not.toBeInTheDocument()
})

test.for<[status: 0 | 1 | 2 | undefined, told: string]>([
  [undefined, '您还没有加入站点'],
  [0, '您的站点申请正在审核中'],
  [1, '请选择站点'],
  [2, '您的站点申请未通过审核'],
])('who works nowhere, with a membership of status %s, is told "%s"', async ([status, told]) => {
  await atServers((world, status) => {
    const all = world.of<Membership[]>('memberships')
    const left: Membership[] = status === undefined ? [] : [{ userId: 1, districtId: 102, status, current: false }]
    // Replaces the content but keeps the array itself, so whatever else refers to it sees the new
    // list.
    all.splice(0, all.length, ...left)
  }, status)
  await openApp('/pages/cleaning/index', 'cleaner')
  await expect.element(page.top().getByText(told, { exact: true })).toBeVisible()
  // Without a site they would be refused in other words.
  expect(await sentTo('/toilet/statisStatus')).toEqual([])
})
