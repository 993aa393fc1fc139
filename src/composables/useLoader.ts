import { ref, type Ref } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'

/** What one request answers, asked for as often as the page likes. A reply to an older question is dropped. */
export function useLoader<Data>(
  ask: () => Promise<Reply<Envelope<Data>>>,
  {
    tell,
  }: {
    /** Says why the servers refuse; the text stands for a reason that they don't give. */ tell?: boolean | string
  } = {},
) {
  /** Nothing until the first good answer; a later failure leaves it as it was. */
  const data = ref() as Ref<Data | undefined>
  /** The latest question was refused, or got no answer. */
  const failed = ref(false)
  let question = 0

  async function load() {
    const mine = ++question
    failed.value = false
    try {
      const reply = await ask()
      if (mine !== question) return
      if (succeeded(reply)) data.value = reply.data.data
      else {
        failed.value = true
        if (tell) showToast(reply.data.err || (tell === true ? '加载失败' : tell), { duration: 3000 })
      }
    } catch (failure) {
      if (mine === question) failed.value = true
      throw failure
    }
  }
  /** For another filter or site, of which the former answer says nothing. */
  function restart() {
    data.value = undefined
    return load()
  }
  return { data, failed, load, restart }
}
