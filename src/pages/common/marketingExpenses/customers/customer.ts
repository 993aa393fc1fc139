// Applications for marketing customers as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { recordPages } from '@/components/records/recordPages'
import { openPage } from '@/framework/pages'
import { getDate, type DateValue } from '@/utils'
import {
  deductionName,
  deductionRow,
  deductMethods,
  marketingMethods,
  methodName,
  orAll,
  type Terms,
} from '../terms/terms'

interface CustomerRow extends Terms {
  id: number
  orderNo: string
  applyUserName?: string
  agentName?: string
  /** Several sites stand here with strokes between them. */
  districtName?: string | null
  applyTime?: DateValue
  cancelTime?: DateValue
  finishTime?: DateValue
  scheduleUserName?: string
  /**
   * Key into states below, and what decides which dates and names a card shows.
   */
  orderState: number
  /**
   * The four button flags are matched by name with the flag of each entry in actions, so a field
   * and its action have to be renamed together.
   */
  auditButton?: boolean
  confirmButton?: boolean
  modifySubmitButton?: boolean
  cancelButton?: boolean
}

/**
 * Keyed by orderState. Expense bills number theirs differently: rejected is 1 here and -1 there.
 * Cancelled, 4, has no tab of its own.
 */
const states: Record<number, Badge> = {
  0: { label: '待审核' },
  1: { label: '被驳回', tone: 'bad' },
  2: { label: '待确认' },
  3: { label: '已完成', tone: 'ok' },
  4: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/marketingExpenses/customers'
const to = recordPages<CustomerRow>('orderNo')
const byNumber = ({ id, orderNo }: CustomerRow) => ({ id, orderNo })
const { applyPageList } = service.marketingCustermer

export const customer = {
  id: 'id',
  title: '客户',
  // The empty name comes after the spread, so it replaces a name that the query may carry.
  // Searching by name goes through search.load.
  list: query => post(applyPageList, { ...query, name: '' }),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', -1],
      ['待审核', 0],
      ['被驳回', 1],
      ['待确认', 2],
      ['已结束', 3],
    ],
  },
  filters: [
    { title: '方式', field: 'marketingMethod', choices: orAll(marketingMethods) },
    { title: '扣除方式', field: 'deductMethod', choices: orAll(deductMethods) },
    { title: '申请日期', start: 'applyTimeStart', end: 'applyTimeEnd' },
    { title: '完成日期', start: 'finishTimeStart', end: 'finishTimeEnd' },
  ],
  search: {
    open: () => openPage(`${folder}/searchCustomer`),
    hint: '公司名称\\客户名称\\物业名称\\申请人员\\申请单号搜索',
    history: 'customerOrders',
    // Asks the same address as the list, but with the typed name and with orderState -1, the value
    // of the tab for all. Tabs and filters of the list therefore do not narrow a search.
    load: (name, page) => post(applyPageList, { name, page, rows: 20, orderState: -1, installType: -1 }),
  },
  add: { label: '+客户', open: () => openPage(`${folder}/addCustomer`) },
  head: row => ({ name: row.applyUserName ?? '', about: [row.agentName ?? ''] }),
  // A districtName with a stroke, such as "A/B", stands for several sites, so the three rows about
  // terms are left out: one row could not show the terms of each. Conditional rows turn into false
  // when their state does not apply. An application in state 4 gets its cancel time, but neither a
  // finish time nor a person in charge.
  rows: row => [
    ['申请单号', row.orderNo],
    ['站点名称', row.districtName],
    ...(row.districtName?.includes('/')
      ? []
      : ([['方式', methodName(row)], ['扣除方式', deductionName(row)], deductionRow(row)] as const)),
    ['申请时间', getDate(row.applyTime)],
    row.orderState === 4 && ['取消时间', getDate(row.cancelTime)],
    row.orderState === 3 && ['完成时间', getDate(row.finishTime)],
    [0, 1, 2].includes(row.orderState) && ['待办人员', row.scheduleUserName],
  ],
  // A state that is not in the table gives undefined, hence no badge.
  badge: row => states[row.orderState],
  open: to(`${folder}/customerOrderDetail`, byNumber),
  actions: [
    { flag: 'auditButton', label: '审核', open: to(`${folder}/auditCustomers`) },
    { flag: 'confirmButton', label: '确认', open: to(`${folder}/confirmCustomers`) },
    { flag: 'modifySubmitButton', label: '修改再提交', tone: 'info', open: to(`${folder}/editCustomers`, byNumber) },
    { flag: 'cancelButton', label: '取消', tone: 'bad', open: to(`${folder}/cancleCustomers`) },
  ],
} satisfies RecordKind<CustomerRow>
