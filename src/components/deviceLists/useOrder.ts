// All devices of a site in an order, such as the emptiest batteries first.
import { shallowRef } from 'vue'
import { usePagedList } from '@/composables/usePagedList'
import { usePage } from '@/framework/page'
import type { SortedSource } from './source'

export interface Sorting {
  title: string
  icon: string
  sidx: string
  sord: 'asc' | 'desc'
  /** While it is on, the search field can be used. */
  searchable?: boolean
}
const size = 5

export function useOrder<Device>(source: Pick<SortedSource<Device>, 'sorted'>, orders: readonly Sorting[]) {
  const page = usePage()
  const sorting = shallowRef<Sorting>()
  const ask = (page: number, rows = size) => {
    const { sidx, sord } = sorting.value!
    return source.sorted({ page, rows, sidx, sord })
  }
  const list = usePagedList<Device>({
    about: () => sorting.value,
    load: page => ask(page),
    loadUpTo: page => ask(1, page * size),
    size,
    followPage: false,
  })
  /** A second tap leads back. */
  function choose(wanted: Sorting) {
    sorting.value = sorting.value === wanted ? undefined : wanted
    page.toTop()
  }
  return { orders, sorting, list, choose, clear: () => (sorting.value = undefined) }
}
export type Order<Device> = ReturnType<typeof useOrder<Device>>
