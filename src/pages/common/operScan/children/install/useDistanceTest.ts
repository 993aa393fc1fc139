// Lets a dispenser measure its cubicle: the command goes out, the device takes it, the value comes back.
import { ref } from 'vue'
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { masked, showToast } from '@/framework/dialogs'
import { usePage } from '@/framework/page'

const noServer = '与服务器网络通信异常，请确保网络连接良好'
const noDevice = '设备网络连接异常或设备故障'
/** By the state of the command. */
const deliveries = ['服务端指令接受成功', '设备接收指令成功', noDevice, '设备接收指令成功', noDevice]
/**
 * At 2.5 s apart, the last question leaves after 25 s.
 */
const polls = 10
const seconds = 40

/**
 * `start` sends the command, `followCommand` asks whether the device took it, and `measure` asks
 * for the value. Both loops raise `stage` as they begin, which silences answers still due to what
 * ran before.
 */
export function useDistanceTest(snCode: string) {
  const page = usePage()
  const wait = (ms: number) => new Promise<void>(resolve => page.later(ms, resolve))
  /** In cm; empty until the device has measured. */
  const value = ref('')
  const status = ref('')
  const label = ref('开始检测')
  const running = ref(false)
  /** Answers that belong to an earlier stage count no more. */
  let stage = 0

  // Raising `stage` stops whichever loop runs and drops its open answers. Without a text the
  // status stays as it is; the label is left to `finish`.
  function end(text = status.value) {
    stage++
    status.value = text
    running.value = false
  }

  async function start() {
    if (running.value) return
    running.value = true
    status.value = ''
    try {
      const reply = await masked(get<Envelope<string>>(direct.maintain.downCommand, { snCode }), '发送指令中…')
      if (!succeeded(reply)) {
        showToast(reply.data.err || '检测失败')
        return end()
      }
      // Only an accepted command clears the last value; a refused one leaves it standing.
      value.value = ''
      status.value = '客户端检测指令已下发'
      void followCommand(reply.data.data)
    } catch {
      showToast('手机网络连接异常')
      end(noServer)
    }
  }

  async function followCommand(messageId: string) {
    const mine = ++stage
    for (let nth = 1; nth <= polls; nth++) {
      await wait(2500)
      if (mine !== stage) return
      // Not awaited, so a slow answer does not delay the next question; several can be open in one
      // stage.
      void askDelivery(messageId, nth === polls)
    }
  }
  async function askDelivery(messageId: string, last: boolean) {
    const mine = stage
    const reply = await get<Envelope<{ downState: number } | null>>(direct.maintain.checkDownState, {
      messageId,
    }).catch(() => undefined)
    if (mine !== stage) return
    // The tenth answer ends the wait whatever state it carries: with a reply the device gets the
    // blame, without one the network.
    if (last) return end(reply ? noDevice : noServer)
    // A failed question gives NaN, which matches no state, so the status stays and the next poll
    // tries again.
    const state = reply && succeeded(reply) ? Number(reply.data.data?.downState) : NaN
    if (state === 2 || state === 4) return end(noDevice)
    status.value = deliveries[state] ?? status.value
    if (state === 1) void measure()
  }

  async function measure() {
    const mine = ++stage
    let asking = false
    for (let left = seconds - 1; left >= 0; left--) {
      label.value = `${String(left).padStart(2, '0')}s`
      // While a question is still open, this second passes without a new one.
      if (!asking) {
        asking = true
        void askValue(left === 0).finally(() => (asking = false))
      }
      await wait(1000)
      if (mine !== stage) return
    }
    finish('网络通信异常或设备故障，未收到设备检测值')
  }
  async function askValue(last: boolean) {
    const mine = stage
    const reply = await get<Envelope<string | null>>(direct.maintain.checkDistance, { snCode }).catch(() => undefined)
    if (mine !== stage || !reply) return
    if (!succeeded(reply)) {
      showToast(reply.data.err || '检测失败')
      return finish('')
    }
    // `null` becomes empty text and means not measured yet, while 0 would become '0' and end the
    // run.
    value.value = String(reply.data.data ?? '')
    if (value.value) finish('检测完成')
    else if (!last) status.value = '设备正在检测中…'
  }
  function finish(text: string) {
    label.value = '重新检测'
    end(text)
  }

  /** Nothing is to be known any more. */
  const stop = () => running.value && finish('')

  return { value, status, label, running, start, stop }
}
