import { onMounted, ref, useTemplateRef, type Ref } from 'vue'
import { notSent, succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { useSubmit } from '@/composables/useSubmit'

/**
 * Saves an account and then what its owner finds in their own menu, for which a MenuList bears ref="menus". When only the
 * second half fails, the account exists all the same: another try sends that half alone.
 */
export function useSaveAccount<Data>(
  /** The number in the form. */
  mobile: () => string,
  /** The number under which the servers know the account. */
  phone: Ref<string | undefined>,
  saveAccount: () => Promise<Reply<Envelope<Data>>>,
  options: Parameters<typeof useSubmit<Data>>[1],
) {
  const menus = useTemplateRef<{ setMenus(mobile: string): Promise<void> }>('menus')
  /** Stays when the page has gone: who leaves after the first half would have an account without the second. */
  let setMenus: (mobile: string) => Promise<void>
  onMounted(() => ({ setMenus } = menus.value!))
  function saveMenus() {
    phone.value = mobile()
    return setMenus(mobile())
  }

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
