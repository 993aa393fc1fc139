// Joins a machine to a gateway. That the order was accepted says little: only the machine's record tells when it is done.
import { onScopeDispose, ref } from 'vue'
import { succeeded } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'
import { joinMachines, machineNow, type FoamMachine } from './foam'

const looks = 5
const lookEvery = 3000

export function useJoining(machine: FoamMachine, gatewayNo: string, joined: () => unknown) {
  const page = usePage()
  const joining = ref(false)
  /** The machine is there, or nobody waits for it any more. */
  let over = false
  let attempt = 0
  let cancelNext = () => {}

  function stop() {
    attempt++
    cancelNext()
    joining.value = false
  }
  onScopeDispose(() => (over = true))

  /** Also an answer that comes after the last look, or after the user has stopped waiting, is good news. */
  async function look() {
    const now = await machineNow(machine.snCode)
    if (over || now?.bluetoothGateWayNo !== gatewayNo) return
    over = true
    stop()
    await joined()
  }
  function lookSoon(left: number) {
    cancelNext = page.later(lookEvery, () => {
      if (left > 1) lookSoon(left - 1)
      else {
        stop()
        cancelNext = page.later(500, () => showToast('设备组网失败'))
      }
      return look()
    })
  }

  async function join() {
    if (joining.value) return
    stop()
    joining.value = true
    over = false
    const mine = attempt
    try {
      const reply = await joinMachines(gatewayNo, [machine])
      if (mine !== attempt) return
      if (succeeded(reply)) return lookSoon(looks)
      showToast(reply.data.err || '组网失败')
      stop()
    } catch (failure) {
      if (mine === attempt) stop()
      throw failure
    }
  }
  return { joining, join, stop }
}
