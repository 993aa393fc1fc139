import type { ShallowRef } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import type Countdown from './Countdown.vue'

/**
 * Tells a machine something while a countdown covers the page; a refusal ends that early, and is told. The answer may
 * take longer: until then nothing more goes to this machine, but others can be told.
 */
export function useCommand(countdown: Readonly<ShallowRef<InstanceType<typeof Countdown> | null>>) {
  const told = new Set<string>()

  /** The servers' answer, or nothing when they refuse. */
  return async function command<Answer>(
    snCode: string,
    tell: () => Promise<Reply<Envelope<Answer>>>,
    refused: (err?: string) => string = () => '设备离线',
  ) {
    if (told.has(snCode)) return
    told.add(snCode)
    const uncover = countdown.value?.open()
    let accepted = false
    try {
      const { data } = await tell()
      accepted = succeeded({ data })
      if (accepted) return data
      showToast(refused(data.err))
    } finally {
      told.delete(snCode)
      if (!accepted) uncover?.()
    }
  }
}
