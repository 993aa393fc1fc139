// Alipay is opened by an address there, and answers by one.
import '../support/ios'
import { beforeEach, expect, test } from 'vitest'
import { inForeground } from '@/platform/foreground'
import { hasAlipay, payByAlipay } from '@/platform/payment'
import { happens, plugins } from '../support/phone'

const opened: string[] = []
// Emptied in place, not replaced: the launcher below pushes into this same array.
beforeEach(() => opened.splice(0))
plugins.AppLauncher = {
  canOpenUrl: ({ url }) => ({ value: url === 'alipay://' }),
  // `push` returns the new length, which is at least 1, so each launch is recorded and reported as
  // completed.
  openUrl: ({ url }) => ({ completed: !!opened.push(url) }),
}
const order = 'app_id=1&biz_content={"total_amount":"9.90"}&sign=a+b%3D'
const answer = (ResultStatus: string) =>
  happens('appUrlOpen', {
    url: `velmoraclean://safepay/?${encodeURIComponent(JSON.stringify({ memo: { ResultStatus }, requestType: 'safepay' }))}`,
  })

test.for([
  ['9000', 'paid'],
  ['6001', 'unpaid'],
  ['8000', 'unknown'],
] as const)('status %s means %s', async ([status, meaning]) => {
  expect(await hasAlipay()).toBe(true)
  const ending = payByAlipay(order)
  await expect.poll(() => opened.length).toBe(1)
  // The order travels inside JSON that is percent-encoded once. Decoded once, its own `%3D` must
  // still read `%3D`, or the signed text would have changed.
  const { dataString } = JSON.parse(decodeURIComponent(opened[0].split('?')[1]))
  expect(dataString).toBe(order)
  // Another address of the app comes first and must not settle the payment, or the status sent
  // next would find nobody waiting.
  happens('appUrlOpen', { url: 'velmoraclean://elsewhere' })
  answer(status)
  expect(await ending).toBe(meaning)
})

test('who comes back without an answer may have paid', async () => {
  const ending = payByAlipay(order)
  await expect.poll(() => opened.length).toBe(1)
  inForeground.value = false
  // A frame passes between leaving and returning. Without it, a batched watcher would see the
  // value unchanged.
  await new Promise(requestAnimationFrame)
  inForeground.value = true
  expect(await ending).toBe('unknown')
})

test('an answer that nobody had waited for says nothing about the next payment', async () => {
  const ending = payByAlipay(order)
  // The phone hands it over as soon as somebody listens.
  plugins.AppLauncher!.openUrl = ({ url }) => {
    // This 9000 arrives while the launch is still under way, before the address is recorded. Were
    // it counted, the payment would end as paid instead of waiting for the 6001 below.
    answer('9000')
    return { completed: !!opened.push(url) }
  }
  await expect.poll(() => opened.length).toBe(1)
  answer('6001')
  expect(await ending).toBe('unpaid')
})
