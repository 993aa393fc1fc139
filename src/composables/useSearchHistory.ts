import { ref } from 'vue'
import { ownValue } from '@/platform/storage'

/**
 * What was searched for, the latest first, and no more than `most` of it. Words taken out come back unless the list is
 * saved.
 */
export function useSearchHistory(key: string, most = Infinity) {
  const kept = ownValue<string[]>(key)
  const words = ref<string[]>([])
  const read = () => (words.value = kept.read() ?? [])
  const save = (list = words.value) => kept.write((words.value = list))
  read()
  return {
    words,
    read,
    save,
    remember: (word: string) => save([word, ...words.value.filter(other => other !== word)].slice(0, most)),
    takeOut: (word: string) => (words.value = words.value.filter(other => other !== word)),
  }
}
