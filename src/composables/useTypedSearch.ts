import { watch, type Ref } from 'vue'
import { useDelay } from './useDelay'

interface Options {
  /** How many characters a word needs; fewer find too much. */
  least?: number
  /** Milliseconds between typing and searching, from the last sign or from the first. */
  pause?: number
  from?: 'first' | 'last'
}

/**
 * Searches while the user types, and at once when they have emptied the field. Returns the search for those who cannot
 * wait, as the keyboard's key does.
 */
export function useTypedSearch(
  typed: Ref<string>,
  search: (word: string) => unknown,
  { least = 1, pause = 500, from }: Options = {},
) {
  const soon = useDelay(() => search(typed.value), pause, from)
  function now() {
    soon.cancel()
    if (!typed.value || typed.value.length >= least) return search(typed.value)
  }
  watch(typed, word => (word && word.length >= least ? soon() : now()))
  return now
}
