// The mall's cart shows what the servers hold, whatever became of a change.
import { AxiosError } from 'axios'
import { beforeEach, expect, test, vi } from 'vitest'
import { client } from '@/common/commonRequest'
import { openPage, topPage, userGoesBack } from '@/framework/pages'
import { getStored, store } from '@/platform/storage'
import { pinia } from '@/store'
import { forgetSession } from '@/store/lifecycle'
import { useShopCartStore, type CartLine } from '@/store/modules/shopCart'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  said,
  sentTo,
  signInAs,
  trouble,
} from '../support/app'

/**
 * Made from the app's own pinia, so this is the very cart that the page shows, and tests may read
 * it or call it directly.
 */
const cart = useShopCartStore(pinia)
const changing = '/mallGoodsShopping/changeMallGoodsShoppingAmount'
const looking = '/mallGoodsShopping/queryMallGoodsShopping'

const top = page.top()
const button = (name: string | RegExp) => top.getByRole('button', { name, exact: typeof name === 'string' })
const number = top.getByRole('spinbutton').first()
const shown = () => cart.skus.map(({ skuNo, count }) => `${skuNo} × ${count}`)
/**
 * Written in the same form and order as shown(), so that the two lists can be compared as they
 * are.
 */
const held = () =>
  atServers(world => world.of<CartLine[]>('cartLines').map(({ skuNo, count }) => `${skuNo} × ${count}`))
/**
 * Both checks are needed. Cart and servers also agree before a change has begun, so equality alone
 * would pass too early, and the first line alone would say nothing of the servers. They are
 * repeated until the change has gone through.
 */
const isAsHeld = (first: string) =>
  eventually(async () => {
    expect(shown()[0]).toBe(first)
    expect(await held()).toEqual(shown())
  })

const rolls = 'SKU1-双层 600 米'
const soap = 'SKU3-5 升'

beforeEach(async () => {
  vi.restoreAllMocks()
  // The cart is opened on top of another page, so that a test can go back from it. Waiting for 12
  // makes sure that the lines are loaded before a test acts.
  await openApp('/pages/common/contract/index', 'agent')
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  await expect.element(number).toHaveValue('12')
})

// Only what the servers did decides the number. A change whose answer is lost has still been made,
// so it ends at 13; after an error or a refusal the tapped 13 has to go back to 12.
test.for([
  ['arrives', {}, 13],
  ['is made, but its answer lost', { lost: true }, 13],
  ['fails', { status: 500 }, 12],
  ['is refused', { body: { code: 1, err: '每天限购 9 件' } }, 12],
] as const)('a new number that %s ends as the servers hold it', async ([, way, count]) => {
  await trouble(changing, way)
  await button('增加').first().click()
  await isAsHeld(`${rolls} × ${count}`)
  await expect.element(number).toHaveValue(String(count))
})

test('a deleted line is gone, also when the answer was lost, and the emptied cart likewise', async () => {
  await trouble('/mallGoodsShopping/deleteMallGoodsShopping', { lost: true })
  await button('删除').first().click()
  await isAsHeld(`${soap} × 4`)
  await trouble('/mallGoodsShopping/deleteMallGoodsShoppingAll', { lost: true })
  await button('清空').click()
  await page.getByRole('button', { name: '确认' }).click()
  await expect.element(top.getByText('购物车空空如也~')).toBeVisible()
  expect(await held()).toEqual([])
})

test('numbers arrive as they were tapped, and no earlier look takes them back', async () => {
  // This look starts before the taps and is released after them. Taking its answer as it is would
  // put the old 12 over the new number.
  const look = holdAnswer('post', looking)
  const before = cart.refresh()
  // The delay keeps the first change under way while the next taps come, so the later ones have to
  // queue. They go out one by one as 13, 14 and 15.
  await trouble(changing, { delay: 100 })
  for (let tap = 0; tap < 3; tap++) await button('增加').first().click()
  await look()
  await expect.element(number).toHaveValue('15')
  await before
  await isAsHeld(`${rolls} × 15`)
  expect((await sentTo<{ count: number }>(changing)).map(({ body }) => body.count)).toEqual([13, 14, 15])
})

