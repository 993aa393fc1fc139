// In a browser the user picks the machine from the browser's own list.
import { afterEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { startFind } from '@/utils/foamBluetoothUnlock'

/**
 * Undefined where the browser has no Bluetooth. The tests define a property on `navigator` itself,
 * which hides this one on the prototype.
 */
const real = Object.getOwnPropertyDescriptor(Navigator.prototype, 'bluetooth')
const setBluetooth = (bluetooth: unknown) =>
  Object.defineProperty(navigator, 'bluetooth', { value: bluetooth, configurable: true })
afterEach(() => {
  vi.useRealTimers()
  // Puts the real getter on `navigator` in place of the fake. It stays configurable, so the next
  // test can replace it again.
  if (real) Object.defineProperty(navigator, 'bluetooth', { ...real, configurable: true })
})
/**
 * Turns the callback of `startFind` into a promise for its result, true once the machine has
 * opened.
 */
const unlock = () => new Promise(resolve => startFind('X5230100001', resolve))

test('a browser without Bluetooth says so', async () => {
  setBluetooth(undefined)
  expect(await unlock()).toBe(false)
  expect(overlays.toast?.text).toBe('当前浏览器不支持蓝牙，请使用手机应用')
})

test('the browser offers machines of the name only, and the picked one opens', async () => {
  const writeValueWithResponse = vi.fn()
  const characteristic = {
    uuid: '0000ffe1-0000-1000-8000-00805f9b34fb',
    properties: { write: true },
    getDescriptors: () => [],
    writeValueWithResponse,
  }
  // The service and its characteristic can be looked up singly or as a list, with the same objects
  // either way, so the test does not depend on which way the code takes.
  const service = {
    uuid: '0000ffe0-0000-1000-8000-00805f9b34fb',
    getCharacteristics: async () => [characteristic],
    getCharacteristic: async () => characteristic,
  }
  const gatt = {
    connect: vi.fn(),
    disconnect: vi.fn(),
    getPrimaryServices: async () => [service],
    getPrimaryService: async () => service,
  }
  const device = { id: '1', name: 'X5230100001', gatt, addEventListener() {}, removeEventListener() {} }
  const requestDevice = vi.fn(async () => device)
  setBluetooth({ getAvailability: async () => true, requestDevice, getDevices: async () => [] })
  // Faked before the unlocking starts, so that its waits run on the fake clock.
  vi.useFakeTimers()
  const opened = unlock()
  await expect.poll(() => requestDevice.mock.calls).toHaveLength(1)
  // The successful result has to be there after these 3500 ms of waiting.
  await vi.advanceTimersByTimeAsync(1000 + 2000 + 500)
  expect(await opened).toBe(true)
  expect(requestDevice).toHaveBeenCalledWith(expect.objectContaining({ filters: [{ name: 'X5230100001' }] }))
  // The first argument of the first write, decoded below as the text of the command.
  const [[frame]] = writeValueWithResponse.mock.calls
  expect(new TextDecoder().decode(frame as DataView)).toBe('[01:OPEN]')
  // The connection has to be closed within 300 ms after the result.
  await vi.advanceTimersByTimeAsync(300)
  expect(gatt.disconnect).toHaveBeenCalled()

  // A browser rejects with `NotFoundError` when the user closes its list. The clock is still fake
  // and nobody moves it, so this answer must come without any wait.
  requestDevice.mockRejectedValue(new DOMException('User cancelled', 'NotFoundError'))
  expect(await unlock()).toBe(false)
  expect(overlays.toast?.text).toBe('没有选择设备')
})
