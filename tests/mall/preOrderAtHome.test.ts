// What an agent has ordered for a property company waits at its home until it is confirmed and paid.
import { expect, test } from 'vitest'
import { topPage } from '@/framework/pages'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, openApp, page, said, sentTo, trouble } from '../support/app'
import { lose } from '../support/lostAnswer'

const top = page.top()
/**
 * Searched in the whole page, as some of these buttons belong to dialogs. The exact name keeps 确认
 * from matching 确认下单 as well.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
/**
 * Changes the first waiting order in place, so one has to exist. It must run before openApp if the
 * home is to load the changed order.
 */
const change = (given: Partial<MallOrder>) =>
  atServers((world, given) => {
    const waiting = world.of<MallOrder[]>('mallOrders').find(({ orderState }) => orderState === -1)!
    Object.assign(waiting, given)
    // The memo "six" doubles as a signal to this helper: the order's first line is repeated until
    // there are six.
    if (given.memo === 'six') waiting.orderDetailOutput = Array(6).fill(waiting.orderDetailOutput[0])
  }, given)
const orders = () =>
  atServers(world => {
    const all = world.of<MallOrder[]>('mallOrders').filter(({ userId }) => userId === 2)
    // The first order counts as the latest, which relies on the servers putting new ones at the
    // front.
    return { waiting: all.filter(({ orderState }) => orderState === -1).length, latest: all[0] }
  })

async function confirm() {
  await button('确认下单').click()
  await button('确认').click()
}

// The way to pay decides where the agent's customer ends up and in what state the order is left,
// while the sum stays 716. Type 3 goes to state 1 at once; types 2 and 1 stay at 0, still unpaid.
test.for([
  { way: 'monthly', paymentType: 3, ends: 'purchase/orderFinish', orderState: 1 },
  { way: 'transferred', paymentType: 2, ends: 'purchase/orderFinish', orderState: 0 },
  { way: 'given up in Alipay', paymentType: 1, ends: 'order/orderDetails', orderState: 0 },
])('a pre-order is $way', async ({ paymentType, ends, orderState }) => {
  await change({ paymentType })
  await openApp('/pages/index/index', 'property')
  await confirm()
  if (paymentType === 2) await button('我知道了').click()
  if (paymentType === 1) await button('取消付款').click()
  await eventually(() => expect(topPage.value?.path).toBe(`pages/common/${ends}`))
  const { waiting, latest } = await orders()
  expect([waiting, latest.orderState, latest.payMoney]).toEqual([0, orderState, 716])
  if (paymentType === 1) expect(topPage.value?.query.orderNo).toBe(latest.orderNo)
})

test('one that is among the orders after a lost answer is confirmed alone, and shown no more', async () => {
  await openApp('/pages/index/index', 'property')
  // The servers make the order here, but the app never learns of it. The second confirmation must
  // therefore ask first, and answering 已有 sends nothing, so one request remains.
  await lose('/mallGoodsOrder/monthPay', confirm)
  await confirm()
  await button('已有').click()
  await expect.element(page.getByText('代客采购订单确认')).not.toBeInTheDocument()
  expect((await orders()).waiting).toBe(0)
  expect(await sentTo('/mallGoodsOrder/monthPay')).toHaveLength(1)
})

test('one that was deleted among the orders waits at the home no more', async () => {
  await openApp('/pages/index/index', 'property')
  await trouble('/mallGoodsOrder/monthPay', { status: 504 })
  await confirm()
  await button('先核对').click()
  await top.getByRole('tab', { name: '待确定' }).click()
  await top.getByRole('button', { name: '删除订单' }).click()
  await button('确认').click()
  await said('删除成功')
  // The deletion happened on another page, so the home has to notice on return that the order it
  // was showing is gone.
  history.back()
  await eventually(() => expect(topPage.value?.path).toBe('pages/index/index'))
  await expect.element(page.getByText('代客采购订单确认')).not.toBeInTheDocument()
})

test('a way to pay that the app does not know takes money from nowhere', async () => {
  await change({ paymentType: 7 })
  await openApp('/pages/index/index', 'property')
  await confirm()
  await said('当前版本不支持该付款方式，请更新应用')
  // An unknown type must not fall through to one of the known ways: the order still waits, and the
  // balance was not asked for.
  expect((await orders()).waiting).toBe(1)
  expect(await sentTo('/mallGoodsOrder/balancePay')).toEqual([])
})

test('a refusal leaves it where it is, and a long one shows its first lines', async () => {
  await change({ paymentType: 4, payMoney: 9999, memo: 'six' })
  await openApp('/pages/index/index', 'property')
  await expect.element(top.getByText('...', { exact: true })).toBeVisible()
  // elements() counts without waiting, so the dots are awaited first. Of the six lines five are
  // shown, and the dots stand for the rest.
  expect(top.getByText(/大盘卷纸 双层/).elements()).toHaveLength(5)
  await confirm()
  await expect.element(page.getByText('耗材款余额不足')).toBeVisible()
  await button('我知道了').click()
  // After a refusal the button has to be usable again, or the order could not be retried without
  // reopening the page.
  await expect.element(button('确认下单')).toBeEnabled()
  expect((await orders()).waiting).toBe(1)
})
