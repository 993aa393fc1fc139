import { ref, watch } from 'vue'
import { quietly } from '@/common/commonRequest'
import { usePolling } from '@/composables/usePolling'
import { onPageShow } from '@/framework/page'
import { toPay, type MallOrder } from './order'

/**
 * The time, each minute anew while the user has the page before them. The servers cancel what is not paid in time: an
 * order that seems over makes the page look, at once and then each minute. The phone's clock alone ends nothing.
 */
export function useDeadlines(orders: () => readonly MallOrder[], look: () => unknown) {
  const now = ref(Date.now())
  const tick = () => void (now.value = Date.now())
  onPageShow(tick)
  usePolling(
    async () => tick(),
    () => 60_000,
  )
  const isOver = ({ orderState, endEffectiveTime }: MallOrder) =>
    orderState === toPay && !!endEffectiveTime && Number(endEffectiveTime) <= Date.now()
  const over = () =>
    orders()
      .filter(isOver)
      .map(({ orderNo }) => orderNo)
      .join()
  watch([over, now], ([over]) => over && quietly(look))
  return now
}
