// How the steps of a delivery order read.
import type { LogStep } from '@/components/records/log'
import { orderRow, said, warehouseRow } from '../logRows'
import type { DeliveryRecord, ProcessEntry } from './deliveryRecord'

/**
 * Keyed by operationTheme; a theme without an entry leaves the step's title undefined.
 */
const themes: Record<number, string> = { 0: '提交送货工单', 1: '签收' }

export function stepOf({ orderType, installOrderNo }: DeliveryRecord, entry: ProcessEntry): LogStep {
  const { operationTheme: theme, userName, memo, warehouseOrderList } = entry
  // The install order comes first, and only if orderType is exactly 0, so null or a missing type
  // adds no row for it. A missing warehouse list counts as empty.
  const links = [
    ...(orderType === 0 ? orderRow('installOrderNo', installOrderNo) : []),
    ...(warehouseOrderList ?? []).flatMap(order => warehouseRow(order.warehouseOrderType, order.warehouseOrderNo)),
  ]
  // Theme 0 shows the links and the others their memo; pictures go with theme 1 alone.
  return {
    title: themes[theme],
    time: entry.operationTime ?? undefined,
    rows: [['操作人员', userName], ...(theme === 0 ? links : said('备注', memo))],
    pictures: theme === 1 ? entry.picS : undefined,
  }
}
