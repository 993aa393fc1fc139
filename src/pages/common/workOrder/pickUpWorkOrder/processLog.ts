// How the steps of a pick-up order read.
import type { LogRow, LogStep } from '@/components/records/log'
import { orderRow, said, warehouseRow } from '../logRows'
import type { PickUpRecord, ProcessEntry } from './pickUpRecord'

const themes: Record<number, string> = {
  0: '提交取货工单',
  1: '取货',
  2: '入库',
  3: '取消',
  4: '审核通过',
  6: '审核驳回',
}
/**
 * stepOf does not check the theme itself: one that fails this test would get an undefined title.
 */
export const isKnown = ({ operationTheme }: ProcessEntry) => operationTheme in themes

/**
 * Theme 0 is left out, so a memo on the submitting step is not shown; stepOf gives it empty notes.
 */
const memoLabels: Record<number, string> = { 1: '备注', 2: '备注', 3: '取消原因', 4: '备注', 6: '驳回原因' }

export function stepOf(entry: ProcessEntry, { installOrderNo }: Pick<PickUpRecord, 'installOrderNo'>): LogStep {
  const { operationTheme: theme, operationTime, userName, memo, picS, warehouseOrderList } = entry
  // The submitting step leads to the installation order, the storing step to each of its warehouse
  // orders. Other steps have no links, even if the entry carries such a list.
  const links: LogRow[] = [
    ...(theme === 0 ? orderRow('installOrderNo', installOrderNo) : []),
    ...(theme === 2 ? (warehouseOrderList ?? []) : []).flatMap(({ warehouseOrderType, warehouseOrderNo }) =>
      warehouseRow(warehouseOrderType, warehouseOrderNo),
    ),
  ]
  // Pictures belong to fetching and storing only.
  return {
    title: themes[theme],
    time: operationTime,
    rows: [['操作人员', userName], ...links],
    notes: theme in memoLabels ? said(memoLabels[theme], memo) : [],
    pictures: theme === 1 || theme === 2 ? picS : undefined,
  }
}
