// What users find on the "mine" tab: their menu, their account, the way out.
import { afterEach, expect, test, vi } from 'vitest'
import { goBack, pageStack, topPage } from '@/framework/pages'
import { getStored, store } from '@/platform/storage'
import { useCommonStore, type MenuTile } from '@/store/modules/common'
import type { Account } from '../../sandbox/people/accounts'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  people,
  reloadApp,
  sentTo,
  trouble,
} from '../support/app'

afterEach(() => vi.restoreAllMocks())

const tile = (name: string) => page.top().getByRole('button', { name })
const text = (words: string) => page.getByText(words, { exact: true })
/**
 * Addresses in the stack have no leading slash but do include the query, so a wrong `siteId` would
 * be noticed.
 */
const leadsTo = (address: string) => eventually(() => expect(topPage.value?.address).toBe(address))
/**
 * Wraps the data in the envelope of a successful answer, code 0.
 */
const answer = (path: string, data: unknown) => trouble(path, { body: { code: 0, data } })

async function openMine(who: keyof typeof people) {
  await openApp('/pages/index/index', who)
  // The property manager's home opens with something that lies in front, and it must be put off
  // before the tab can be tapped.
  if (who === 'property') await text('稍后再看').click()
  await text('我').click()
}

/**
 * One group with orderType 2, the kind that this tab shows as the user's own. The empty url is
 * only a default; a row that brings one overrides it.
 */
const ownTiles = (...tiles: Partial<MenuTile>[]) =>
  answer('/myMenu/queryMyUserMenu', [{ name: '我的', orderType: 2, menuList: tiles.map(one => ({ url: '', ...one })) }])

// Agents see numbers: 150 is cut to 99+, while 0 and no count at all leave the bare name.
// Contracts show 1 in spite of an orderCount of 9, so their number comes from elsewhere. Property
// managers get a dot instead of a number. The last two rows have no count, and their dot hangs on
// the icon.
test.for([
  { who: 'agent', name: '工单', orderCount: 150, shown: '99+ 工单' },
  { who: 'agent', name: '工单', orderCount: 0, shown: '工单' },
  { who: 'agent', name: '工单', shown: '工单' },
  { who: 'agent', name: '合同', url: '/pages/common/contract/index', orderCount: 9, shown: '1 合同' },
  { who: 'property', name: '订单', orderCount: 7, shown: '订单', dot: true },
  { who: 'property', name: '订单', orderCount: 0, shown: '订单' },
  { who: 'agent', name: '处理', icon: 'icon-wodechuli1', shown: '处理', dot: true },
  { who: 'property', name: '消息', icon: 'icon-wodexiaoxi', shown: '消息', dot: true },
] as const)('$who sees "$shown" for $orderCount things behind a tile', async ({ who, shown, dot, ...one }) => {
  // The unknown icon keeps rows without one of their own from getting a dot by their icon.
  await ownTiles({ icon: 'no such icon', ...one })
  await openMine(who)
  await expect.element(tile(one.name)).toHaveAccessibleName(shown)
  // Rows without `dot` are checked as well: none may show there.
  expect(!!tile(one.name).element().querySelector('.van-badge--dot')).toBe(!!dot)
})

test('a group folds, and the choice of an order list is kept for that list', async () => {
  await openMine('agent')
  await expect.element(tile('客户管理')).toBeVisible()
  await tile('客户与合同').click()
  await expect.element(tile('客户管理')).not.toBeInTheDocument()
  await tile('代理订单').click()
  await leadsTo('pages/common/order/customer')
  // The order page is shared by several tiles. The icon of the tapped one tells it which list to
  // show.
  expect(useCommonStore().orderType).toBe('icon-dailidingdan')
})

test('who taps the tab finds the menu unfolded at once, and what they fold then stays so', async () => {
  await openMine('agent')
  await expect.element(tile('客户管理')).toBeVisible()
  // Lets the first answers arrive, so that only the answer held back below can still touch the
  // menu.
  await answered()
  await tile('客户与合同').click()
  await expect.element(tile('客户管理')).not.toBeInTheDocument()

  // With the answer held, unfolding has to happen at the tap itself and not when the menu arrives.
  const arrive = holdAnswer('post', '/myMenu/queryMyUserMenu')
  await text('我').click()
  await expect.element(tile('客户管理')).toBeVisible()
  await tile('客户与合同').click()
  // The menu comes after the user has folded the group. Unfolding it now would undo what they just
  // did.
  await arrive()
  await answered()
  await expect.element(tile('客户管理')).not.toBeInTheDocument()
})

