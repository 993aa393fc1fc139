// Expense bills as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { recordPages } from '@/components/records/recordPages'
import { openPage } from '@/framework/pages'
import { fomatMoneyStyle, getDate, type DateValue } from '@/utils'

interface BillRow {
  id: number
  marketingNo: string
  applyUserName?: string
  applyAgentName?: string
  customName?: string
  theoryAmount?: number | string
  actualAmount?: number | string
  applyTime?: DateValue
  cancelTime?: DateValue
  finishTime?: DateValue
  scheduleUserName?: string
  orderState: number
  /**
   * The spelling of these flags is what actions refers to, isCancle included; correcting it on one
   * side alone would separate the button from its field.
   */
  isAudit?: boolean
  isConfirm?: boolean
  isPayment?: boolean
  isReCommit?: boolean
  isCancle?: boolean
}

/**
 * Also read by the site totals, which look up the label of each state from -1 to 4 while their
 * module loads. Taking out a key would make that lookup throw. The brackets are needed because a
 * negative number cannot be a plain property name.
 */
export const billStates: Record<number, Badge> = {
  [-1]: { label: '被驳回', tone: 'bad' },
  0: { label: '待审核' },
  1: { label: '待确认' },
  2: { label: '付款中' },
  3: { label: '已完成', tone: 'ok' },
  4: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/marketingExpenses/expenses'
/**
 * The second argument makes a line of text from the actual commission, not from the theoretical
 * one.
 */
const to = recordPages<BillRow>('marketingNo', ({ actualAmount }) => `实际提成 ¥${fomatMoneyStyle(actualAmount)}`)
const byNumber = ({ id, marketingNo }: BillRow) => ({ id, marketingNo })
const { marketingOrderListByPage } = service.marketingExpenses

export const expense = {
  id: 'id',
  title: '单据',
  // Put after the spread, the empty queryStr wins over one in the query, so the list is not
  // narrowed by a search text.
  list: query => post(marketingOrderListByPage, { ...query, queryStr: '' }),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', null],
      ['待审核', 0],
      ['被驳回', -1],
      ['待确认', 1],
      ['付款中', 2],
      ['已结束', 3],
    ],
  },
  filters: [
    { title: '申请日期', start: 'startCreateTime', end: 'endCreateTime' },
    { title: '完成日期', start: 'startFinishTime', end: 'endFinishTime' },
  ],
  search: {
    open: () => openPage(`${folder}/searchExpenses`),
    hint: '公司名称\\客户名称\\物业名称\\申请人员\\申请单号搜索',
    history: 'expensesOrders',
    // All states are asked for with null, as in the first tab. The -1 that means all for customers
    // would ask for rejected bills here.
    load: (queryStr, page) => post(marketingOrderListByPage, { queryStr, page, rows: 20, orderState: null }),
  },
  add: { label: '+单据', open: () => openPage(`${folder}/addexpenses`) },
  head: row => ({ name: row.applyUserName ?? '', about: [row.applyAgentName ?? ''] }),
  // An open bill, in state -1, 0, 1 or 2, shows who has to act next; a finished one, 3, shows its
  // finish time and a cancelled one, 4, its cancel time. The other conditional rows are false. A
  // bill in state 2, for example, has the person in charge and no closing date.
  rows: row => [
    ['申请单号', row.marketingNo],
    ['客户', row.customName],
    ['理论提成(元)', row.theoryAmount],
    ['实际提成(元)', row.actualAmount],
    ['申请时间', getDate(row.applyTime)],
    row.orderState === 4 && ['取消时间', getDate(row.cancelTime)],
    row.orderState === 3 && ['完成时间', getDate(row.finishTime)],
    [-1, 0, 1, 2].includes(row.orderState) && ['待办人员', row.scheduleUserName],
  ],
  // Gives undefined for a state that billStates does not know.
  badge: row => billStates[row.orderState],
  open: to(`${folder}/expensesDetail`, byNumber),
  actions: [
    { flag: 'isAudit', label: '审核', open: to(`${folder}/auditExpenses`, byNumber) },
    { flag: 'isConfirm', label: '确认', open: to(`${folder}/confirmExpenses`) },
    { flag: 'isPayment', label: '付款', open: to(`${folder}/payExpenses`) },
    { flag: 'isReCommit', label: '修改再提交', tone: 'info', open: to(`${folder}/editExpensess`, byNumber) },
    { flag: 'isCancle', label: '取消', tone: 'bad', open: to(`${folder}/cancelExpenses`) },
  ],
} satisfies RecordKind<BillRow>
