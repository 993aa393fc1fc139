// How the steps of a removal order read.
import type { LogRow, LogStep } from '@/components/records/log'
import { courierRows } from '@/components/transport/express'
import { orderRow, said, warehouseRow } from '../logRows'
import type { ProcessEntry, RemoveRecord } from './removeRecord'

/**
 * 4, 5 and 9 are not known here. rowsOf has no case for 1 and 6, which are known all the same and
 * take its default.
 */
const themes: Record<number, string> = {
  0: '撤机申请',
  1: '部门内审核',
  2: '运营调度',
  3: '撤机协同',
  6: '取货',
  7: '入库',
  8: '结单',
  10: '审核驳回',
  11: '取消',
}
export const isKnown = ({ operationTheme }: ProcessEntry) => operationTheme in themes

/**
 * Keyed by strings because the mode is looked up through String(): a step without courier data
 * asks for "undefined", finds nothing and shows '-'.
 */
const modes: Record<string, string> = { 1: '自行取回', 0: '第三方取回' }

/**
 * Each case begins with the operator. The order is needed only for the closing step, as a second
 * source of the pick-up number.
 */
function rowsOf(entry: ProcessEntry, order: Pick<RemoveRecord, 'pickupOrderNo'>): LogRow[] {
  const { operationTheme: theme, userName, memo, orderToExpressOutput: express } = entry
  const staff: LogRow[] = [
    ['运维人员', entry.maintenanceUserName || '-'],
    ['协同人员', entry.cooperateUserName || '-'],
  ]
  // On the fetching step the same user is labelled as the one who fetched the goods.
  const operator: LogRow = [theme === 6 ? '取货人员' : '操作人员', userName]
  switch (theme) {
    case 0:
      return [operator]
    case 2:
      return [operator, ['撤机日期', entry.trueWithdrawDate], ...staff, ...said('备注', memo)]
    case 3:
      return [operator, ...staff, ...said('备注', memo)]
    case 7: {
      const documents = entry.installToOutWarehouses ?? []
      const links = documents.flatMap(({ outWarehouseType, orderNo }) => warehouseRow(outWarehouseType, orderNo))
      return [operator, ...links, ...said('备注', memo)]
    }
    // Courier rows need a sendMode of exactly 0. The entry's own pick-up number goes before the
    // order's, and an empty one falls through to it. The type 2 handed on is the one that pick-up
    // orders list as '撤机取回'.
    case 8:
      return [
        operator,
        ['取回方式', modes[String(express?.sendMode)] ?? '-'],
        ...(express?.sendMode === 0 ? courierRows(express) : []),
        ...orderRow('pickupOrderNo', entry.pickupOrderNo || order.pickupOrderNo, { type: 2 }),
        ...said('备注', memo),
      ]
    case 10:
      return [operator, ...said('驳回原因', memo)]
    case 11:
      return [operator, ...said('取消原因', memo)]
    // Themes 1 and 6 end here, as does any number without a title.
    default:
      return [operator, ...said('备注', memo)]
  }
}

/**
 * Without an order the closing step can use only the pick-up number in its own entry. Certificates
 * are passed on for fetching, storing and closing; other steps leave them out.
 */
export const stepOf = (entry: ProcessEntry, order: Pick<RemoveRecord, 'pickupOrderNo'> = {}): LogStep => ({
  title: themes[entry.operationTheme],
  time: entry.operationTime ?? undefined,
  rows: rowsOf(entry, order),
  pictures: [6, 7, 8].includes(entry.operationTheme) ? entry.certificates : undefined,
})
