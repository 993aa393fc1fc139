// A paper dispenser opens to the phone before it.
import '../support/android'
import { h, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import Bluetooth from '@/components/devices/unlocking/Bluetooth.vue'
import { overlays } from '@/framework/dialogs'
import { goBack, topPage, userGoesBack } from '@/framework/pages'
import { listen } from '@/framework/events'
import { mayUse } from '@/utils/getPermission'
import { eventually, page, sentTo, showInPage, trouble } from '../support/app'
import { machinesNearby, type Machine } from '../support/machines'
import { plugins } from '../support/phone'

const name = 'X1230100001'
/**
 * FFE1 both takes the word and gives the answer. The machines in the tests below are variations of
 * this one.
 */
const usual: Machine = { name, services: { 1800: {}, FFE0: { FFE1: ['write', 'notify'] } } }
const widget = ref<InstanceType<typeof Bluetooth>>()
const opened = vi.fn()
/**
 * Put before a step of the phone, as phone.before[step], it makes that step fail.
 */
const refuse = () => {
  throw new Error('refused')
}

let stop: () => void
beforeEach(async () => {
  // With the permission already granted, no question about it comes between a test and its unlock.
  plugins.Geolocation = { checkPermissions: () => ({ coarseLocation: 'granted' }) }
  await showInPage(() => h(Bluetooth, { ref: widget }))
  await eventually(() => expect(widget.value).toBeDefined())
  // The plug-in arrives before the clock stops.
  await mayUse('LOCATION')
  // listen returns the function that ends the listening. afterEach calls it, or the next test
  // would have its events counted twice.
  stop = listen('bluetoothOpenLock', opened)
  vi.useFakeTimers()
  // The toast is shared by all tests here. One left from the test before could be taken for the
  // answer of this one.
  overlays.toast = undefined
})
afterEach(() => {
  stop()
  opened.mockReset()
})

/** Starts an unlock, and waits until the phone has let the app use Bluetooth. */
async function unlock(phone: ReturnType<typeof machinesNearby>, name: string) {
  const answer = widget.value!.open(name)
  await eventually(() => expect(phone.did.filter(([what]) => what !== 'isLocationEnabled')).not.toHaveLength(0))
  // The promise is wrapped in an object on purpose. Returned bare, it would be awaited together
  // with this function, and the test would hang: the unlock cannot end before the caller has moved
  // the clock.
  return { answer }
}
/** The steps that the servers have learnt of, an attempt in each row. */
async function steps(attempts = 1) {
  // Polling needs a running clock, so the fake one goes first. A test that calls this can no
  // longer advance the time afterwards.
  vi.useRealTimers()
  const url = '/hardware/bluetoothLogAdd'
  await expect.poll(() => sentTo(url)).toHaveLength(attempts)
  return (await sentTo<{ logContentList: string[] }>(url)).map(({ body }) => body)
}

test('the dispenser opens, answers and is let go, and the servers learn how', async () => {
  // Neither machine carries the name as it is asked for: one has it in lower case, the other as
  // its localName.
  const phone = machinesNearby({ ...usual, name: 'x1230100001' }, { ...usual, name: 'HC-08', localName: name })
  const { answer } = await unlock(phone, name)
  // The steps fall at fixed times: connecting at 1200 ms, services and notifications at 3200 ms,
  // the word at 4200 ms. After 3200 ms three of the ten seconds have gone, hence the 7 in the
  // dialog.
  await vi.advanceTimersByTimeAsync(200 + 1000 + 2000)
  expect(page.getByText('蓝牙开锁中(7)').query()).toBeVisible()
  // A second call while an unlock is running is turned down at once and leaves the first one
  // undisturbed, which still ends with true.
  expect(await widget.value!.open('X1230100002')).toBe(false)
  await vi.advanceTimersByTimeAsync(1000)
  expect(phone.written).toEqual(['FFE1 with OPEN'])
  expect(await answer).toBe(true)
  expect(opened.mock.calls).toEqual([[true]])
  expect(overlays.toast?.text).toBe('开锁指令已下发')

  // The answer of the dispenser ends the connection and closes the dialog. Until then the link is
  // kept, though the caller already has its true.
  phone.hears('FFE0', 'FFE1', 'OK')
  await vi.advanceTimersByTimeAsync(0)
  expect([...phone.links]).toEqual([])
  expect(page.getByText('蓝牙开锁中').query()).toBeNull()
  const [sent] = await steps()
  expect(sent).toMatchObject({ account: '13800000003', snCode: name })
  // Takes the number in front of each line, with its dots: '1:…' gives '1', and a step written
  // '7.' keeps its dot in the list below.
  const numbers = sent.logContentList.map(line => line.match(/^[\d.]+/)?.[0])
  // The search ends while the phone connects.
  expect(numbers).toContain('5.2')
  // 5.2 may fall anywhere among the others, so it is taken out before the order is compared.
  expect(numbers.filter(number => number !== '5.2')).toEqual(
    '1 2 2 3 3.1 4 5 5.1 6 6.1 7. 7.1 8. 8.1 9. 9.1 9.2 10 10.1 10.2 11 12'.split(' '),
  )
})

test('an answer that overtakes the end of writing opens all the same', async () => {
  const phone = machinesNearby(usual)
  // The hook runs before the write is done, so the answer is in before the app knows that its word
  // went out.
  phone.before.write = () => phone.hears('FFE0', 'FFE1', 'OK')
  const { answer } = await unlock(phone, name)
  await vi.advanceTimersByTimeAsync(200 + 1000 + 2000 + 1000)
  expect(await answer).toBe(true)
  expect(overlays.toast?.text).toBe('开锁指令已下发')
  await vi.advanceTimersByTimeAsync(0)
  expect([...phone.links]).toEqual([])
})

// at is the time in milliseconds by which the attempt has to be over: 1200 for the connection,
// 3200 for services and notifications, 4200 for the word, 8200 for a search without a match. The
// last machine refuses nothing and has no place for the word, so the ten seconds run out, and no
// toast is expected.
test.for<{ case: string; machine?: Machine; name?: string; off?: true; fails?: string; told?: string; at: number }>([
  { case: 'Bluetooth is off', off: true, told: '请打开手机蓝牙', at: 0 },
  { case: 'the phone has none', fails: 'initialize', told: 'Android 系统版本低于 4.3 不支持 BLE', at: 0 },
  { case: 'nobody has the name', name: 'X12', told: '未检测到该蓝牙设备，请重新尝试开锁', at: 8200 },
  { case: 'the connection is refused', fails: 'connect', told: '蓝牙连接失败，请重新尝试开锁', at: 1200 },
  { case: 'the dispenser tells no services', fails: 'getServices', told: '设备服务获取失败，请重新尝试开锁', at: 3200 },
  { case: 'it will not answer', fails: 'startNotifications', told: '开锁失败，请重新尝试开锁', at: 3200 },
  { case: 'it refuses the word', fails: 'write', told: '开锁失败，请重新尝试开锁', at: 4200 },
  { case: 'the machine is another kind', machine: { name, services: { 1800: {} } }, at: 10_000 },
])('nothing opens when $case', async ({ machine = usual, name: wanted = name, off, fails, told, at }) => {
  const phone = machinesNearby(machine)
  phone.isOn = !off
  if (fails) phone.before[fails] = refuse
  const { answer } = await unlock(phone, wanted)
  await vi.advanceTimersByTimeAsync(at)
  expect(overlays.toast?.text).toBe(told)
  expect(await answer).toBe(false)
  // However far the attempt came, no link may be left behind, nor an open dialog.
  expect([...phone.links]).toEqual([])
  expect(page.getByText('蓝牙开锁中').query()).toBeNull()
  expect(opened).not.toHaveBeenCalled()
})

test('"back" gives the attempt up, not the page', async () => {
  const phone = machinesNearby(usual)
  const { answer } = await unlock(phone, name)
  // After 1500 ms the phone is past connecting and has not reached the services at 3200 ms. The
  // 5000 ms below go well beyond the time for writing, so a step still waiting would show up
  // there.
  await vi.advanceTimersByTimeAsync(1500)
  const here = topPage.value
  userGoesBack()
  expect(await answer).toBe(false)
  expect(topPage.value).toBe(here)
  await vi.advanceTimersByTimeAsync(5000)
  expect(phone.written).toEqual([])
  expect(phone.links.size).toBe(0)
})

test('a dispenser without a name is not looked for among the nameless', async () => {
  const phone = machinesNearby({ ...usual, name: '' })
  // An empty name would match a machine whose name is empty as well. It must be turned down before
  // the phone is asked for anything, so this calls open directly: unlock() would wait for a first
  // step that does not come.
  expect(await widget.value!.open('')).toBe(false)
  expect(phone.did).toEqual([])
})

test('some dispensers take another word in another place', async () => {
  // Here the answer comes from one place and the word goes to another, and the word itself is
  // BLE:OPEN instead of OPEN.
  const phone = machinesNearby({ name, services: { 8915: { 8955: ['notify'], 2906: ['write'] } } })
  await unlock(phone, name)
  await vi.advanceTimersByTimeAsync(4200)
  expect(phone.written).toEqual(['2906 with BLE:OPEN'])
})

test('who leaves lets the dispenser go', async () => {
  const phone = machinesNearby(usual)
  await unlock(phone, name)
  // At 2000 ms the phone is connected and nothing has been written yet. Leaving the page must end
  // that link without waiting for the attempt to run out.
  await vi.advanceTimersByTimeAsync(2000)
  expect([...phone.links]).toEqual(['0'])
  goBack()
  await vi.advanceTimersByTimeAsync(0)
  expect([...phone.links]).toEqual([])
})

test('steps that did not reach the servers go with those of the next attempt', async () => {
  await trouble('/hardware/bluetoothLogAdd', { status: 500 })
  // No machine has this name, so the attempt ends with the search at 8200 ms and its steps are
  // sent then. The failed sending replaces the toast about the missing device.
  await unlock(machinesNearby(usual), 'X12')
  await vi.advanceTimersByTimeAsync(8200)
  await eventually(() => expect(overlays.toast?.text).toBe('网络连接异常，请确保网络良好'))
  await trouble('/hardware/bluetoothLogAdd')
  await unlock(machinesNearby(usual), 'X13')
  await vi.advanceTimersByTimeAsync(8200)
  // The second request holds the lines of both attempts, the older first. '1:' with its colon
  // picks the opening line of an attempt and leaves out steps 10 to 12.
  const starts = (await steps(2))[1].logContentList.filter(line => line.startsWith('1:'))
  expect(starts).toEqual(['1:蓝牙初始化成功-蓝牙名称:X12', '1:蓝牙初始化成功-蓝牙名称:X13'])
})

test('with the location service off the phone finds nothing, and says where to turn it on', async () => {
  const phone = machinesNearby(usual)
  phone.locationIsOn = false
  // This test waits for things to appear on the page and has no step to time, so it runs on the
  // real clock.
  vi.useRealTimers()
  const answer = widget.value!.open(name)
  await expect.element(page.getByText('请打开定位服务功能')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).click()
  expect(await answer).toBe(false)
  expect(phone.did.map(([what]) => what)).toContain('openLocationSettings')
})
