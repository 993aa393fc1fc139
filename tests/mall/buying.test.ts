// From the catalogue to the order: whoever buys ends with one order or none, and knows which.
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { pinia } from '@/store'
import { useShopCartStore } from '@/store/modules/shopCart'
import type { MallOrder } from '../../sandbox/mall/order'
import type { Sku } from '../../sandbox/mall/goods'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  reloadApp,
  said,
  sentTo,
  trouble,
} from '../support/app'
import { addressKnown } from '../support/checkout'

const top = page.top()
/**
 * A string must match the whole name, so "下单" cannot hit a button that merely contains it, while a
 * pattern such as /^结算/ may leave the changing count open.
 */
const button = (name: string | RegExp) => top.getByRole('button', { name, exact: typeof name === 'string' })
/**
 * The same words may stand on the page several times, and a locator that finds more than one
 * element fails, hence the first.
 */
const shows = (words: string | RegExp) => expect.element(top.getByText(words).first()).toBeVisible()
/**
 * The path of a page on the stack has no leading slash, unlike the one given to openPage.
 * Navigation takes time, so this polls until the page is on top.
 */
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(`pages/common/${path}`))
const cart = useShopCartStore(pinia)

/** What a user has ordered since the test began, the latest first. */
const orders = (userId: number) =>
  atServers((world, userId) => {
    // The window reaches back one minute only, which keeps the orders that the sandbox starts with
    // out of the result. The filter keeps the order of the servers' list, so the latest comes
    // first only as long as new orders are put at its front.
    const today = Date.now() - 60_000
    const all = world.of<MallOrder[]>('mallOrders')
    return all.filter(order => order.userId === userId && order.orderTime > today)
  }, userId)
/**
 * Changes the record in place at the servers, and the open page is not told. That lets a test make
 * a price or a stock go stale behind the buyer's back. An unknown number makes Object.assign throw
 * instead of passing unnoticed.
 */
const changeSku = (skuNo: string, change: Partial<Sku>) =>
  atServers(
    (world, { skuNo, change }) =>
      void Object.assign(
        world.of<Sku[]>('skus').find(sku => sku.skuNo === skuNo)!,
        change,
      ),
    { skuNo, change },
  )

const rolls = 'SKU1-双层 600 米'
const soap = 'SKU3-5 升'
const towels = 'SKU2-200 抽 20 包'
/** The property company has these in its cart, at the servers. */
const fill = (...goods: [skuNo: string, count: number][]) =>
  atServers((world, goods) => {
    // User 2 is the one whose orders the tests read with orders(2), and district 101 is the site
    // that the cart is opened with. Lines with other values would not turn up in these tests.
    const lines = goods.map(([skuNo, count]) => ({ id: world.nextId(), userId: 2, districtId: 101, skuNo, count }))
    world.of<object[]>('cartLines').push(...lines)
  }, goods)

/** Opens the cart and goes to the checkout with all that is in it. */
async function checkOut() {
  // Needs a filled cart. Soap together with rolls makes the cart ask a question first, which is
  // not answered here, so tests that mix the two walk this way by themselves.
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  await top.getByRole('checkbox', { name: '全选' }).click()
  await button(/^结算/).click()
  await isAt('purchase/placeOrder')
  await addressKnown()
}
const payBy = (way: string) => top.getByRole('radio', { name: way }).click()

beforeEach(async () => {
  // A spy, such as the one on the clipboard, must be gone before the app is opened for the next
  // test.
  vi.restoreAllMocks()
  await openApp('/pages/common/systemSetting/index', 'property')
})

