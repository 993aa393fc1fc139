// A phone that can't tell whether Alipay has paid.
import '../support/android'
import { expect, test, vi } from 'vitest'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, openApp, page, said } from '../support/app'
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
