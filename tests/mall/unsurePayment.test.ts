// A phone that can't tell whether Alipay has paid.
import '../support/android'
import { expect, test, vi } from 'vitest'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, openApp, page, reloadApp, said } from '../support/app'
import { toCheckout } from '../support/checkout'
import { plugins } from '../support/phone'

test('an order that may be paid is offered for payment again only after the servers were asked for a while', async () => {
  plugins.Payment = {
    payByAlipay() {
      throw Object.assign(new Error('not paid'), { code: '8000' })
    },
  }
  const orderNo = await atServers(
    world =>
      world
        .of<MallOrder[]>('mallOrders')
        .find(({ userId, orderState, paymentType }) => userId === 2 && !orderState && paymentType === 1)!.orderNo,
  )
  await openApp(`/pages/common/order/orderDetails?type=myOrder&orderNo=${orderNo}`, 'property')
  const pay = page.top().getByRole('button', { name: '去付款' })
  await expect.element(pay).toBeEnabled()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  await pay.click()
  await said('支付结果待确认')
  await expect.element(pay).toBeDisabled()
  await vi.advanceTimersByTimeAsync(30_000)
  await expect.element(pay).toBeEnabled()
})

test('who pays while the phone ends the app can place the next order', async () => {
  let isPaying = false
  plugins.Payment = { payByAlipay: () => new Promise(() => (isPaying = true)) }
  const orders = () => atServers(world => world.of<MallOrder[]>('mallOrders').length)
  const before = await orders()
  const order = page.top().getByRole('button', { name: '下单' })
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout('支付宝')
  await order.click()
  await eventually(() => expect(isPaying).toBe(true))

  reloadApp()
  await toCheckout()
  await order.click()
  await expect.element(page.getByText('下单成功！')).toBeVisible()
  expect(await orders()).toBe(before + 2)
})
