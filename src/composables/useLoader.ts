import { computed, ref, type Ref } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'

interface Options {
  /** Says why the servers refuse; the text stands for a reason that they don't give. */
  tell?: boolean | string
}

/** What one request answers, asked for as often as the page likes. A reply to an older question is dropped. */
export function useLoader<Data>(ask: () => Promise<Reply<Envelope<Data | null>>>, { tell }: Options = {}) {
  /** Nothing until the first good answer; null when the servers have nothing. A later failure leaves it as it was. */
  const data = ref() as Ref<Data | null | undefined>
  /** The latest question was refused, or got no answer. */
  const failed = ref(false)
  /** What the servers said when they refused. */
  const reason = ref<string>()
  let question = 0

  async function load() {
    const mine = ++question
    failed.value = false
    reason.value = undefined
    try {
      const reply = await ask()
      if (mine !== question) return
      if (succeeded(reply)) data.value = reply.data.data
      else {
        failed.value = true
        reason.value = reply.data.err
        if (tell) showToast(reply.data.err || (tell === true ? '加载失败' : tell), { duration: 3000 })
      }
    } catch (failure) {
      if (mine === question) failed.value = true
      throw failure
    }
  }
  /** For another site, day or person: what belongs to the former goes at once. */
  function restart() {
    data.value = undefined
    return load()
  }
  /** There is nothing to show and nothing on its way, for those who can't do without. */
  const missing = computed(() => failed.value || data.value === null)
  return { data, failed, reason, missing, load, restart }
}