test('a menu without a group of the user’s own leaves the former one', async () => {
  await openMine('agent')
  await expect.element(tile('客户管理')).toBeVisible()
  // The only group has orderType 1, so there is nothing for this tab. The former tiles must stay
  // instead of leaving it empty.
  await answer('/myMenu/queryMyUserMenu', [
    { name: '别的', orderType: 1, menuList: [{ name: '没有', icon: '', url: '' }] },
  ])
  await text('站点').click()
  await text('我').click()
  // The tile is visible all along, so the test first waits until the menu was really asked for
  // again.
  await eventually(async () =>
    expect(await atServers(world => world.requests.at(-1)?.path)).toBe('/myMenu/queryMyUserMenu'),
  )
  await expect.element(tile('客户管理')).toBeVisible()
})

const mall = 'pages/common/purchase'
test('who is no longer administrator loses the mark', async () => {
  await openMine('agent')
  await expect.element(text('管理员')).toBeVisible()
  // The app still remembers the administrator from before. After the reload, the answer of the
  // servers has to win over what was kept.
  await atServers(world => void (world.of<Account[]>('accounts').find(({ userId }) => userId === 3)!.roleType = 1))
  reloadApp()
  await text('我').click()
  await expect.element(text('管理员')).not.toBeInTheDocument()
})

// Company 9 is stored from earlier. With no company it is forgotten, with one the only choice
// replaces it, and with two it stays until the user has chosen on the next page.
test.for([
  { companies: 0, opens: `${mall}/index`, kept: undefined },
  { companies: 1, opens: `${mall}/index`, kept: { key: 1, value: '甲公司' } },
  { companies: 2, opens: `${mall}/chooseBuyCompany`, kept: { key: 9, value: '旧公司' } },
])('an agent who buys for $companies companies comes to $opens', async ({ companies, opens, kept }) => {
  // For one company, slice gives [1] and the list is key 1 with 甲公司, as the names are counted from
  // 0 and the keys from 1.
  const list = [1, 2].slice(0, companies).map(key => ({ key, value: ['甲公司', '乙公司'][key - 1] }))
  await answer('/mallGoodsOrder/getBuyCompany', list)
  await openMine('agent')
  store('buyCompany', { key: 9, value: '旧公司' })
  await tile('采购商城').click()
  await leadsTo(opens)
  expect(getStored('buyCompany')).toEqual(kept)
})

test('an agent who turns to another tab while the former company’s cart is emptied stays there', async () => {
  await answer('/mallGoodsOrder/getBuyCompany', [{ key: 1, value: '甲公司' }])
  await openMine('agent')
  store('buyCompany', { key: 9, value: '旧公司' })
  // Emptying the cart comes between storing the new company and opening the shop. Holding it gives
  // the user time to turn away.
  const emptied = holdAnswer('post', '/mallGoodsShopping/deleteMallGoodsShoppingAll')
  await tile('采购商城').click()
  await eventually(() => expect(getStored('buyCompany')).toMatchObject({ key: 1 }))
  await text('站点').click()
  await emptied()
  // The shop would be a second page in the stack. It must not open over a tab that the user went
  // to meanwhile.
  expect(pageStack).toHaveLength(1)
})

const site = (id: number) => ({ id, districtName: '' })
// One site goes straight to the shop, several have to be chosen from, and an empty list leads
// nowhere. Where `sites` is left out, the list is unknown and not empty, so the page for choosing
// opens. A closed shop is told of before the sites matter.
test.for([
  { open: 1, sites: [site(5)], opens: `${mall}/index?siteId=5` },
  { open: 1, sites: [site(5), site(6)], opens: `${mall}/selectSite` },
  { open: 1, sites: [], opens: 'pages/index/index' },
  { open: 1, opens: `${mall}/selectSite` },
  { open: 0, sites: [site(5)], opens: 'pages/index/index', told: '该功能当前未启用' },
])('a property manager with the sites $sites comes to $opens', async ({ open, sites, opens, told }) => {
  await answer('/mallGoodsShopping/checkOnlinePurchaseStatus', open)
  await openMine('property')
  // The home stores those that it finds.
  await eventually(() => expect(getStored('propertySites')).toBeDefined())
  // Done only after the home has stored its own list, which would otherwise write over the one of
  // this row.
  store('propertySites', sites)
  await tile('采购商城').click()
  if (told) await expect.element(text(told)).toBeVisible()
  await leadsTo(opens)
})

