// Nobody hears whether the servers have made an order or a payment: the user reads just that, and is asked before the same
// goes out again.
import { afterEach, expect, test, vi } from 'vitest'
import { openPage, topPage } from '@/framework/pages'
import { forgetSession } from '@/store/lifecycle'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, holdAnswer, openApp, page, reloadApp, said, sentTo, trouble } from '../support/app'
import { toCheckout } from '../support/checkout'
import { answerDoubt, lose, loseNetwork } from '../support/lostAnswer'

// This also brings back the network after loseNetwork, as the tests below do by hand halfway
// through.
afterEach(() => vi.restoreAllMocks())

const top = page.top()
/**
 * Searches the whole page and not just the top one, because the buttons of dialogs lie outside it.
 * Where several fit, the first is taken.
 */
const press = (name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .first()
    .click()
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(`pages/common/${path}`))
/**
 * Counts the records of all users, including those the sandbox starts with. Tests therefore
 * compare with a count taken before and not with a fixed number.
 */
const count = (records: string) => atServers((world, records) => world.of<object[]>(records).length, records)

test('after a lost answer the next order is asked about, also when the app was ended, and then placed', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  const before = await count('mallOrders')
  await toCheckout()
  // The servers make the order and the app hears nothing of it. The count on the next line proves
  // that this is the case being tested.
  await lose('/mallGoodsOrder/monthPay', () => press('下单'))
  expect(await count('mallOrders')).toBe(before + 1)

  // The doubt must outlive the running app, or the tap after the restart would place a second
  // order without a word.
  reloadApp()
  await toCheckout()
  await press('下单')
  await answerDoubt('先核对')
  await isAt('order/myOrder')
  // New orders stand at the front of the servers' list, so the first one is the order whose answer
  // was lost.
  const orderNo = await atServers(world => world.of<MallOrder[]>('mallOrders')[0].orderNo)
  await expect.element(top.getByRole('region', { name: `订单${orderNo}` })).toBeVisible()
  history.back()
  await isAt('purchase/placeOrder')
  // Having looked at the list settles nothing: the same question comes again.
  await press('下单')
  await expect.element(page.getByText(/确定要再次提交吗？$/)).toBeVisible()
  // Neither of the two.
  history.back()
  await expect.element(page.getByText(/确定要再次提交吗？$/)).not.toBeInTheDocument()
  expect(await count('mallOrders')).toBe(before + 1)

  // Only the explicit word sends the order again, which makes two. It was answered, so the doubt
  // is over and the third order below goes out without a question.
  await press('下单')
  await answerDoubt('再次提交')
  await isAt('purchase/orderFinish')
  expect(await count('mallOrders')).toBe(before + 2)
  await toCheckout()
  await press('下单')
  await isAt('purchase/orderFinish')
  expect(await count('mallOrders')).toBe(before + 3)
})

test('an order is refused or placed without a question while the lists of orders fail', async () => {
  // Set before the app opens, so that no list of orders gets through. Placing an order must not
  // depend on one.
  await trouble('/mallGoodsOrder/myOrderPage', { status: 500 })
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout()
  // A refusal is an answer too: it is certain that no order was made. The next tap therefore leads
  // straight to the finished order, with no question in between.
  await trouble('/mallGoodsOrder/monthPay', { body: { code: 1, err: '库存不足' } })
  await press('下单')
  await said('库存不足')
  await trouble('/mallGoodsOrder/monthPay')
  await press('下单')
  await isAt('purchase/orderFinish')
})

test('a phone without a network sends no order, knows so, and forgets no older one', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout()
  // Unlike a lost answer, a request that never left cannot have made an order. The tap after the
  // network is back is therefore not asked about.
  loseNetwork()
  await press('下单')
  await said('网络连接异常，请确保网络良好')
  vi.restoreAllMocks()
  await lose('/mallGoodsOrder/monthPay', () => press('下单'))
  loseNetwork()
  // Now there is an older order in doubt. Its question is answered with "again", but this attempt
  // does not leave the phone either.
  await press('下单')
  await answerDoubt('再次提交')
  await said('网络连接异常，请确保网络良好')
  vi.restoreAllMocks()
  // The failed attempt must not wipe out the older doubt, so the question has to appear once more.
  await press('下单')
  await answerDoubt('先核对')
})

