import { computed, reactive } from 'vue'
import { get, type Envelope } from '@/common/commonRequest'
import { useRows } from './useRows'

/** What the servers offer to choose from, ready for a ChoiceCell. `name` says which field users read. */
export function useChoices<Name extends string>(address: string, name: Name, options?: Parameters<typeof useRows>[1]) {
  type Entry = { id: number } & Record<Name, string>
  const { rows, failed, load } = useRows(() => get<Envelope<Entry[] | null>>(address), options)
  const choices = computed(() => rows.value?.map(entry => ({ key: entry.id, value: entry[name] })))
  return reactive({ choices, failed, onRetry: load })
}
