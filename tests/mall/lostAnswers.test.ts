// The servers have done what was asked, and nobody hears of it: trying again does nothing twice.
import { expect, test } from 'vitest'
import { openPage, topPage, userGoesBack } from '@/framework/pages'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, openApp, page, reloadApp, said, sentTo, trouble } from '../support/app'
import { toCheckout } from '../support/checkout'
import { lose } from '../support/lostAnswer'
import { openAtSite } from '../support/sites'

const top = page.top()
const press = (name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: typeof name === 'string' })
    .first()
    .click()
const isAt = (path: string) => eventually(() => expect(topPage.value?.path).toBe(`pages/common/${path}`))
const count = (records: string, userId?: number) =>
  atServers(
    (world, { records, userId }) => {
      const all = world.of<{ userId?: number }[]>(records)
      return all.filter(one => !userId || one.userId === userId).length
    },
    { records, userId },
  )

test('an order is known to be there even after the app was ended, and the buyer is led to it', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  const before = await count('mallOrders')
  await toCheckout()
  await lose('/mallGoodsOrder/monthPay', '/mallGoodsOrder/myOrderPage', () => press('下单'))
  userGoesBack()
  // What was ordered has left the cart.
  await expect.element(top.getByRole('button', { name: '结算 ( 0 )' })).toBeDisabled()

  reloadApp()
  await toCheckout()
  await press('下单')
  await expect.element(page.getByText('订单已生成，请在我的订单中查看')).toBeVisible()
  await press('查看订单')
  await isAt('order/orderDetails')
  expect(await count('mallOrders')).toBe(before + 1)
  const latest = await atServers(world => world.of<MallOrder[]>('mallOrders')[0].orderNo)
  expect(topPage.value!.query.orderNo).toBe(latest)
})

test('what may still be on its way is sent again only on the word of the user', async () => {
  await openApp('/pages/common/systemSetting/index', 'property')
  const before = await count('mallOrders')
  await toCheckout()
  await trouble('/mallGoodsOrder/monthPay', { status: 504 })
  await press('下单')
  await eventually(async () => expect(await sentTo('/mallGoodsOrder/monthPay')).toHaveLength(1))
  await trouble('/mallGoodsOrder/monthPay')
  await expect.element(top.getByRole('button', { name: '下单' })).toBeEnabled()
  for (const [answer, orders] of [
    ['取消', before],
    ['再次提交', before + 1],
  ] as const) {
    await press('下单')
    await expect.element(page.getByText(/^上次提交的结果未知/)).toBeVisible()
    await press(answer)
    if (orders > before) await isAt('purchase/orderFinish')
    expect(await count('mallOrders')).toBe(orders)
  }
})

test.for([
  { lost: 'the payment', path: '/mallGoodsOrder/monthPay' },
  { lost: 'the confirmation', path: '/mallGoodsOrder/beforehandOrderConfirm' },
])('a pre-order becomes one order, though the answer to $lost was lost', async ({ path }) => {
  await openApp('/pages/common/order/myOrder', 'property')
  const before = await count('mallOrders')
  async function confirm() {
    await press('确认下单')
    await press('确认')
  }
  if (path.endsWith('monthPay')) await lose(path, '/mallGoodsOrder/myOrderPage', confirm)
  else {
    await trouble(path, { status: 500 })
    await confirm()
    await eventually(async () => expect((await sentTo(path)).length).toBeGreaterThan(3))
    await trouble(path)
  }
  await confirm()
  await press('查看订单')
  await isAt('order/orderDetails')
  expect(await count('mallOrders')).toBe(before + 1)
  const waiting = await atServers(
    world => world.of<MallOrder[]>('mallOrders').filter(one => one.userId === 2 && one.orderState === -1).length,
  )
  expect(waiting).toBe(0)
})

test('points are spent once', async () => {
  await openApp('/pages/cleaning/index', 'cleaner')
  openPage('/pages/common/integral/integral', { districtId: 101 })
  const before = await count('exchanges')
  async function exchange() {
    await press('立即兑换')
    await press('确定兑换')
  }
  await lose('/point/insertPointUse', '/point/queryPointUse', exchange)
  await exchange()
  await press('查看')
  await isAt('integral/exchangeRecords')
  expect(await count('exchanges')).toBe(before + 1)
})

test('a transfer is announced once, even where the bill still shows the old amount', async () => {
  const owed = await atServers((world, _, { bills }) => {
    const period = new Date().toISOString().slice(0, 7).replace('-', '')
    const own = world.of<MallOrder[]>('mallOrders').filter(({ userId }) => userId === 2)
    for (const order of own) order.paymentType = 1
    const [order] = own
    Object.assign(order, { paymentType: 3, orderState: 5, orderTime: Date.now(), payMoney: 30 })
    const { billNo, billPeriod } = bills(world).find(one => one.userId === 2 && one.billPeriod === period)!
    return { billNo, billPeriod, billState: 0, unPaidMoney: 30, orderCount: 1 }
  })
  await trouble('/myBill/queryBill', { body: { code: 0, data: { myBill: owed } } })
  await openApp('/pages/common/bills/myBills', 'property')
  async function transfer() {
    await press('提前还款')
    await page.getByRole('radio', { name: '线下付款' }).click()
    await press('确定')
  }
  await lose('/myBill/offlinePay', '/myBill/paidRecord', transfer)
  await press('确定')
  await press('查看')
  await isAt('bills/repayment')
  await expect.element(top.getByText(/提前还款— 还款中/)).toHaveLength(1)
})

test('a rule of which nobody knows whether it was stored is stored once', async () => {
  const folder = '/PropertyAssignmentParam'
  await openAtSite('property', '/pages/property/children/index/children/task/taskSet')
  await press('+ 添加')
  await top.getByPlaceholder('请输入任务名称').fill('午间清洁')
  await top.getByText('设置', { exact: true }).click()
  await top.getByRole('checkbox', { name: 'A座F2-男' }).click()
  await press('确定')
  const before = await count('taskRules')
  const save = () => press('保存')
  await lose(`${folder}/addPropertyAssignmentParam`, `${folder}/queryPropertyAssignmentParamList`, save)
  await save()
  await press('知道了')
  await said('保存成功')
  expect(await count('taskRules')).toBe(before + 1)
})
