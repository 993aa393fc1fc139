// Gateways, or the machines around one: page by page, by state and by what the user types of a number or a place.
import { ref } from 'vue'
import { usePagedList, type PageOf } from '@/composables/usePagedList'
import { useTypedSearch } from '@/composables/useTypedSearch'

export interface MachineQuery {
  queryString: string
  page: number
  rows: number
  /** 0: any. */
  state: number
}

/** `around` is what the machines belong to, such as a site; without it there is nothing to list. */
export function useMachineList<Row>(load: (query: MachineQuery) => PageOf<Row>, around: () => unknown) {
  const state = ref(0)
  const typed = ref('')
  const { word, search } = useTypedSearch(typed, { pause: 3000 })
  const list = usePagedList<Row>({
    about: () => around() && [around(), state.value, word.value],
    load: page => load({ queryString: word.value, page, rows: 20, state: state.value }),
    size: 20,
    end: 'never',
  })
  return { ...list, state, typed, search }
}
export type MachineList = ReturnType<typeof useMachineList>
