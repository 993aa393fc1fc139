// How the steps of an install order read.
import type { LogRow, LogStep } from '@/components/records/log'
import { courierRows } from '@/components/transport/express'
import { orderRow, said, warehouseRow } from '../logRows'
import type { ProcessEntry } from './orderRecord'

/**
 * Turns the process entries of an install order into steps of a log. `operationTheme` is the index
 * into these titles, so their order is fixed and a new one belongs at the end. The same number
 * chooses the rows and the pictures, which `stepOf` joins into one step, while `briefStepOf` makes
 * a shorter one without pictures.
 */
export const themes = [
  '装机申请',
  '审核通过',
  '运营调度',
  '配发协同',
  '送货',
  '收货确认',
  '取货',
  '入库确认',
  '结单',
  '驳回修改',
  '审核驳回',
  '已取消',
  '抄送',
  '装机协同',
  '取货结单',
]

/**
 * Gives no rows when the list is null or absent; an order whose type has no label in
 * `warehouseRow` drops out as well.
 */
const warehouseRows = ({ installToOutWarehouses }: ProcessEntry): LogRow[] =>
  (installToOutWarehouses ?? []).flatMap(order => warehouseRow(order.outWarehouseType, order.orderNo))
const pickUpRow = ({ pickupOrderNo }: ProcessEntry) => orderRow('pickupOrderNo', pickupOrderNo)

/**
 * Mode 1 names the person who delivers; every other mode is told as a courier's. Without an
 * express there is nothing to tell.
 */
function transportRows(entry: ProcessEntry): LogRow[] {
  const express = entry.orderToExpressOutput
  if (!express) return []
  if (express.sendMode !== 1) return [['配送方式', '第三方配送'], ...courierRows(express)]
  return [
    ['配送方式', '自行配送'],
    ['派送人员', express.deliverName],
    ['派送人员手机号', express.deliverNumber],
  ]
}

/**
 * The loose comparison takes null and undefined alike as done. Theme 3 with `auditState` null or 1
 * passes, with 0 or 2 it doesn't.
 */
export const isDistributed = ({ operationTheme, auditState }: ProcessEntry) =>
  operationTheme === 3 && (auditState == null || auditState === 1)

/**
 * `memo()` spreads to nothing when there is no text, whereas the reasons under themes 10 and 11
 * keep their row even then.
 */
function rowsOf(entry: ProcessEntry): LogRow[] {
  const { userName, auditState } = entry
  const operator: LogRow = ['操作人员', userName]
  const memo = (label = '备注') => said(label, entry.memo)
  const staff: LogRow[] = [
    ['运维人员', entry.maintenanceUserName],
    ['协同人员', entry.cooperateUserName],
  ]
  switch (entry.operationTheme) {
    case 0:
      return [operator]
    case 1:
      return [operator, ...memo()]
    case 2:
      return [operator, ['装机日期', entry.trueInstallDate], ...staff, ...memo()]
    case 3:
      if (auditState === 0) return [operator, ['办理方式', '驳回'], ...memo('驳回原因')]
      if (auditState === 2) return [operator, ['办理方式', '无需配发货'], ...memo('')]
      // Reached with 0 and 2 already handled, so only an unknown `auditState` such as 3 ends here
      // without rows.
      if (!isDistributed(entry)) return []
      return [
        operator,
        ...warehouseRows(entry),
        ...transportRows(entry),
        ...orderRow('deliveryOrderNo', entry.deliveryOrderNo),
        ...memo(),
      ]
    case 4:
      return [['送货人员', userName]]
    case 5:
      return [['收货确认', userName], ...memo()]
    case 6:
      return [['取货人员', userName], ...memo()]
    case 7:
      return [operator, ...warehouseRows(entry), ...memo()]
    case 8:
      return [operator, ...pickUpRow(entry), ...memo()]
    case 10:
      return [operator, ['驳回原因', entry.memo]]
    case 11:
      return [operator, ['取消原因', entry.memo]]
    case 13:
      return [operator, ...staff, ...memo()]
    case 14: {
      const mode = entry.orderToExpressOutput?.sendMode
      return [
        operator,
        ['取回方式', mode === 1 ? '自行取回' : '第三方取回'],
        ...(mode === 0 ? courierRows(entry.orderToExpressOutput) : []),
        ...pickUpRow(entry),
        ...memo(),
      ]
    }
    default:
      // Themes 9 and 12 have a title but no rows, and so end here.
      return []
  }
}

/**
 * Themes 5 to 8 carry their pictures themselves; a distribution and theme 14 have them with the
 * express. A refused distribution, theme 3 with `auditState` 0, shows none.
 */
function picturesOf(entry: ProcessEntry) {
  const theme = entry.operationTheme
  if (theme >= 5 && theme <= 8) return entry.certificates
  return theme === 14 || isDistributed(entry) || (theme === 3 && entry.auditState === 2)
    ? entry.orderToExpressOutput?.fileList
    : undefined
}

export const stepOf = (entry: ProcessEntry): LogStep => ({
  title: themes[entry.operationTheme],
  time: entry.operationTime,
  rows: rowsOf(entry),
  pictures: picturesOf(entry),
})

/** The same step for the applicant who mends what was rejected. */
export const briefStepOf = ({ operationTheme, operationTime, userName, memo }: ProcessEntry): LogStep => ({
  title: operationTheme === 7 ? '入库' : themes[operationTheme],
  time: operationTime,
  rows: [['操作人员', userName], ...(operationTheme === 10 ? [['驳回原因', memo] as const] : [])],
})