test('goods are found, counted and put into the cart at the prices of the buyer', async () => {
  // With a minimum of 3, both typed numbers below are refused with the same words: 2 is too small,
  // and 4.5 is large enough but not whole.
  await changeSku(rolls, { propertyOrderMin: 3 })
  openPage('/pages/common/purchase/index', { siteId: 101 })
  await button('加入购物车').first().click()
  await button('确认').click()
  await said('请先选择某一商品')
  await top.getByRole('radio', { name: '双层 600 米' }).click()
  await shows('¥45.6')
  await shows('起订数量：3')
  for (const typed of ['2', '4.5']) {
    await top.getByRole('spinbutton').fill(typed)
    await button('确认').click()
    await said('请输入3~99999999之间的数字')
  }
  await top.getByRole('spinbutton').fill('12')
  const adding = '/mallGoodsShopping/addMallGoodsShopping'
  // Given a body, the servers' answer to this path is replaced by it. Calling trouble with the
  // path alone ends that again, which is why the second try succeeds.
  await trouble(adding, { body: { code: 1, err: '每天限购 9 件' } })
  await button('确认').click()
  await said('加入购物车失败：每天限购 9 件')
  // What was chosen is still there.
  await trouble(adding)
  await button('确认').click()
  await said('成功加入购物车')

  // Without an answer nobody knows: the cart tells, and the same is not added again without a question.
  await trouble(adding, { lost: true })
  // No number is typed this time, so the minimum of 3 goes out. The servers do add it, and only
  // the answer is lost.
  await button('加入购物车').first().click()
  await top.getByRole('radio', { name: '双层 600 米' }).click()
  await button('确认').click()
  await page.getByRole('button', { name: '知道了' }).click()
  await button('确认').click()
  await page.getByRole('button', { name: '先核对' }).click()
  await isAt('purchase/shopCart')
  // 12 from the answered request and 3 from the lost one make 15, and 15 × 45.6 is the 684.00 that
  // appears once the line is ticked.
  await expect.element(top.getByRole('spinbutton')).toHaveValue('15')
  await shows('大盘卷纸 DP-600')
  await top.getByRole('checkbox', { name: '选择' }).click()
  await shows('￥684.00')

  // What the cart shows is no answer. Other goods are no repetition.
  await trouble(adding)
  userGoesBack()
  // The third goods are the soap, which goes in without a question. The rolls that follow are
  // still asked about, although the cart has meanwhile shown the 15.
  await button('加入购物车').nth(2).click()
  await top.getByRole('radio', { name: '5 升' }).click()
  await button('确认').click()
  await said('成功加入购物车')
  await button('加入购物车').first().click()
  await top.getByRole('radio', { name: '双层 600 米' }).click()
  await button('确认').click()
  await page.getByRole('button', { name: '再次提交' }).click()
  await said('成功加入购物车')
})

// A transfer leaves the order at state 0, still to be paid. The other three ways bring it to state
// 1 at once.
test.for([
  { way: '线下付款', paymentType: 2, orderState: 0, told: '付款完成后，我们将尽快给您发货' },
  { way: '月结付款', paymentType: 3, orderState: 1, told: '我们将尽快给您发货' },
  { way: '余额支付', paymentType: 4, orderState: 1, told: '我们将尽快给您发货' },
  { way: '支付宝', paymentType: 1, orderState: 1, told: '付款成功！' },
])('an order is paid by $way', async ({ way, paymentType, orderState, told }) => {
  await fill([soap, 4])
  await checkOut()
  await payBy(way)
  await button('下单').click()
  // Alipay puts a payment step of its own in between, and a transfer first shows the account to
  // pay to. The final words appear only after these are dealt with.
  if (paymentType === 1) await page.getByRole('button', { name: '确认付款' }).click()
  if (paymentType === 2) {
    await expect.element(page.getByText('3301 0401 6001 2345 678')).toBeVisible()
    await page.getByRole('button', { name: '我知道了' }).click()
  }
  await shows(told)
  // Taking the rest apart from the first proves that there is exactly one order. Its sum is four
  // cans at 78, which is 312.
  const [order, ...others] = await orders(2)
  expect(order).toMatchObject({ paymentType, orderState, payMoney: 312, districtId: 101 })
  expect(others).toEqual([])
  expect(cart.skus).toEqual([])
  await button('查看订单').click()
  // The mall may hear of the money later than its buyer.
  if (paymentType === 1) return isAt('order/orderDetails')
  // State 0 must open the list at the tab of unpaid orders, and state 1 at the tab of those on
  // their way.
  const tab = top.getByRole('tab', { name: orderState ? '待收货' : '待付款' })
  await expect.element(tab).toHaveAttribute('aria-selected', 'true')
})

