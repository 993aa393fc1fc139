import { ref } from 'vue'
import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { useSubmit } from '@/composables/useSubmit'

/**
 * Saves an account and then what its owner finds in their own menu. When only the second half fails, the account
 * exists all the same: another try sends that half alone.
 */
export function useSaveAccount<Data>(
  saveAccount: () => Promise<Reply<Envelope<Data>>>,
  saveMenus: () => Promise<unknown>,
  options: Parameters<typeof useSubmit<Data>>[1],
) {
  let accepted: Reply<Envelope<Data>> | undefined
  /** The answer to an earlier try was lost. */
  let isUnsure = false
  const halfSaved = ref(false)

  const { submit: save, sending: saving } = useSubmit(async () => {
    if (!accepted) {
      const reply = await saveAccount().catch((failure: unknown) => {
        isUnsure = true
        throw failure
      })
      if (!succeeded(reply)) {
        // It is refused most often because it is there already: its owner gets the functions all the same.
        if (isUnsure) await saveMenus().catch(() => {})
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
