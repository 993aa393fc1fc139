import type { ListTab, TabbedLists } from '@/components/lists/tabbedLists'
import { useEvent } from '@/framework/events'
import { toPay, type MallOrder } from './order'
import { useMinutes } from './useMinutes'
import { useOrderActions } from './useOrderActions'

/**
 * Lists of orders by state: one that has gone on leaves its list at once, wherever it was changed, and so does one that
 * can no longer be paid.
 */
export function useOrderList<Tab extends ListTab>(lists: TabbedLists<MallOrder, Tab>, changed?: () => unknown) {
  useEvent('orderChanged', ({ orderNo, stays }) => {
    if (!stays) lists.remove(order => order.orderNo === orderNo)
    for (const { rows } of stays ? lists.lists : []) {
      rows.value = rows.value.map(order => (order.orderNo === orderNo ? { ...order, ...stays } : order))
    }
    return changed?.()
  })
  const now = useMinutes(now => {
    const isOver = ({ orderState, endEffectiveTime }: MallOrder) =>
      orderState === toPay && !!endEffectiveTime && Number(endEffectiveTime) <= now
    if (lists.lists.some(({ rows }) => rows.value.some(isOver))) lists.remove(isOver)
  })
  const look = () => Promise.all([lists.list.value.refresh(), changed?.()])
  useEvent('updateList', look)
  const actions = useOrderActions(look)
  return { now, ...actions }
}
