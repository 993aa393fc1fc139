// The button that sends an SMS code and can be tapped again after a minute.
import { computed, onScopeDispose, ref } from 'vue'
import { dataOf, post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showToast } from '@/framework/dialogs'
import { isPoneAvailable } from '@/utils'
import { secondsUntil } from '@/utils/dates'

interface Options {
  /** Said when the number is none. */
  wrong: string
  /** Said when the code is on its way. */
  done?: string
  /** The button also waits out its minute after a failure. */
  fullMinute?: boolean
}

export function useSmsCode(number: () => string, { wrong, done, fullMinute }: Options) {
  const seconds = ref(0)
  const codeText = computed(() => (seconds.value ? `${seconds.value}s后点击` : '获取验证码'))
  let timer: ReturnType<typeof setInterval> | undefined

  function reset() {
    clearInterval(timer)
    seconds.value = 0
  }
  onScopeDispose(reset)

  async function sendCode() {
    if (!isPoneAvailable(number())) return showToast(wrong)
    if (seconds.value) return
    seconds.value = 60
    const end = Date.now() + 60_000
    const mine = (timer = setInterval(() => (seconds.value = secondsUntil(end)) || reset(), 1000))
    let sent = false
    try {
      await dataOf(post(service.member.smsSend, { number: number(), randCode: '' }), '发送失败')
      sent = true
      if (done) showToast(done)
    } finally {
      // Meanwhile the minute may be that of another number.
      if (!sent && !fullMinute && mine === timer) reset()
    }
  }
  return { codeText, sendCode, reset }
}
