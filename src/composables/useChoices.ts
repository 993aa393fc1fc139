import { computed, reactive } from 'vue'
import { get, type Envelope } from '@/common/commonRequest'
import { useLoader } from './useLoader'

/** What the servers offer to choose from, ready for a ChoiceCell. `name` says which field users read. */
export function useChoices<Name extends string>(
  address: string,
  name: Name,
  options?: Parameters<typeof useLoader>[1],
) {
  type Entry = { id: number } & Record<Name, string>
  const { data, failed, load } = useLoader(() => get<Envelope<Entry[] | null>>(address), options)
  void load()
  const choices = computed(() =>
    data.value === null ? [] : data.value?.map(entry => ({ key: entry.id, value: entry[name] })),
  )
  return reactive({ choices, failed, onRetry: load })
}