test('who leaves Alipay without paying finds the order, still to be paid', async () => {
  await fill([rolls, 2])
  await checkOut()
  await payBy('支付宝')
  await button('下单').click()
  await page.getByRole('button', { name: '取消付款' }).click()
  await isAt('order/orderDetails')
  const [order] = await orders(2)
  expect(order.orderState).toBe(0)
  expect(topPage.value!.query).toEqual({ type: 'myOrder', orderNo: order.orderNo })
  // The checkout must have left the stack, or going back from the order would lead to a page where
  // the same goods could be ordered once more.
  expect(pageStack.map(({ path }) => path)).not.toContain('pages/common/purchase/placeOrder')
})

test('the payee can be copied, and "back" counts as read, for the order is there', async () => {
  const copied = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await fill([rolls, 2])
  await checkOut()
  await payBy('线下付款')
  await button('下单').click()
  await page.getByRole('button', { name: '复制账号信息' }).click()
  // The number is copied without gaps, although the dialog shows it in groups of four digits.
  const [account, number, bank] = ['维莫拉智能科技有限公司', '3301040160012345678', '中国工商银行杭州高新支行']
  expect(copied).toHaveBeenCalledWith(`户名：${account} 账户：${number} 开户行：${bank}`)
  // Going back closes the dialog as the button would. The order has been made by then, so the page
  // of success follows and the cart is empty.
  userGoesBack()
  await shows('下单成功！')
  expect(cart.readySkuNum).toBe(0)
})

test('two taps make one order, and "back" waits for it', async () => {
  await fill([soap, 1])
  await checkOut()
  await payBy('月结付款')
  // The delay keeps the answer away long enough for the second tap and the step back to fall into
  // the waiting time.
  await trouble('/mallGoodsOrder/monthPay', { delay: 300 })
  // Two direct clicks in one turn leave no moment for the page to redraw and disable the button. A
  // locator's click would wait for an enabled button and so never try the double tap.
  const place = button('下单').element() as HTMLButtonElement
  place.click()
  place.click()
  userGoesBack()
  await isAt('purchase/orderFinish')
  expect(await orders(2)).toHaveLength(1)
})

test('a reload before an order leads back to the cart, and prices are there without a visit at home', async () => {
  await fill([soap, 1])
  await checkOut()
  // A real reload loses what is in memory, so the store is put back to its initial state before
  // the app starts anew.
  cart.$reset()
  reloadApp()
  await isAt('purchase/shopCart')
  await shows('¥78')
  // The line is back from the servers, but what was ticked is not. With 0 chosen there is nothing
  // to pay for.
  await expect.element(button('结算 ( 0 )')).toBeDisabled()
})

test('who may see prices finds them at the order also where the first answer got lost', async () => {
  await fill([soap, 1])
  await trouble('/myMenu/queryMyUserMenu', { lost: true })
  // The clock is faked before the checkout, so that a retry planned there hangs on it. Only
  // timeouts are faked; the rest of the clock runs on.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await checkOut()
  await answered()
  // This query does not wait. Without answered() before it, it would also pass when the page was
  // merely not ready yet.
  expect(top.getByText('商品金额').query()).toBeNull()
  // The trouble must end before the clock moves, or the retry would get lost like the first
  // request.
  await trouble('/myMenu/queryMyUserMenu')
  vi.advanceTimersByTime(5000)
  await shows('商品金额')
})

test('how many are wanted counts for every kind that can be had so', async () => {
  await changeSku(rolls, { propertyOrderMin: 3 })
  openPage('/pages/common/purchase/index', { siteId: 101 })
  await button('加入购物车').first().click()
  const number = top.getByRole('spinbutton')
  const kind = top.getByRole('radio', { name: '双层 600 米' })
  await kind.click()
  await expect.element(number).toHaveValue('3')
  // Each click on the kind turns the choice over, so this one takes it back. The 2 typed without a
  // choice is below the minimum and becomes 3 when the kind is chosen again, whereas the 8 typed
  // later is kept.
  await kind.click()
  await number.fill('2')
  await kind.click()
  await expect.element(number).toHaveValue('3')
  await kind.click()
  await number.fill('8')
  await kind.click()
  await expect.element(kind).toBeChecked()
  await expect.element(number).toHaveValue('8')
})

