import { inject } from 'vue'
import type { ListTab, TabbedLists } from '@/components/lists/tabbedLists'
import { useEvent } from '@/framework/events'
import { onPageShow, pageKey } from '@/framework/page'
import { useAwaited } from '../pay/useAwaited'
import { dueOf, type MallOrder } from './order'
import { useDeadlines } from './useDeadlines'
import { useOrderActions } from './useOrderActions'

/** Lists of orders by state: one that has gone on leaves its list at once, wherever it was changed. */
export function useOrderList<Tab extends ListTab>(lists: TabbedLists<MallOrder, Tab>, changed?: () => unknown) {
  useEvent('orderChanged', ({ orderNo, stays }) => {
    if (!stays) lists.remove(order => order.orderNo === orderNo)
    for (const { rows } of stays ? lists.lists : []) {
      rows.value = rows.value.map(order => (order.orderNo === orderNo ? { ...order, ...stays } : order))
    }
    return changed?.()
  })
  const look = () => Promise.all([lists.list.value.refresh(), changed?.()])
  const here = inject(pageKey)!
  useEvent('updateList', () => here.shown && look())
  const shown = () => lists.list.value.rows.value
  const now = useDeadlines(shown, look)
  useAwaited(() => shown().map(dueOf), look)
  // The other side works on these orders, too, while the user looks at one of them.
  let opened = false
  onPageShow(() => {
    if (opened) return look()
    opened = true
  })
  const actions = useOrderActions(look)
  return { now, ...actions }
}
