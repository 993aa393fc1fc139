// Removal orders as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { getDate } from '@/utils'
import { recordPages } from '@/components/records/recordPages'
import { workedActions, type WorkedRow } from '../workedOrder'

/**
 * Only what removal orders add. The state, the applicant, the staff and the dates of applying and
 * finishing that are read below come from WorkedRow.
 */
export interface RemoveRow extends WorkedRow {
  withdrawOrderNo: string
  districtId: number
  type: number
  preWithdrawDate?: string
  trueWithdrawDate?: string
  pickUpMode?: number
}

/**
 * Keys are strings, though the type arrives as a number; a lookup by number finds them just the
 * same.
 */
export const removeTypes: Record<string, string> = { 1: '全部撤机', 0: '部分撤机' }

const states: Record<number, Badge> = {
  0: { label: '待审核' },
  1: { label: '被驳回', tone: 'bad' },
  2: { label: '调度中' },
  3: { label: '作业中' },
  4: { label: '待取回', tip: '温馨提示：请在APP端取货工单中进行办理。' },
  5: { label: '已完成', tone: 'ok' },
  6: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/workOrder/removeWorkOrder'
const to = recordPages<RemoveRow>('districtName', 'withdrawOrderNo')
/**
 * For pages that need the id as well as the order number. The page that ends an order gets the
 * site's id on top of these, and the audit page gets the number under the name orderNo.
 */
const both = ({ id, withdrawOrderNo }: RemoveRow) => ({ id, withdrawOrderNo })

const { applyPageList } = service.withdrawOrder
/**
 * Here -1 stands for all, as in the '全部' choices below, so orders of every state and type can be
 * found. It serves the search page and also workedActions, which is given a way to look up an
 * order by its number on page 1.
 */
const find = (name: string, page: number) => post(applyPageList, { name, page, rows: 20, orderState: -1, type: -1 })

export const removeOrder = {
  id: 'id',
  title: '撤机工单',
  add: { label: '+撤机工单', open: () => openPage(`${folder}/addRemoveOrder`) },
  // The empty name comes after the spread and so replaces any name in the query; words are
  // searched for through find alone.
  list: query => post(applyPageList, { ...query, name: '' }),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', -1],
      ['待审核', 0],
      ['被驳回', 1],
      ['调度中', 2],
      ['作业中', 3],
      ['待取回', 4],
      ['已结束', 5],
    ],
  },
  filters: [
    {
      title: '撤机类型',
      field: 'type',
      choices: [
        ['全部', -1],
        ['全部撤机', 1],
        ['部分撤机', 0],
      ],
    },
    { title: '申请日期', start: 'applyTimeStart', end: 'applyTimeEnd' },
    { title: '完成日期', start: 'finishTimeStart', end: 'finishTimeEnd' },
  ],
  search: {
    open: () => openPage(`${folder}/removeOrderSearch`),
    hint: '公司名称\\项目名称\\申请人\\运维人员\\协同人员\\撤机单号搜',
    history: 'removeOrders',
    load: find,
  },
  // Any type but 1 is shown as a partial removal, a missing one included.
  head: order => ({
    name: order.applyUserName,
    about: [order.agentName],
    sort: removeTypes[order.type === 1 ? 1 : 0],
  }),
  rows(order) {
    // Tells whether the order is in one of the given states. State 2 shows no dispatch rows, only
    // whom it waits for; 3 adds the planned date and the staff; 4 also the way of fetching; 5 has
    // the finishing time in place of the waiting person. A cancelled order, 6, keeps the dispatch
    // rows but has neither of those two.
    const during = (...states: number[]) => states.includes(order.orderState)
    return [
      ['申请单号', order.withdrawOrderNo],
      ['项目名称', order.districtName],
      ['期望撤机日期', order.preWithdrawDate],
      ['申请时间', getDate(order.applyTime)],
      during(3, 4, 5, 6) && ['调度撤机日期', order.trueWithdrawDate],
      during(3, 4, 5, 6) && ['运维人员', order.maintenanceUserName],
      during(3, 4, 5, 6) && ['协同人员', order.cooperateUserName || '-'],
      during(4) && ['取回方式', order.pickUpMode === 1 ? '自行取回' : '第三方取回'],
      during(5) && ['完成时间', getDate(order.finishDate)],
      !during(5, 6) && ['待办人员', order.scheduleUserName],
    ]
  },
  // A state missing from the table gives no badge. Unlike pick-up orders, its rows are still
  // listed, since they do not depend on that table.
  badge: order => states[order.orderState],
  open: to(`${folder}/workOrderDetail`, both),
  actions: workedActions('撤机协同', ({ withdrawOrderNo }) => find(withdrawOrderNo, 1), {
    audit: to(`${folder}/workOrderAudit`, ({ id, withdrawOrderNo }) => ({ id, orderNo: withdrawOrderNo })),
    edit: to(`${folder}/orderReturnEdit`, both),
    cooperate: to(`${folder}/workCooperate`),
    dispatch: to(`${folder}/orderDispatch`),
    finish: to(`${folder}/endOrder`, order => ({ ...both(order), districtId: order.districtId })),
    cancel: to(`${folder}/orderCancel`),
  }),
} satisfies RecordKind<RemoveRow>