test('an order waits for every number that was changed', async () => {
  await fill([soap, 2], [rolls, 1])
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  await top.getByRole('checkbox', { name: '全选' }).click()
  // Holds back the answer to the first changed number until first() is called. The second change
  // is made while that one is still open.
  const first = holdAnswer('post', '/mallGoodsShopping/changeMallGoodsShoppingAmount')
  for (const nth of [0, 1]) await button('增加').nth(nth).click()
  await button('结算 ( 2 )').click()
  // The check of the goods must not go out before the numbers are settled, or it would be made for
  // counts that the servers do not have yet.
  expect(await sentTo('/mallGoodsShopping/checkSkuListStatus')).toEqual([])
  await first()
  // Soap and rolls together bring up the question about the monthly bill.
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await isAt('purchase/placeOrder')
})

test('a price that has changed and goods that have run out are told, and the order shows how things stand', async () => {
  await fill([towels, 2], [rolls, 1])
  await checkOut()
  await payBy('线下付款')
  // Changed only after the checkout has loaded, so the page still shows the old price when the
  // order is sent.
  await changeSku(towels, { skuPropertyPrice: 80 })
  await button('下单').click()
  await said('商品价格已更新，请核对后重新提交')
  // Two packs of towels at the new 80 and one of rolls at 45.6 make 205.60. When the rolls run
  // out, 160.00 is left.
  await shows('￥205.60')
  await changeSku(rolls, { stock: 0 })
  await button('下单').click()
  await said('大盘卷纸 双层 600 米已售罄')
  await shows('￥160.00')
  expect(await orders(2)).toEqual([])
  // Neither refusal has made an order, and neither sends again by itself: the buyer taps anew
  // after seeing the new sum.
  await button('下单').click()
  await expect.element(page.getByText('付款账号信息')).toBeVisible()
  await expect.element(page.getByRole('alertdialog').getByText('￥160.00')).toBeVisible()
  expect(await orders(2)).toMatchObject([{ payMoney: 160 }])
})

test('a balance that is too small says so in the servers’ words', async () => {
  // 60 packs at 45.6 come to 2736, more than the balance of this buyer.
  await fill([rolls, 60])
  await checkOut()
  await payBy('余额支付')
  await button('下单').click()
  await expect.element(page.getByText('耗材款余额不足')).toBeVisible()
  await page.getByRole('button', { name: '我知道了' }).click()
  await expect.element(button('下单')).toBeEnabled()
  expect(await orders(2)).toEqual([])
})

test('a cart keeps what can still be sold, and asks before goods of the monthly bill are paid otherwise', async () => {
  await fill([soap, 2], [rolls, 1])
  openPage('/pages/common/purchase/shopCart', { siteId: 101 })
  await top.getByRole('checkbox', { name: '全选' }).click()
  await changeSku(rolls, { stock: 0 })
  // The rolls ran out after they were ticked. The cart stays open and drops them from the choice,
  // so the count falls from 2 to 1 and the soap can still be bought.
  await button('结算 ( 2 )').click()
  await said('部分已选商品缺货或已下架')
  await expect.element(button('结算 ( 1 )')).toBeEnabled()
  await changeSku(rolls, { stock: 9 })
  // The stock was raised at the servers only. The cart must read it before the rolls can be ticked
  // again.
  await cart.refresh()
  await top.getByRole('checkbox', { name: '全选' }).click()
  await button('结算 ( 2 )').click()
  await page.getByRole('button', { name: '确认', exact: true }).click()
  await isAt('purchase/placeOrder')
  await shows('支付宝')
  // elements() does not wait, so the line above first makes sure that the ways to pay are drawn.
  // Goods mixed like this cannot go on the monthly bill.
  expect(top.getByRole('radio', { name: '月结付款' }).elements()).toEqual([])
})
