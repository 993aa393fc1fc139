// The limits of a foam machine reach it over Bluetooth, or the user learns that they don't.
import '../support/android'
import { watch } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { setLimits } from '@/utils/foamBluetooth'
import { machinesNearby, type Machine } from '../support/machines'

const name = 'X5230100001'
const limits = { inductionCountSet: 300, secondLowerInductionCountSet: 1600, secondPowerSet: 6550 }
const usual: Machine = {
  name,
  services: { 1800: {}, 1801: {}, FFE0: { FFE2: ['writeWithoutResponse'], FFE1: ['write'] } },
}

/** What the user was told last; it is gone from the screen soon. */
let told: string | undefined
beforeEach(() => {
  vi.useFakeTimers()
  told = undefined
  const stop = watch(
    () => overlays.toast?.text,
    text => (told = text ?? told),
    { flush: 'sync' },
  )
  return () => {
    stop()
    vi.useRealTimers()
  }
})

test('both frames reach the machine, which is let go; Bluetooth stays open', async () => {
  const phone = machinesNearby({ ...usual, name: undefined }, usual)
  const done = setLimits(name, limits)
  expect(await setLimits(name, limits)).toBe(false)
  expect(told).toBe('正在开锁，请稍等')
  await vi.advanceTimersByTimeAsync(1000 + 1500)
  expect(await done).toBe(true)
  expect(phone.written).toEqual(['FFE1 with [08:300,0]', 'FFE1 with [10:1600,6550]'])
  expect([...phone.links]).toEqual([])
})

test.for<{ case: string; machine?: Machine; fails?: string; nth?: number; says: string; written?: number }>([
  { case: 'nobody has the name', machine: { ...usual, name: 'X5' }, says: '未搜索到设备' },
  { case: 'Bluetooth is off', fails: 'initialize', says: '请打开手机蓝牙' },
  { case: 'the search is refused', fails: 'requestLEScan', says: '搜索蓝牙设备失败' },
  { case: 'the connection is refused', fails: 'connect', says: '连接失败' },
  { case: 'the link breaks', fails: 'getServices', says: '设备服务获取失败，请重新尝试开锁' },
  {
    case: 'it has too few services',
    machine: { name, services: { FFE0: { FFE1: ['write'] } } },
    says: '指令下发失败，请重新尝试',
  },
  { case: 'it refuses the first frame', fails: 'write', nth: 1, written: 1, says: '指令下发失败，请重新尝试' },
  { case: 'it refuses the second frame', fails: 'write', nth: 2, written: 1, says: '指令下发失败，请重新尝试' },
])('nothing is said to be set when $case', async ({ machine = usual, fails, nth, says, written = 0 }) => {
  const phone = machinesNearby(machine)
  let calls = 0
  if (fails)
    phone.before[fails] = () => {
      if (!nth || ++calls === nth) throw new Error('refused')
    }
  const done = setLimits(name, limits)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(await done).toBe(false)
  expect(phone.written).toHaveLength(written)
  expect([...phone.links]).toEqual([])
  expect(told).toBe(says)
})
