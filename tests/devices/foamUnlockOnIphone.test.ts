// A foam machine opens to an iPhone, which shows the machines' services in another order and writes in other ways.
import '../support/ios'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cancel, startFind } from '@/utils/foamBluetoothUnlock'
import { machinesNearby, type Machine } from '../support/machines'

const name = 'X5230100001'
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cancel()
  vi.useRealTimers()
})

test.for<{ services: Machine['services']; written: string }>([
  { services: { FFE0: { FFE1: ['write', 'writeWithoutResponse'] }, ABCD: {} }, written: 'with' },
  { services: { ABCD: {}, FFE0: { FFE1: ['write', 'writeWithoutResponse'] } }, written: 'without' },
])('the machine is written to $written response', async ({ services, written }) => {
  const phone = machinesNearby({ name, services })
  const started = Date.now()
  const answers: unknown[] = []
  startFind(name, opened => answers.push([opened, Date.now() - started]))
  await vi.advanceTimersByTimeAsync(20_000)
  expect(answers).toEqual([[true, 1000 + 2000 + 800 + 500]])
  expect(phone.written).toEqual([`FFE1 ${written} [01:OPEN]`])
})

test('a link that breaks is mended once', async () => {
  const phone = machinesNearby({ name, services: { FFE0: { FFE1: ['write'] } } })
  let breaks = 2
  phone.before.getServices = () => breaks-- > 0 && phone.links.clear()
  const callback = vi.fn()
  startFind(name, callback)
  // Connected anew it breaks again, and the five questions that are left find no link.
  await vi.advanceTimersByTimeAsync(1000 + 2000 + 800 + 300 + 1200 + 4 * 300)
  expect(callback.mock.calls).toEqual([[false]])
  expect(phone.did.filter(([what]) => what === 'connect')).toHaveLength(2)

  breaks = 1
  startFind(name, callback)
  await vi.advanceTimersByTimeAsync(1000 + 2000 + 800 + 300 + 1200 + 500)
  expect(callback.mock.lastCall).toEqual([true])
})
