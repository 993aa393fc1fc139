// A foam machine opens to the phone before it, on Android.
import '../support/android'
import { beforeEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { cancel, startFind } from '@/utils/foamBluetoothUnlock'
import { machinesNearby, type Machine } from '../support/machines'

const frame = '[01:OPEN]'
const name = 'X5230100001'
const usual: Machine = { name, services: { 1800: {}, 1801: {}, FFE0: { FFE1: ['write', 'notify'] } } }
const nordic = (part: number) => `6e40000${part}-b5a3-f393-e0a9-e50e24dcca9e`

beforeEach(() => {
  vi.useFakeTimers()
  overlays.toast = undefined
  return async () => {
    cancel()
    await vi.runAllTimersAsync()
    vi.useRealTimers()
  }
})

/** Starts an unlock; the answer arrives in the list, with the milliseconds until then. */
function unlock(snCode = name) {
  const started = Date.now()
  const answers: [opened: boolean, at: number][] = []
  startFind(snCode, opened => answers.push([opened, Date.now() - started]))
  return answers
}
const refuse = () => {
  throw new Error('refused')
}

test('among several machines the one of the serial number opens, and is let go after a moment', async () => {
  const phone = machinesNearby({ ...usual, name: 'X5230100002' }, { ...usual, name: undefined }, usual)
  const answers = unlock()
  await vi.advanceTimersByTimeAsync(1000 + 2000 + 500)
  expect(answers).toEqual([[true, 3500]])
  expect(phone.written).toEqual([`FFE1 with ${frame}`])
  expect([...phone.links]).toEqual(['2'])
  await vi.advanceTimersByTimeAsync(300)
  expect([...phone.links]).toEqual([])
})

const deaf = { 1800: {}, 1801: {} }
test.for<{ machine: string; services: Machine['services']; written: string; at: number; refuses?: 'write' }>([
  {
    machine: 'with two services is tried by their kind',
    services: { FFE0: { FFE1: ['write'] }, [nordic(1)]: { [nordic(2)]: ['writeWithoutResponse'], [nordic(3)]: [] } },
    written: '6E400002 without',
    at: 3000 + 800,
  },
  {
    machine: 'that names no writable place is written to where others of its kind listen',
    services: { ...deaf, 8955: { 8955: ['notify'], 2906: [] } },
    written: '2906 with',
    at: 3000 + 800,
  },
  {
    machine: 'that refuses the usual way is written to in another',
    services: { ...deaf, ABCD: { 1234: ['write', 'writeWithoutResponse'] } },
    refuses: 'write',
    written: '1234 without',
    at: 3000 + 500 + 500 + 200,
  },
])('a machine $machine', async ({ services, refuses, written, at }) => {
  const phone = machinesNearby({ name, services })
  if (refuses) phone.before[refuses] = refuse
  const answers = unlock()
  await vi.advanceTimersByTimeAsync(20_000)
  expect({ written: phone.written, answers }).toEqual({ written: [`${written} ${frame}`], answers: [[true, at]] })
})

test.for<{ case: string; machine?: Machine; fails?: string; off?: true; told: string; at: number }>([
  { case: 'Bluetooth is off', off: true, told: '请打开手机蓝牙', at: 0 },
  { case: 'the search is refused', fails: 'requestLEScan', told: '搜索蓝牙设备失败', at: 0 },
  {
    case: 'the machine only calls itself so',
    machine: { ...usual, name: 'x', localName: name },
    told: '未找到相关设备',
    at: 10_000,
  },
  { case: 'the connection is refused', fails: 'connect', told: '蓝牙连接失败，请重试', at: 1000 },
  { case: 'it tells no services', fails: 'getServices', told: '开锁失败，请重试', at: 3000 + 4 * 300 },
  {
    case: 'it takes nothing',
    machine: { name, services: { 1800: { '2A00': ['notify'] } } },
    told: '未找到可写蓝牙服务',
    at: 3000,
  },
  // The usual place, then the same with the rest of the ways.
  { case: 'it refuses every word', fails: 'write', told: '开锁失败，请重试', at: 3000 + 500 + 800 + 3 * 200 + 200 },
])('nothing opens when $case', async ({ machine = usual, fails, off, told, at }) => {
  const phone = machinesNearby(machine)
  phone.isOn = !off
  if (fails) phone.before[fails] = refuse
  if (fails === 'write') phone.before.writeWithoutResponse = refuse
  const answers = unlock()
  await vi.advanceTimersByTimeAsync(at)
  expect({ answers, told: overlays.toast?.text }).toEqual({ answers: [[false, at]], told })
  await vi.advanceTimersByTimeAsync(1)
  expect([...phone.links]).toEqual([])
})

test('a machine without a serial number is not looked for among the nameless', async () => {
  const phone = machinesNearby({ ...usual, name: '' })
  const answers = unlock('')
  await vi.advanceTimersByTimeAsync(0)
  expect(answers).toEqual([[false, 0]])
  expect(phone.did.map(([what]) => what)).not.toContain('requestLEScan')
})

test('a second start takes the place of the first, once Bluetooth has been closed', async () => {
  const phone = machinesNearby(usual, { ...usual, name: 'X5230100002' })
  const first = unlock()
  await vi.advanceTimersByTimeAsync(2500)
  const second = unlock('X5230100002')
  await vi.advanceTimersByTimeAsync(3500)
  expect({ first, second }).toEqual({ first: [], second: [[true, 3500]] })
  expect([...phone.links]).toEqual(['1'])
  expect(phone.written).toHaveLength(1)
})

test('who unlocks again at once uses the link that is still open', async () => {
  const phone = machinesNearby(usual)
  unlock()
  await vi.advanceTimersByTimeAsync(3600)
  const again = unlock()
  await vi.advanceTimersByTimeAsync(800)
  expect(again).toEqual([[true, 300 + 500]])
  expect(phone.did.filter(([what]) => what === 'requestLEScan')).toHaveLength(1)
})

test('who gives up hears nothing more, even when the machine takes its time to connect', async () => {
  const phone = machinesNearby(usual)
  phone.before.connect = () => new Promise(resolve => setTimeout(resolve, 5000))
  const answers = unlock()
  await vi.advanceTimersByTimeAsync(2000)
  cancel()
  await vi.advanceTimersByTimeAsync(20_000)
  expect({ answers, links: [...phone.links], written: phone.written }).toEqual({ answers: [], links: [], written: [] })
})