test('a change without an answer holds the cart up for ten seconds, and then it shows what is held', async () => {
  // The real function is taken before the spy replaces it, or the mock would call itself. Limits
  // of up to 10 seconds shrink to 100 ms and longer ones stay: 10,000 becomes 100, while 15,000 is
  // kept.
  const { timeout } = AbortSignal
  vi.spyOn(AbortSignal, 'timeout').mockImplementation(ms => timeout.call(AbortSignal, ms > 10_000 ? ms : 100))
  await trouble(changing, { silent: true })
  await button('增加').first().click()
  await isAsHeld(`${rolls} × 12`)
})

test('what waits behind a change does not go out in the name of the next user', async () => {
  // With the answer to 13 held, the second tap's 14 has to wait in the queue. Forgetting the
  // session must drop it, or it would be sent once 13 is answered, with the next user signed in.
  const arrive = holdAnswer('post', changing)
  for (let tap = 0; tap < 2; tap++) await button('增加').first().click()
  forgetSession()
  await signInAs('property')
  await arrive()
  await answered()
  expect((await sentTo<{ count: number }>(changing)).map(({ body }) => body.count)).toEqual([13])
})

test('who got no answer to a change is not held for the look that follows', async () => {
  await trouble(changing, { status: 500 })
  const look = holdAnswer('post', looking)
  // The look is released only after this line, so a rejection that waited for it would never come
  // and the test would hang here.
  await expect(cart.SET_SKU_NUM(cart.skus[0], 13)).rejects.toBeUndefined()
  await look()
  await isAsHeld(`${rolls} × 12`)
})

// The number in the cart is 12, and a step ignores what was typed: 12 + 1 = 13 and 12 - 1 = 11,
// not one less than 999999999.
test.for([
  ['', '增加', 13],
  ['999999999', '减少', 11],
] as const)('a step after a typed "%s" begins at the number in the cart', async ([typed, step, count]) => {
  await number.fill(typed)
  await button(step).first().click()
  await isAsHeld(`${rolls} × ${count}`)
  await expect.element(number).toHaveValue(String(count))
})

// The range is 2 to 999 in whole numbers: 1 and 1000 lie just outside it, and 2.5 lies within but
// is not whole. The typed text stays in the field, so that it can be mended.
test.for(['', '1', '2.5', '1000'])('a typed "%s" is not stored, and holds the order up until mended', async typed => {
  await top.getByRole('checkbox', { name: '选择' }).first().click()
  await number.fill(typed)
  await expect.element(number).toHaveValue(typed)
  await button('结算 ( 1 )').click()
  await said('请输入2~999之间的数字')
  expect([await sentTo(changing), topPage.value?.path]).toEqual([[], 'pages/common/purchase/shopCart'])
  // The click below is made by script and leaves the focus in the field. The 20 must therefore
  // reach the servers without the field being left first.
  await number.fill('20')
  // The field keeps the keyboard.
  ;(button('结算 ( 1 )').element() as HTMLElement).click()
  await eventually(() => expect(topPage.value?.path).toBe('pages/common/purchase/placeOrderForAgent'))
  await isAsHeld(`${rolls} × 20`)
})

test('a typed number that cannot be had holds up no other goods', async () => {
  // The bad number stands in the first line while only the second is ticked, so the checkout has
  // to look at the chosen lines alone.
  await number.fill('1')
  await top.getByRole('checkbox', { name: '选择' }).nth(1).click()
  await button('结算 ( 1 )').click()
  await eventually(() => expect(topPage.value?.path).toBe('pages/common/purchase/placeOrderForAgent'))
})

test('what was chosen stays so, and goes to the checkout only as it was seen', async () => {
  await top.getByRole('checkbox', { name: '选择' }).first().click()
  userGoesBack()
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  await trouble(changing, { body: { code: 1, err: '每天限购 9 件' } })
  // The checkout is tapped while the change is still open, so it has to wait for the outcome. As
  // the change is refused, the page stays and the message names the goods.
  const refuse = holdAnswer('post', changing)
  await button('增加').first().click()
  await button('结算 ( 1 )').click()
  await refuse()
  await said('大盘卷纸 双层 600 米：每天限购 9 件')
  await expect.element(button('结算 ( 1 )')).toBeEnabled()
  expect(topPage.value?.path).toBe('pages/common/purchase/shopCart')
  // The number now changes at the servers behind the cart's back. The next tap finds the
  // difference and only shows 20; the tap after that goes on, since 20 has been seen. With void
  // the callback returns nothing.
  await atServers(world => void (world.of<CartLine[]>('cartLines')[0].count = 20))
  await button('结算 ( 1 )').click()
  await said('商品价格或数量有变动，请核对')
  await expect.element(number).toHaveValue('20')
  await button('结算 ( 1 )').click()
  await eventually(() => expect(topPage.value?.path).toBe('pages/common/purchase/placeOrderForAgent'))
})

