import type { ShallowRef } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import type Countdown from './Countdown.vue'

interface Options {
  tell?(text: string): void
  /** False: the countdown begins when the servers have accepted the command. */
  coversAtOnce?: boolean
}

/**
 * Tells a machine something while a countdown covers the page; a refusal ends that early, and is told. The answer may
 * take longer: until then nothing more goes to this machine, but others can be told.
 */
export function useCommand(
  countdown: Readonly<ShallowRef<InstanceType<typeof Countdown> | null>>,
  { tell: say = showToast, coversAtOnce = true }: Options = {},
) {
  const told = new Set<string>()

  /** The servers' answer, or nothing when they refuse. */
  return async function command<Answer>(
    snCode: string,
    tell: () => Promise<Reply<Envelope<Answer>>>,
    refused: (err?: string) => string = () => '设备离线',
  ) {
    if (told.has(snCode)) return
    told.add(snCode)
    let uncover = coversAtOnce ? countdown.value?.open() : undefined
    let accepted = false
    try {
      const { data } = await tell()
      accepted = succeeded({ data })
      if (!accepted) return void say(refused(data.err))
      if (!coversAtOnce) uncover = countdown.value?.open()
      return data
    } finally {
      told.delete(snCode)
      if (!accepted) uncover?.()
    }
  }
}
