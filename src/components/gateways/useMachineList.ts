// Gateways, or the machines around one: page by page, by state and by what the user types of a number or a place.
import { ref, watch } from 'vue'
import { usePagedList, type PageOf } from '@/composables/usePagedList'
import { useTypedSearch } from '@/composables/useTypedSearch'

export interface MachineQuery {
  queryString: string
  page: number
  rows: number
  /** 0: any. */
  state: number
}

export function useMachineList<Row>(load: (query: MachineQuery) => PageOf<Row>) {
  const state = ref(0)
  const typed = ref('')
  /** What the list belongs to; more may be typed already. */
  let queryString = ''
  const list = usePagedList<Row>({
    load: page => load({ queryString, page, rows: 20, state: state.value }),
    size: 20,
    end: 'never',
  })
  watch(state, list.restart)
  const search = useTypedSearch(
    typed,
    word => {
      queryString = word
      return list.restart()
    },
    { pause: 3000 },
  )
  return { ...list, state, typed, search }
}
export type MachineList = ReturnType<typeof useMachineList>