test('who waits long for an order may leave without its answer, and learns it when it comes', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout()
  await trouble('/mallGoodsOrder/monthPay', { delay: 2500 })
  // The date is faked together with the timeouts, so that waiting measured either way moves on
  // when the clock is advanced.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await press('下单')
  // Going back is tested only once the request is really on its way. Earlier, there would be
  // nothing to wait for.
  await eventually(async () => expect(await sentTo('/mallGoodsOrder/monthPay')).toHaveLength(1))
  history.back()
  await said('正在提交，请稍候')
  // The first step back is only told to wait. After ten more seconds on the clock the user is
  // offered to leave.
  vi.advanceTimersByTime(10_000)
  await press('离开')
  await isAt('purchase/shopCart')
  // Real time must be back before the late answer is waited for. It then reaches the user on
  // another page, with a button that leads to the order.
  vi.useRealTimers()
  await expect.element(page.getByText('订单已生成，请在我的订单中查看')).toBeVisible()
  await press('查看订单')
  await isAt('order/myOrder')
})

test('who went back while the order was on its way reads in peace where to pay', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout('线下付款')
  await trouble('/mallGoodsOrder/offlinePay', { delay: 1000 })
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await press('下单')
  await eventually(async () => expect(await sentTo('/mallGoodsOrder/offlinePay')).toHaveLength(1))
  history.back()
  await said('正在提交，请稍候')
  // The answer has to be there before the clock moves on. The step back made earlier must not turn
  // into a question about leaving on top of the account data.
  await expect.element(page.getByText('付款账号信息')).toBeVisible()
  vi.advanceTimersByTime(10_000)
  // One frame gives a wrongly raised question the chance to be drawn, since the query after it
  // does not wait.
  await new Promise(requestAnimationFrame)
  expect(page.getByText('提交还没有结果，确定要离开吗？').query()).toBeNull()
})

test('a list of orders that only looks anew can be left', async () => {
  // Every unpaid order of this buyer becomes one to be paid by transfer, so whichever comes first
  // shows the account dialog. It is done before the app opens and loads the list.
  await atServers(world => {
    const toPay = world.of<MallOrder[]>('mallOrders').filter(({ userId, orderState }) => userId === 2 && !orderState)
    for (const order of toPay) order.paymentType = 2
  })
  await openApp('/pages/common/systemSetting/index', 'property')
  openPage('/pages/common/order/myOrder', { state: 0 })
  await press('去付款')
  // Closing the dialog makes the list read itself again, and this answer is held. Reading changes
  // nothing at the servers, so going back must work at once, unlike while an order is being sent.
  const release = holdAnswer('post', '/mallGoodsOrder/myOrderPage')
  await press('我知道了')
  history.back()
  await isAt('systemSetting/index')
  // Let go at the end, so that no request stays open beyond the test.
  await release()
})

test('the next user of a phone is not asked about an order of somebody who has signed out', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout()
  const release = holdAnswer('post', '/mallGoodsOrder/monthPay')
  await press('下单')
  // The session ends while the order is still out. Its answer then comes to a phone that may
  // already belong to somebody else's session.
  forgetSession()
  await release()
  expect(page.getByText(/没有收到答复/).query()).toBeNull()
})

// The two rows differ in what the servers did. With a lost answer the order exists, and "已有" sends
// just the confirmation; with a 504 there is none, and "没有" places it first. Either way the count
// rises by one and one confirmation goes out.
test.for([
  { answer: '没有', arrived: false },
  { answer: '已有', arrived: true },
])('a pre-order in doubt becomes one order when its buyer says "$answer"', async ({ answer, arrived }) => {
  const confirmed = () => sentTo('/mallGoodsOrder/beforehandOrderConfirm')
  await openApp('/pages/common/order/myOrder', 'property')
  const before = await count('mallOrders')
  async function confirm() {
    await press('确认下单')
    await press('确认')
  }
  await trouble('/mallGoodsOrder/monthPay', arrived ? { lost: true } : { status: 504 })
  await confirm()
  await press('知道了')
  await trouble('/mallGoodsOrder/monthPay')
  await confirm()
  await expect.element(page.getByText('我的订单中已有该订单吗？')).toBeVisible()
  // Leaving the question open is neither yes nor no, so nothing may be confirmed yet.
  history.back()
  expect(await confirmed()).toEqual([])

  await confirm()
  await press(answer)
  await eventually(async () => expect(await confirmed()).toHaveLength(1))
  expect(await count('mallOrders')).toBe(before + 1)
})

