import { ref } from 'vue'
import { notSent, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { useSubmit } from '@/composables/useSubmit'

/**
 * Saves an account and then what its owner finds in their own menu. When only the second half fails, the account
 * exists all the same: another try sends that half alone.
 */
export function useSaveAccount<Data>(
  /** Under which the servers know the account. */
  mobile: () => string,
  saveAccount: () => Promise<Reply<Envelope<Data>>>,
  saveMenus: () => Promise<unknown>,
  options: Parameters<typeof useSubmit<Data>>[1],
) {
  let accepted: Reply<Envelope<Data>> | undefined
  /** The number for which an answer was lost. */
  let unsure: string | undefined
  const halfSaved = ref(false)

  const { submit: save, sending: saving } = useSubmit(async () => {
    if (!accepted) {
      const reply = await saveAccount().catch((failure: unknown) => {
        if (failure !== notSent) unsure = mobile()
        throw failure
      })
      if (!succeeded(reply)) {
        // It is refused most often because it is there already: its owner gets the functions all the same.
        if (unsure === mobile()) await saveMenus().catch(() => {})
        return reply
      }
      accepted = reply
    }
    try {
      await saveMenus()
    } catch (failure) {
      halfSaved.value = true
      throw failure
    }
    return accepted
  }, options)
  return { save, saving, halfSaved }
}
