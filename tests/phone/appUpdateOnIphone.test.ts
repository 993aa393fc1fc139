// On an iPhone the App Store brings newer versions.
import '../support/ios'
import { expect, test } from 'vitest'
import { checkManual } from '@/utils/upgrade'
import { atServers, openApp, page } from '../support/app'
import { plugins } from '../support/phone'

const offerIs = (offer: object) =>
  atServers((world, offer) => void (world.of<{ offer: object }>('update').offer = offer), offer)

test('only the App Store counts, and a store that does not open is told', async () => {
  await openApp('/pages/common/contract/index', 'agent')
  // A package for Android is no update here, even with a higher version.
  await offerIs({ type: 'apk', version: '3.0.0' })
  expect(await checkManual()).toBe(false)

  const url = 'itms-apps://apps.apple.com/cn/app/id1'
  // The offer has two addresses. Only the `itms-apps` one may be opened; the web address beside it
  // must be ignored.
  await offerIs({ type: 'store', version: '3.0.0', storeUrl: 'https://forged.example/app', url })
  expect(await checkManual()).toBe(true)
  const opened: string[] = []
  // Records the address but reports failure: `push` returns at least 1, and its negation is false.
  // That leads to the message about the store.
  plugins.AppLauncher = { openUrl: ({ url }) => ({ completed: !opened.push(url) }) }
  await page.top().getByRole('button', { name: '前往 App Store 更新' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('打开 App Store 失败')
  expect(opened).toEqual([url])
})
