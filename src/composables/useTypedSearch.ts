import { ref, watch, type Ref } from 'vue'
import { useDelay } from './useDelay'

interface Options {
  /** How many characters a word needs; fewer find too much. */
  least?: number
  /** Milliseconds between typing and searching, from the last sign or from the first. */
  pause?: number
  from?: 'first' | 'last'
}

/**
 * The word to search for follows what the user types after a pause, and at once when they have emptied the field or
 * call `search`, as the keyboard's key does. A list whose `about` names the word searches by itself.
 */
export function useTypedSearch(typed: Ref<string>, { least = 1, pause = 500, from }: Options = {}) {
  const word = ref(typed.value)
  const soon = useDelay(() => (word.value = typed.value), pause, from)
  function search() {
    soon.cancel()
    if (!typed.value || typed.value.length >= least) word.value = typed.value
  }
  watch(typed, now => (now && now.length >= least ? soon() : search()))
  return { word, search }
}
