import type { ShallowRef } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import type Countdown from './Countdown.vue'

/** Tells a machine something while a countdown covers the page; a refusal ends that early, and is told. */
export function useCommand(countdown: Readonly<ShallowRef<InstanceType<typeof Countdown> | null>>) {
  let sending = false

  /** The servers' answer, or nothing when they refuse. */
  return async function command<Answer>(
    tell: () => Promise<Reply<Envelope<Answer>>>,
    refused: (err?: string) => string = () => '设备离线',
  ) {
    if (sending) return
    sending = true
    countdown.value?.open()
    let accepted = false
    try {
      const { data } = await tell()
      accepted = succeeded({ data })
      if (accepted) return data
      showToast(refused(data.err))
    } finally {
      sending = false
      if (!accepted) countdown.value?.clearTimer()
    }
  }
}
