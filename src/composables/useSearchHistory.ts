import { ref } from 'vue'
import { getStored, store } from '@/platform/storage'

/** What was searched for, the latest first. Words taken out come back unless the list is saved. */
export function useSearchHistory(key: string) {
  const words = ref<string[]>([])
  const read = () => (words.value = getStored<string[]>(key) ?? [])
  const save = (list = words.value) => store(key, (words.value = list))
  read()
  return {
    words,
    read,
    save,
    remember: (word: string) => save([word, ...words.value.filter(other => other !== word)]),
    takeOut: (word: string) => (words.value = words.value.filter(other => other !== word)),
  }
}