test('WeChat is bound with a code and released again; a refusal leaves it bound', async () => {
  // Plays the part of WeChat: the binding happens at the servers, and the app is not told.
  const bind = (weixinName?: string) =>
    atServers(
      (world, { userId, weixinName }) => {
        world.of<Account[]>('accounts').find(account => account.userId === userId)!.weixinName = weixinName
      },
      { userId: people.property as number, weixinName },
    )
  await openMine('property')
  await expect.element(tile('未绑定微信')).toBeVisible()
  const opener = tile('未绑定微信').element() as HTMLElement
  // Two clicks in a row from the DOM, without the waits of the locator, so the second comes before
  // any answer. Only one code may be asked for.
  opener.click()
  opener.click()
  await expect.element(page.getByRole('heading', { name: '微信绑定码' })).toBeVisible()
  await answered()
  expect(await sentTo('/my/getWeiXinBindCode')).toHaveLength(1)
  await bind('小王')
  await tile('查看绑定方法').click()
  await eventually(() => expect(document.querySelector('video')).not.toBeNull())
  // Kept before going back, because the element is out of the page afterwards and could not be
  // found again.
  const video = document.querySelector('video')!
  goBack()
  // What fails now concerns nobody any more.
  video.dispatchEvent(new Event('error'))
  await expect.element(page.getByRole('heading', { name: '微信绑定码' })).toBeVisible()
  await tile('复制绑定码').click()
  await expect.element(page.getByText('绑定码已复制')).toBeVisible()

  // The app was not reloaded since the binding, so it must have asked for the account again by
  // itself.
  await expect.element(tile('未绑定微信')).not.toBeInTheDocument()
  await tile('绑定微信').click()
  await expect.element(text('您已绑定微信: 小王')).toBeVisible()
  await trouble('/my/unBindWeiXin', { body: { code: 1, data: '' } })
  await tile('解绑').click()
  await expect.element(text('微信解绑失败')).toBeVisible()
  await answered()
  await trouble('/my/unBindWeiXin')
  // The tile still has its bound name after the refusal, and releasing can be tried again from
  // there.
  await tile('绑定微信').click()
  await tile('解绑').click()
  await expect.element(tile('未绑定微信')).toBeVisible()
})

test('an account that could not be fetched is asked for again, and meanwhile nothing is said of it', async () => {
  await trouble('/my/accountInfo', { status: 500 })
  await openMine('property')
  // Waiting for the mark first makes sure that the tab is drawn; otherwise the missing tile below
  // would prove nothing.
  await expect.element(text('管理员')).toBeVisible()
  // Unknown is not the same as unbound: until the account has been fetched, the tile must not
  // claim either.
  expect(tile('未绑定微信').query()).toBeNull()
  // Whether its owner is verified may be left out.
  await answer('/my/accountInfo', { weixinBindFlag: 0 })
  await text('站点').click()
  await text('我').click()
  await expect.element(tile('未绑定微信')).toBeVisible()
})

test('operation staff read about the app and sign out; only administrators manage accounts', async () => {
  await openMine('operation')
  // A locator looks anew at each use, so `entries` also finds the one that appears once the user
  // is administrator.
  const entries = page.top().getByRole('navigation').first().getByRole('button')
  await expect.element(entries.first()).toHaveTextContent('关于我们')
  expect(entries.all()).toHaveLength(2)
  useCommonStore().changeIsAdmin(true)
  await expect.element(entries.first()).toHaveTextContent('账号及权限管理')
  await text('退出登录').click()
  await page.getByRole('button', { name: '取消' }).click()
  // Taking back the question must leave the user signed in and where they were.
  expect(pageStack[0].path).toBe('pages/index/index')
  await text('退出登录').click()
  await page.getByRole('button', { name: '确定' }).click()
  await leadsTo('pages/login/login?type=logout')
  // Signing out empties the storage, so nothing of this user is left for the next one.
  expect(localStorage).toHaveLength(0)
})
