// Waits for a foam machine to make itself heard over Bluetooth.
import * as bluetooth from '@/platform/bluetooth'
import type { Attempt } from './attempts'

/** Looks every second who is there, and gives up after ten. */
export async function searchFoam(snCode: string, attempt: Attempt) {
  for (let look = 1; look < 10; look++) {
    await attempt.pause(1000)
    const found = await attempt.try(bluetooth.discovered())
    const machine = found?.find(({ name }) => name === snCode)
    if (machine) return machine.deviceId
  }
  await attempt.pause(1000)
}
