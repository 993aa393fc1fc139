// A machine that was locked for paper drawn against the rules opens again once its penalty is paid.
import '../support/android'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage, pageStack, userGoesBack } from '@/framework/pages'
import type { Device } from '../../sandbox/devices/devices'
import { atServers, eventually, holdAnswer, openApp, page, said, trouble } from '../support/app'
import { answerDoubt } from '../support/lostAnswer'
import { plugins } from '../support/phone'

const snCode = 'X1230100003'
const folder = 'pages/common/operScan/lockMechine'
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const shows = (words: string) => expect.element(page.top().getByText(words)).toBeVisible()
const paths = () => pageStack.map(({ path }) => path)
/**
 * Gives 0 once the machine is open again, and undefined if there is no such machine, so a test for
 * 0 cannot pass by mistake.
 */
const locked = () =>
  atServers(
    (world, snCode) => world.of<Device[]>('devices').find(one => one.snCode === snCode)?.lockMachineState,
    snCode,
  )

const pay = vi.fn()
/**
 * Returns a function that throws, to be used as the behaviour of pay. The app gets the outcome
 * from the code of the error, and may show its message.
 */
const fail = (code: string, message: string) => () => {
  throw Object.assign(new Error(message), { code })
}
// The reset drops recorded calls and left-over behaviour, so calls can be counted per test.
// Without behaviour pay returns undefined, which the app takes for a success. The plugin is put in
// place before the app opens.
beforeEach(async () => {
  vi.restoreAllMocks()
  pay.mockReset()
  plugins.Payment = { pay }
  await openApp('/pages/index/index', 'property')
})

/** What was typed into the record must not break its way through the pages. */
const detail = { snCode, no: '1&2#3%' }

test('the penalty is paid, and the user goes on where they were', async () => {
  openPage(`/${folder}/lockMechine`, { detail })
  await shows('¥12.50')
  await button('去支付').click()
  // The full-width ￥ belongs to the payment page and the narrow ¥ to the page of the order, so the
  // sign tells which of them is on top.
  await shows('￥12.50')

  // Both errors carry the same message. For -8 the app has words of its own, for -1 it passes the
  // message on.
  for (const [code, told] of [
    ['-8', '该设备未安装微信，请安装微信后重试'],
    ['-1', '签名错误'],
  ]) {
    pay.mockImplementationOnce(fail(code, '签名错误'))
    await button('确认支付').click()
    await said(told)
  }
  // Who leaves WeChat with -2 stays on the payment page, where the button must work again.
  pay.mockImplementationOnce(fail('-2', 'left'))
  await button('确认支付').click()
  await expect.element(button('确认支付')).toBeEnabled()

  await button('确认支付').click()
  await shows('付款成功！')
  expect(pay).toHaveBeenLastCalledWith({ orderInfo: expect.objectContaining({ appid: 'wx-velmora' }) })
  // The success page comes before the servers know of the payment; the lock opens only with this
  // event.
  await atServers(world => world.happen('penalty paid'))
  expect(await locked()).toBe(0)

  userGoesBack()
  await button('查看订单').click()
  await shows('12.5')
  userGoesBack()
  await button('继续操作').click()
  await eventually(() => expect(paths()).toEqual(['pages/index/index']))
})

test('who comes back from the payment without a result is asked before paying again, and a paid penalty is no longer demanded', async () => {
  openPage(`/${folder}/lockMechine`, { detail })
  pay.mockImplementation(fail('-9', 'no result'))
  await button('去支付').click()
  await shows('￥12.50')
  // Holds the order that is loaded again after the return, so that the amount is seen while the
  // answer is still out.
  const arrive = holdAnswer('get', '/illegalUsePaperOrder/queryBySnCode')
  await button('确认支付').click()
  await said('支付结果待确认')
  await shows('¥12.50')
  await arrive()
  await expect.element(button('去支付')).toBeEnabled()

  await button('去支付').click()
  await button('确认支付').click()
  // This answer leads back to the order without calling pay, which is why the count below is still
  // 1.
  await answerDoubt('先核对')
  await button('去支付').click()
  expect(pay).toHaveBeenCalledTimes(1)
  // This time the money arrives although the app again learns no result. Only the order loaded
  // anew can show that nothing is owed.
  pay.mockImplementation(async () => {
    await atServers(world => world.happen('penalty paid'))
    fail('-9', 'no result')()
  })
  await button('确认支付').click()
  await answerDoubt('再次提交')
  await shows('该设备没有待支付的订单')
  expect([button('去支付').query(), page.top().getByText('¥12.50').query()]).toEqual([null, null])
})

test('who has left before the payment was ready is not taken to WeChat, and can pay later', async () => {
  openPage(`/${folder}/lockMechine`, { detail })
  await button('去支付').click()
  // Held only now, with the payment page already open, so that the user can leave between the tap
  // and the answer. The later attempt is answered as usual.
  const arrive = holdAnswer('post', '/weiXin/unifiedorder')
  await button('确认支付').click()
  userGoesBack()
  await shows('¥12.50')
  await arrive()
  expect(pay).not.toHaveBeenCalled()
  await button('去支付').click()
  await button('确认支付').click()
  await shows('付款成功！')
  expect(pay).toHaveBeenCalledTimes(1)
})

test('without an order there is nothing to pay', async () => {
  await trouble('/illegalUsePaperOrder/queryBySnCode', { body: { code: 1, err: '订单生成中' } })
  openPage(`/${folder}/lockMechine`, { detail })
  await shows('订单生成中')
  expect(button('去支付').query()).toBeNull()
})
