// A phone that can't tell whether Alipay has paid.
import '../support/android'
import { expect, test } from 'vitest'
import type { MallOrder } from '../../sandbox/mall/order'
import { atServers, eventually, openApp, page, reloadApp, said, sentTo } from '../support/app'
import { toCheckout } from '../support/checkout'
import { answerDoubt } from '../support/lostAnswer'
import { plugins } from '../support/phone'

const button = (name: string) => page.top().getByRole('button', { name })

test('who may have paid is asked before paying or cancelling, also when the app was ended', async () => {
  // Read anew at every payment, so assigning it later changes how the next one ends: 8000 leaves
  // the result in doubt, 6001 counts as failed.
  let code = '8000'
  plugins.Payment = {
    payByAlipay() {
      throw Object.assign(new Error('not paid'), { code })
    },
  }
  const orderNo = await atServers(
    world =>
      world
        .of<MallOrder[]>('mallOrders')
        .find(({ userId, orderState, paymentType }) => userId === 2 && !orderState && paymentType === 1)!.orderNo,
  )
  const address = `/pages/common/order/orderDetails?type=myOrder&orderNo=${orderNo}`
  await openApp(address, 'property')
  await button('去付款').click()
  await said('支付结果待确认')

  reloadApp()
  // The doubt outlives the reload, so it cannot be kept in memory alone.
  await expect.element(page.top().getByText('支付结果待确认')).toBeVisible()
  await button('去付款').click()
  await answerDoubt('先核对')
  await button('取消订单').click()
  await expect.element(page.getByText('该订单可能已付款，确定要取消吗？')).toBeVisible()
  await page.getByRole('button', { name: '取消', exact: true }).click()
  // Neither 先核对 nor the dismissed cancellation sends a payment, so the one request is still that
  // from before the reload.
  expect(await sentTo('/mallGoodsOrder/aliPayAgain')).toHaveLength(1)

  code = '6001'
  await button('去付款').click()
  await answerDoubt('再次提交')
  await said('支付失败')
  expect(await sentTo('/mallGoodsOrder/aliPayAgain')).toHaveLength(2)
  // The first payment may have been made all the same.
  await expect.element(page.top().getByText('支付结果待确认')).toBeVisible()
})

test('who pays while the phone ends the app can place the next order', async () => {
  let isPaying = false
  // The promise never settles, as when the app ends in the middle of paying. Its executor runs at
  // once and tells the test that the payment has begun.
  plugins.Payment = { payByAlipay: () => new Promise(() => (isPaying = true)) }
  const orders = () => atServers(world => world.of<MallOrder[]>('mallOrders').length)
  const before = await orders()
  const order = button('下单')
  await openApp('/pages/common/systemSetting/index', 'property')
  await toCheckout('支付宝')
  await order.click()
  // Reloading any earlier could cut off the order itself, before there is a payment to interrupt.
  await eventually(() => expect(isPaying).toBe(true))

  reloadApp()
  await toCheckout()
  await order.click()
  await expect.element(page.getByText('下单成功！')).toBeVisible()
  // Both orders count: the one whose payment was cut off stays with the servers, and the new one
  // joins it.
  expect(await orders()).toBe(before + 2)
})
