// How the steps of a move order read.
import type { LogRow, LogStep } from '@/components/records/log'
import { said } from '../logRows'
import type { ProcessEntry } from './moveRecord'

/**
 * Numbers 4 and 5 have no title. stepOf also uses these keys to decide whether a step gets rows,
 * so a new theme needs an entry here as well as a case in rowsOf.
 */
const themes: Record<number, string> = {
  0: '移机申请',
  1: '部门内审核',
  2: '运营调度',
  3: '移机协同',
  6: '结单',
  7: '取消',
}

function rowsOf(entry: ProcessEntry): LogRow[] {
  const { operationTheme: theme, memo } = entry
  // A state of 0, null or undefined gives 0 or NaN, so a step without an audit state reads as
  // rejected.
  const passed = Number(entry.auditState)
  const staff: LogRow[] = [
    ['移机人员', entry.maintenanceUserName],
    ['协同人员', entry.cooperateUserName],
  ]
  switch (theme) {
    case 1:
      return passed
        ? [['办理方式', '审核通过'], ...said('备注', memo)]
        : [
            ['办理方式', '审核驳回'],
            ['驳回原因', memo],
          ]
    case 2:
      return passed
        ? [['办理方式', '去调度'], ['移机日期', entry.trueRelocationDate], ...staff, ...said('备注', memo)]
        : [['办理方式', '驳回'], ...said('驳回原因', memo)]
    case 3:
      return [...staff, ...said('备注', memo)]
    case 6:
      return [['实际移机', entry.trueRelocationCount], ...said('备注', memo)]
    case 7:
      return [['取消原因', memo]]
    default:
      return []
  }
}

/**
 * A theme outside the table gives an undefined title and no rows, not even the operator.
 * Certificates appear only on the closing step, 6.
 */
export const stepOf = (entry: ProcessEntry): LogStep => ({
  title: themes[entry.operationTheme],
  time: entry.operationTime ?? undefined,
  rows: entry.operationTheme in themes ? [['操作人员', entry.userName], ...rowsOf(entry)] : [],
  pictures: entry.operationTheme === 6 ? entry.certificates : undefined,
})
