// Move orders as lists show them: devices change their place within a site.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { getDate } from '@/utils'
import { recordPages } from '@/components/records/recordPages'
import { workedActions, type WorkedRow } from '../workedOrder'

/**
 * Tells the record lists how to fetch, filter, show and act on move orders. The list and the
 * search share one address, and `to` builds the openers for the pages of a row. `orderState`
 * decides the badge, the rows and the page on which an order is edited.
 */
export interface MoveRow extends WorkedRow {
  orderNo: string
  hopeRelocationCount?: number
  hopeRelocationDate?: string
  trueRelocationDate?: string
  trueRelocationCount?: number
  cancelTime?: number
  finishTime?: number
}

/**
 * Keyed by `orderState`; `rows` also uses the keys to tell known states from unknown ones. State 6
 * has a badge but no tab of its own.
 */
const states: Record<number, Badge> = {
  0: { label: '待提交' },
  1: { label: '待审核' },
  2: { label: '被驳回', tone: 'bad' },
  3: { label: '调度中' },
  4: { label: '作业中' },
  5: { label: '已完成', tone: 'ok' },
  6: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/workOrder/moveOrder'
const to = recordPages<MoveRow>('districtName', 'orderNo')
const both = ({ id, orderNo }: MoveRow) => ({ id, orderNo })
/**
 * Both pages get the id and the order number; the state decides between them in `edit`.
 */
const [draft, again] = [to(`${folder}/tempApplication`, both), to(`${folder}/editMoveOrder`, both)]

const { applyPageList } = service.moveOrder
/**
 * State -1 stands for all, so a search isn't bound to the chosen tab. The actions look up a single
 * order through it, by number on page 1.
 */
const find = (name: string, page: number) => post(applyPageList, { name, page, rows: 20, orderState: -1 })
const hint = '公司名称\\项目名称\\申请人\\移机人员\\协同人员\\移机单号搜索'

export const moveOrder = {
  id: 'id',
  title: '移机工单',
  add: { label: '新建移机工单', open: () => openPage(`${folder}/addMoveOrder`) },
  // The empty name comes last so that it wins over one in the query.
  list: query => post(applyPageList, { ...query, name: '' }),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', -1],
      ['待提交', 0],
      ['待审核', 1],
      ['被驳回', 2],
      ['调度中', 3],
      ['作业中', 4],
      ['已结束', 5],
    ],
  },
  filters: [
    { title: '申请日期', start: 'applyTimeStart', end: 'applyTimeEnd' },
    { title: '完成日期', start: 'finishTimeStart', end: 'finishTimeEnd' },
  ],
  search: {
    open: () => openPage(`${folder}/searchMoveOrder`),
    hint,
    history: 'moveOrders',
    load: find,
  },
  head: order => ({ name: order.applyUserName, about: [order.agentName] }),
  // A count of 0 reads as '-', just like an absent one. An order in state 5 gets ten rows: the
  // five up to its application time, the dispatched date, both staff rows, the count moved and the
  // finish time. The row for who has to act next belongs to states 1 to 4, and only in state 4 is
  // it left blank instead of '-' when nobody is named.
  rows(order) {
    const { orderState } = order
    // An unknown or absent state gives no rows at all, not even the order number.
    if (!(orderState in states)) return []
    const during = (...states: number[]) => states.includes(orderState)
    return [
      ['申请单号', order.orderNo],
      ['项目名称', order.districtName],
      !during(0) && ['申请移机数量', order.hopeRelocationCount || '-'],
      ['期望移机日期', order.hopeRelocationDate || '-'],
      ['申请时间', getDate(order.applyTime) || '-'],
      during(4, 5, 6) && ['调度移机日期', order.trueRelocationDate || '-'],
      during(4, 5, 6) && ['移机人员', order.maintenanceUserName || '-'],
      during(4, 5, 6) && ['协同人员', order.cooperateUserName || '-'],
      during(1, 2, 3, 4) && ['待办人员', order.scheduleUserName || (during(4) ? '' : '-')],
      during(6) && ['取消时间', getDate(order.cancelTime) || '-'],
      during(5) && ['实际移机数量', order.trueRelocationCount || '-'],
      during(5) && ['完成', getDate(order.finishTime) || '-'],
    ]
  },
  badge: order => states[order.orderState],
  open: to(`${folder}/workOrderDetail`, both),
  actions: workedActions('移机协同', ({ orderNo }) => find(orderNo, 1), {
    audit: to(`${folder}/moveOrderAudit`),
    // Only state 0, not yet handed in, opens the draft page; all others go to `editMoveOrder`.
    edit: order => (order.orderState === 0 ? draft : again)(order),
    cooperate: to(`${folder}/moveOrderCooperate`),
    dispatch: to(`${folder}/moveOrderDispathch`),
    finish: to(`${folder}/endOrder`, both),
    cancel: to(`${folder}/moveOrderCancle`),
  }),
} satisfies RecordKind<MoveRow>