test('a lost confirmation of a pre-order is sent alone', async () => {
  const path = '/mallGoodsOrder/beforehandOrderConfirm'
  await openApp('/pages/common/order/myOrder', 'property')
  const before = await count('mallOrders')
  // Here the order itself succeeds and only the second step, the confirmation, fails. The buyer
  // still reaches the page of the finished order.
  await trouble(path, { status: 504 })
  await press('确认下单')
  await press('确认')
  await isAt('purchase/orderFinish')
  await trouble(path)

  openPage('/pages/common/order/myOrder')
  await press('确认下单')
  await press('确认')
  // The pre-order is still in the list because its confirmation failed. Saying that the order
  // exists repeats that step alone: two confirmations in all, but one order.
  await press('已有')
  await eventually(async () => expect(await sentTo(path)).toHaveLength(2))
  await expect.element(top.getByRole('button', { name: '确认下单' })).not.toBeInTheDocument()
  expect(await count('mallOrders')).toBe(before + 1)
})

test('points are spent again only on the word of the user', async () => {
  await openApp('/pages/cleaning/index', 'cleaner')
  openPage('/pages/common/integral/integral', { districtId: 101 })
  const before = await count('exchanges')
  async function exchange() {
    await press('立即兑换')
    await press('确定兑换')
  }
  // The points are spent at the servers although the app does not hear of it. Choosing to check
  // first must leave it at this one exchange.
  await lose('/point/insertPointUse', exchange)
  await exchange()
  await answerDoubt('先核对')
  await isAt('integral/exchangeRecords')
  expect(await count('exchanges')).toBe(before + 1)
})

test('a transfer whose answer was lost is asked about until the bill has changed, and then no more', async () => {
  const bill = await atServers((world, _, { bills }) => {
    const own = world.of<MallOrder[]>('mallOrders').filter(({ userId }) => userId === 2)
    // All orders of this buyer are moved off the monthly bill, then one is put back with 30 to
    // pay. The bill found through it thus holds a known sum.
    for (const order of own) order.paymentType = 1
    const [order] = own
    Object.assign(order, { paymentType: 3, orderState: 5, orderTime: Date.now(), payMoney: 30 })
    const { billNo, billPeriod } = bills(world).find(({ orders }) => orders.includes(order))!
    return { billNo, billPeriod, billState: 0, unPaidMoney: 30, orderCount: 1 }
  })
  // Replaces the servers' answer with this bill plus the given changes, so that the test decides
  // when the bill looks different.
  const show = (changes = {}) =>
    trouble('/myBill/queryBill', { body: { code: 0, data: { myBill: { ...bill, ...changes } } } })
  await show()
  await openApp('/pages/common/bills/myBills', 'property')
  async function transfer(button: string) {
    await press(button)
    await page.getByRole('radio', { name: '线下付款' }).click()
    await press('确定')
  }
  await lose('/myBill/offlinePay', () => transfer('提前还款'))
  // The dialog with the chosen way to pay is still open, so confirming again is enough to try the
  // same transfer twice.
  await press('确定')
  await answerDoubt('先核对')
  await isAt('bills/repayment')
  await expect.element(top.getByText(/提前还款— 还款中/)).toHaveLength(1)

  // 10 of the 30 are now paid and 20 are left. A changed bill settles the doubt, so the next
  // transfer goes out unasked and is the second request in all.
  await show({ unPaidMoney: 20, paidMoney: 10 })
  await openApp('/pages/common/bills/myBills', 'property')
  await transfer('提前还款')
  await eventually(async () => expect(await sentTo('/myBill/offlinePay')).toHaveLength(2))
})
