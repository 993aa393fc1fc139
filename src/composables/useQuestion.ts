import { getCurrentScope, nextTick, onScopeDispose, ref, watch } from 'vue'
import { isQuiet, Refusal } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'

/**
 * One question to the servers at a time, and the latest wins: whoever asks anew, or forgets it, hears nothing more of the
 * former. Loaders and lists stand on it; a page seldom needs it by itself. The user hears why it was refused.
 */
export function useQuestion({ tell = true } = {}) {
  /** The answer is on its way. */
  const asking = ref(false)
  /** The latest question was refused, or got no answer. */
  const failed = ref(false)
  /** What the servers said when they refused; empty when they gave no reason. */
  const reason = ref<string>()
  let latest = 0
  let again = async () => {}

  function forget() {
    latest++
    asking.value = failed.value = false
    reason.value = undefined
  }
  /**
   * `take` gets the answer, and may go on with the next question. What sends several requests one after the other looks
   * with `isAsked` whether anybody still waits.
   */
  async function ask<Answer>(send: (isAsked: () => boolean) => Promise<Answer>, take: (answer: Answer) => unknown) {
    forget()
    const mine = latest
    const tells = tell && !isQuiet()
    again = () => ask(send, take)
    asking.value = true
    try {
      const answer = await send(() => mine === latest)
      if (mine === latest) await take(answer)
    } catch (failure) {
      if (mine === latest) failed.value = true
      if (!(failure instanceof Refusal)) throw failure
      if (mine !== latest) return
      reason.value = failure.err ?? ''
      if (tells) showToast(failure.message)
    } finally {
      if (mine === latest) asking.value = false
    }
  }
  onScopeDispose(forget)
  return { asking, failed, reason, ask, forget, retry: () => again() }
}

/** When loaders and lists ask by themselves: when the page opens, unless it is told otherwise. */
export interface About {
  /**
   * What the answer is about, such as a site and a state: asks anew whenever that has changed; values are compared, not
   * objects. Nothing (undefined, null, false or an empty text) asks nothing:
   * `about: () => site.value && [site.value.id, status.value]`.
   */
  about?(): unknown
  /** Asks only when the page calls for it. */
  later?: boolean
}

/** Asks on behalf of `about`, unless the page has done so first. The asker calls what this returns before each question. */
export function useSubject({ about = () => true, later }: About, ask: () => unknown) {
  if (later) return () => ({ isNew: false, isNothing: false })
  const now = () => {
    const subject = about()
    return [undefined, null, false, ''].includes(subject as string) ? undefined : JSON.stringify(subject)
  }
  let asked: string | undefined
  const scope = getCurrentScope()!
  const follow = () => (scope.active && now() !== asked ? ask() : undefined)
  watch(now, follow)
  // By then the page has been shown, and may have asked for that reason.
  void nextTick(follow)
  return () => {
    const former = asked
    asked = now()
    return { isNew: former !== undefined && asked !== former, isNothing: asked === undefined }
  }
}
