// Lists side by side, one for each tab. Each keeps its rows and its place while others are in front, and looks again when
// the user comes back to it or to the page. TabbedLists draws them.
import { computed, ref } from 'vue'
import type { Reply } from '@/common/commonRequest'
import { usePagedList } from '@/composables/usePagedList'
import { onPageShow, onPullDown, onReachBottom, usePage } from '@/framework/page'

export interface ListTab {
  name: string
}

export function useTabbedLists<Row, Tab extends ListTab = ListTab>({
  tabs,
  load,
  size = 10,
  end,
}: {
  tabs: readonly Tab[]
  load(tab: Tab, page: number): Promise<Reply<unknown>>
  size?: number
  end?: 'short' | 'never'
}) {
  const page = usePage()
  const lists = tabs.map(tab =>
    usePagedList<Row>({ load: page => load(tab, page), size, end, followPage: false, later: true }),
  )
  const current = ref(0)
  const list = computed(() => lists[current.value])
  onPageShow(() => list.value.refresh())
  onPullDown(() => list.value.reload())
  onReachBottom(() => list.value.next())

  function turnTo(index: number) {
    if (!tabs[index] || index === current.value) return
    current.value = index
    void list.value.refresh()
  }
  /** For another filter: what all of them show has nothing to do with it. */
  function restart() {
    for (const { clear } of lists) clear()
    page.toTop()
    return list.value.reload()
  }
  return {
    tabs,
    lists,
    current,
    list,
    tab: computed(() => tabs[current.value]),
    turnTo,
    restart,
    remove: (isGone: (row: Row) => boolean) => lists.forEach(({ remove }) => remove(isGone)),
  }
}
export type TabbedLists<Row = unknown, Tab extends ListTab = ListTab> = ReturnType<typeof useTabbedLists<Row, Tab>>
