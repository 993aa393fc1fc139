// Opens a foam machine from the phone itself, without the servers. A machine is found by its serial number, which is its
// Bluetooth name.
import { showToast } from '@/framework/dialogs'
import * as bluetooth from '@/platform/bluetooth'
import { system } from '@/platform/system'
import { Attempts, type Attempt } from './attempts'
import { performUnlock } from './performFoamUnlock'
import { searchFoam } from './searchFoam'

const heldLinkSettles = system === 'ios' ? 1000 : 300
const newLinkSettles = 2000
/** After an unlock the link stays open for a moment, in which another one can use it. */
const linkStays = system === 'ios' ? 1000 : 300

const attempts = new Attempts()
let unlocking = false
let cleanupTimer: ReturnType<typeof setTimeout>
/** The latest clean-up; the next attempt waits for it. */
let cleanup = Promise.resolve()

/**
 * Unlocks the machine of a serial number. The callback learns whether it opened, and the user why not; neither hears of an
 * attempt that was cancelled, or replaced by another.
 */
export function startFind(snCode: string, callback: (opened: boolean) => unknown) {
  clearTimeout(cleanupTimer)
  const attempt = attempts.start()
  function finish(opened: boolean) {
    unlocking = false
    cleanupTimer = setTimeout(cleanUp, opened ? linkStays : 0)
    callback(opened)
  }
  function fail(text: string) {
    showToast(text)
    finish(false)
  }

  void attempt.run(async () => {
    await attempt.step(unlocking ? cleanUp() : cleanup)
    // Machines without a name are all around, and none of them is meant.
    if (!snCode) return fail('未找到相关设备')
    unlocking = true
    await attempt.step(bluetooth.open(snCode), failure => fail(bluetooth.adviceOn(failure) ?? '请打开手机蓝牙'))
    let deviceId = await takeOver(snCode, attempt)
    if (!deviceId) {
      await attempt.step(bluetooth.startDiscovery({ repeats: true }), () => fail('搜索蓝牙设备失败'))
      deviceId = await searchFoam(snCode, attempt)
      if (!deviceId) return fail('未找到相关设备')
      void bluetooth.stopDiscovery().catch(() => {})
      await attempt.step(bluetooth.connect(deviceId), () => fail('蓝牙连接失败，请重试'))
      await attempt.pause(newLinkSettles)
    }
    finish(await performUnlock(deviceId, attempt))
  })
}

/** Gives the running attempt up. */
export function cancel() {
  attempts.end()
  void cleanUp()
}

function cleanUp() {
  clearTimeout(cleanupTimer)
  unlocking = false
  return (cleanup = bluetooth.close().catch(() => {}))
}

/** Uses the link that the phone already has with the machine, if any. */
async function takeOver(snCode: string, attempt: Attempt) {
  const held = await attempt.try(bluetooth.connected())
  const machine = held?.find(({ name, localName }) => name === snCode || localName === snCode)
  if (!machine || !(await attempt.succeeds(bluetooth.connect(machine.deviceId)))) return
  await attempt.pause(heldLinkSettles)
  return machine.deviceId
}
