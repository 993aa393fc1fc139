import { computed, ref, type Ref } from 'vue'
import type { GoodsGroup } from './goods'

/** Finds goods by a part of their serial number. Of some groups the lines are counted, but not shown. */
export function useFoundGoods<Line extends { snCode?: string | null }>(
  groups: Ref<GoodsGroup<Line>[]>,
  isShown: (group: GoodsGroup<Line>) => boolean,
) {
  const found = ref([]) as Ref<Line[]>
  const shown = computed(() =>
    groups.value
      .filter(isShown)
      .flatMap(group => group.details.filter(line => found.value.includes(line)).map(line => ({ group, line }))),
  )
  function search(word: string) {
    const lines = groups.value.flatMap(({ details }) => details)
    found.value = word ? lines.filter(({ snCode }) => snCode?.includes(word)) : []
  }
  return { found, shown, search }
}
