import type { ListTab, TabbedLists } from '@/components/lists/tabbedLists'
import { useEvent } from '@/framework/events'
import { onPageShow } from '@/framework/page'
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
  function dropUnpaid(now = Date.now()) {
    const isOver = ({ orderState, endEffectiveTime }: MallOrder) =>
      orderState === toPay && !!endEffectiveTime && Number(endEffectiveTime) <= now
    if (lists.lists.some(({ rows }) => rows.value.some(isOver))) lists.remove(isOver)
  }
  const now = useMinutes(dropUnpaid)
  async function look() {
    await Promise.all([lists.list.value.refresh(), changed?.()])
    dropUnpaid()
  }
  useEvent('updateList', look)
  // The other side works on these orders, too, while the user looks at one of them.
  let opened = false
  onPageShow(() => {
    if (opened) return look()
    opened = true
  })
  const actions = useOrderActions(look)
  return { now, ...actions }
}