test('a cart is there as a whole, however many lines come at a time', async () => {
  await atServers(world => {
    const lines = world.of<object[]>('cartLines')
    // Each copy gets an id of its own, so the lines are not taken for one another. With the 4
    // there already this makes 124, more than the 100 rows of one page.
    lines.push(...Array.from({ length: 120 }, () => ({ ...lines[0], id: world.nextId() })))
  })
  await cart.refresh()
  expect(cart.skus).toHaveLength(124)
  const all = Array.from({ length: 130 }, (_, id) => ({ id, status: 1 }))
  // An answer may also bring more than was asked for: 130 lines at once must end as 130, neither
  // cut at 100 nor counted twice.
  await trouble(looking, { body: { code: 0, rows: all } })
  await cart.refresh()
  expect(cart.skus).toHaveLength(130)
})

// With 99 of 100 possible lines the first page must be the last, so the failed second one does not
// matter. A full page of 100 may have more behind it, so the refresh fails and the 4 old lines
// stay.
test.for([
  [99, true],
  [100, false],
] as const)(
  'the first two pages come together; of %i lines the first is all without the second: %s',
  async ([count, isAll]) => {
    const rows = Array.from({ length: count }, (_, id) => ({ id, status: 1 }))
    const { post } = client
    const asked: number[] = []
    // The first page is answered only after the second was asked for. If the pages were fetched
    // one after the other, this would wait in vain.
    vi.spyOn(client, 'post').mockImplementation(async (url, body) => {
      const { page } = body as { page: number }
      asked.push(page)
      if (page === 2) throw new AxiosError()
      // The first waits for the second.
      await eventually(() => expect(asked).toEqual([1, 2]))
      return Object.assign((await post(url, body)) as object, { data: { code: 0, rows } }) as never
    })
    expect(await cart.refresh()).toBe(isAll)
    expect(cart.skus).toHaveLength(isAll ? count : 4)
  },
)

test('another buying company begins with an empty cart, if the servers empty it', async () => {
  expect(await cart.SET_BUY_COMPANY({ key: 1, value: '甲' })).toBe(false)
  // Keys are compared without regard to their type, so "1" is the same company as 1 and the cart
  // keeps its lines.
  expect(await cart.SET_BUY_COMPANY({ key: '1', value: '甲' })).toBe(false)
  await trouble('/mallGoodsShopping/deleteMallGoodsShoppingAll', { status: 500 })
  expect(await cart.SET_BUY_COMPANY({ key: 2, value: '乙' })).toBe(false)
  expect(cart.skus).toHaveLength(4)
  // Called without a way to fail, this lifts the trouble set above, so the emptying now succeeds.
  // Only then is the result true and the cart empty in the app and at the servers alike.
  await trouble('/mallGoodsShopping/deleteMallGoodsShoppingAll')
  expect(await cart.SET_BUY_COMPANY({ key: 3, value: '丙' })).toBe(true)
  expect([cart.skus, await held(), getStored('buyCompany')]).toEqual([[], [], { key: 3, value: '丙' }])
})

test('an agent has a cart of their own company and one for each customer, and the next user none of them', async () => {
  // The first two pages are asked for together, so the page number of the last request is left
  // out. toEqual passes over keys that are undefined.
  const lastAsked = async () => ({ ...(await sentTo(looking)).at(-1)!.body, page: undefined })
  store('buyCompany', { key: 7 })
  await cart.refresh()
  expect(await lastAsked()).toEqual({ rows: 100, userId: '', districtId: '101', buyCompanyId: 7 })
  // A customer's cart is asked for by userId and without buyCompanyId. This customer has no lines,
  // so the agent's own 4 must not remain on show; an empty userId brings them back.
  await cart.refresh({ districtId: 101, userId: 2 })
  expect(await lastAsked()).toEqual({ rows: 100, userId: 2, districtId: 101 })
  expect(cart.skus).toEqual([])
  await cart.refresh({ districtId: 101, userId: '' })
  expect(cart.skus).toHaveLength(4)
  forgetSession()
  expect([cart.skus, cart.customerInfo, cart.isDaikeOrder]).toEqual([[], {}, false])
})
