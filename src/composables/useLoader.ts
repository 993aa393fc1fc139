import { computed, ref, type Ref } from 'vue'
import { dataOf, type Envelope, type Reply } from '@/common/commonRequest'
import { useQuestion, useSubject, type About } from './useQuestion'

interface Options extends About {
  /** With false the user hears nothing of a refusal; a text stands for a reason that the servers don't give. */
  tell?: boolean | string
}

/** What one request answers, asked for as often as the page likes. A reply to an older question is dropped. */
export function useLoader<Data>(
  send: () => Promise<Reply<Envelope<Data | null>>>,
  { tell = true, ...when }: Options = {},
) {
  /** Nothing until the first good answer; null when the servers have nothing. A later failure leaves it as it was. */
  const data = ref() as Ref<Data | null | undefined>
  const { failed, reason, ask, forget } = useQuestion({ tell: !!tell })
  const subject = useSubject(when, load)

  async function load() {
    const { isNew, isNothing } = subject()
    if (isNew) clear()
    if (isNothing) return
    await ask(
      () => dataOf(send(), typeof tell === 'string' ? tell : undefined),
      answer => (data.value = answer),
    )
  }
  function clear() {
    forget()
    data.value = undefined
  }
  /** What belongs to the former question goes at once. */
  function restart() {
    clear()
    return load()
  }
  /** There is nothing to show and nothing on its way, for those who can't do without. */
  const missing = computed(() => failed.value || data.value === null)
  return { data, failed, reason, missing, load, restart }
}
