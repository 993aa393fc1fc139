// While the service has stopped, a dispenser opens to whoever scans its label.
import '../support/android'
import { beforeEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { emit } from '@/framework/events'
import { goBack, pageStack, topPage } from '@/framework/pages'
import { restart } from '@/platform/app'
import { useCommonStore } from '@/store/modules/common'
import { mayUse } from '@/utils/getPermission'
import { atServers, eventually, openApp, page, sentTo, trouble } from '../support/app'
import { machinesNearby } from '../support/machines'
import { plugins } from '../support/phone'

// Only restart is replaced, so that a test can see the call without carrying it out; everything
// else in the module stays real.
vi.mock(import('@/platform/app'), async original => ({ ...(await original()), restart: vi.fn() }))

const flag = '/velmora/getAliYunServiceFlag'
const path = 'pages/common/emergency/index'
const scanPage = 'pages/common/operScan/common-scan'
const start = () => page.top().getByRole('button', { name: '开始扫码' })

beforeEach(async () => {
  // The permission is settled before the app opens, so no question about location stands between a
  // scan and the search for the machine. The service is stopped only after the page is open.
  plugins.Geolocation = { checkPermissions: () => ({ coarseLocation: 'granted' }) }
  await mayUse('LOCATION')
  // Nobody is signed in.
  await openApp(`/${path}`)
  await atServers(world => void (world.of<{ runs: boolean }>('service').runs = false))
})

test('a scanned label opens its dispenser without any server', async () => {
  // There is nowhere to go back to.
  expect(page.top().getByRole('button', { name: '返回' }).query()).toBeNull()
  // The machine carries the same number as the scanned label. One characteristic, FFE1, takes the
  // command and also reports the result.
  const phone = machinesNearby({ name: '30010001', services: { FFE0: { FFE1: ['write', 'notify'] } } })
  await start().click()
  await eventually(() => expect(topPage.value?.path).toBe(scanPage))
  expect(useCommonStore().isScanImg).toBe(false)
  // Counted when the scanning page is already open, so that whatever the start button asked is
  // included. From here to the end of the test the number must not grow.
  const asked = (await atServers(world => world.requests.length)) as number
  vi.useFakeTimers()
  emit('sendNo', { no: '30010001', type: 'd2' })
  // Checked without waiting: the scanned code closes the scanning page at once.
  expect(topPage.value?.path).toBe(path)
  await eventually(() => expect(phone.did.map(([what]) => what)).toContain('initialize'))
  await vi.advanceTimersByTimeAsync(4200)
  expect(phone.written).toEqual(['FFE1 with OPEN'])
  phone.hears('FFE0', 'FFE1', 'OK')
  // Ten more seconds after the machine has answered, so that a report sent late to the servers
  // would still be noticed.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await atServers(world => world.requests.length)).toBe(asked)
})

// When the first question fails, /alYunVerify is asked. Its data 'true', a string, leads home; a
// failure there too leads to a restart; and if it is answered while the service stands still,
// scanning begins. Without a network scanning begins as well.
test.for<{ case: string; offline?: true; flag?: object; verify?: object; leads: 'scan' | 'home' | 'restart' }>([
  { case: 'the first answer says so', leads: 'scan' },
  { case: 'nobody knows', flag: { status: 500 }, leads: 'scan' },
  { case: 'there is no network', offline: true, leads: 'scan' },
  {
    case: 'the service itself says that it runs',
    flag: { status: 500 },
    verify: { body: { code: 0, data: 'true' } },
    leads: 'home',
  },
  { case: 'the servers fail', flag: { status: 500 }, verify: { status: 502 }, leads: 'restart' },
])('a tap leads to "$leads" when $case', async ({ offline, flag: first, verify, leads }) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(!offline)
  if (first) await trouble(flag, first)
  if (verify) await trouble('/alYunVerify', verify)
  await start().click()
  if (leads === 'restart') await eventually(() => expect(restart).toHaveBeenCalled())
  if (leads === 'scan') await eventually(() => expect(topPage.value?.path).toBe(scanPage))
  if (leads === 'home') await expect.element(page.getByText('服务器已恢复正常，3秒后将离开应急模式！')).toBeVisible()
  // However the tap ends, the failed requests on the way must not show as an error message.
  expect(overlays.toast).toBeUndefined()
})

test('when the service runs again the app finds its way back by itself', async () => {
  await atServers(world => void (world.of<{ runs: boolean }>('service').runs = true))
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // Both clicks are dispatched directly, the second before the first can have been answered. Only
  // one question may go out, otherwise two countdowns could run.
  start().element().dispatchEvent(new MouseEvent('click'))
  start().element().dispatchEvent(new MouseEvent('click'))
  await expect.element(page.getByText('3秒后')).toBeVisible()
  expect(await sentTo(flag)).toHaveLength(1)
  // After two of the three seconds the text must say one; the third replaces the whole stack with
  // the login page.
  vi.advanceTimersByTime(2000)
  await expect.element(page.getByText('1秒后')).toBeVisible()
  vi.advanceTimersByTime(1000)
  expect(pageStack.map(({ path }) => path)).toEqual(['pages/login/login'])
  await eventually(() => expect(useCommonStore().isScanImg).toBe(true))
})

test('who comes back without a code can start again', async () => {
  await start().click()
  await eventually(() => expect(topPage.value?.path).toBe(scanPage))
  // Returning without a code has to release the guard against double taps, or the second start
  // would do nothing.
  goBack()
  await start().click()
  await eventually(() => expect(topPage.value?.path).toBe(scanPage))
})
