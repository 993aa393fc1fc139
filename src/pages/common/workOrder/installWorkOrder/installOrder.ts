// Install orders as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { recordPages } from '@/components/records/recordPages'
import { workedActions, type WorkedRow } from '../workedOrder'
import { openPage } from '@/framework/pages'
import { getDate } from '@/utils'

/**
 * Tells the record lists how to fetch, filter, show and act on install orders. The list and the
 * search post to the same address, while `to` builds the openers that lead from a row to its
 * pages. `orderState` steers the rest: it picks the badge, decides which rows appear and chooses
 * the page for editing.
 */
export interface InstallRow extends WorkedRow {
  installOrderNo: string
  installType: number
  hopeInstallDate?: string
  trueInstallDate?: string
  sendMode?: number
  sendLogisticsName?: string
  pickUpMode?: number
  pickUpLogisticsName?: string
}

/**
 * Keyed by `orderState`, whose numbers don't follow the course of the work: 9 comes before 0. The
 * tabs below use the same numbers, so both must change together. A state without an entry leaves
 * the badge undefined.
 */
const states: Record<number, Badge> = {
  9: { label: '待提交' },
  0: { label: '待审核' },
  1: { label: '被驳回', tone: 'bad' },
  2: { label: '调度中' },
  3: { label: '待出库', tip: '温馨提示：请在电脑端装机工单中进行配货办理。' },
  4: { label: '待送货', tip: '温馨提示：请在APP端送货工单中进行办理。' },
  5: { label: '作业中' },
  6: { label: '待取回', tip: '温馨提示：请在APP端取货工单中进行办理。' },
  7: { label: '已完成', tone: 'ok' },
  8: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/workOrder/installWorkOrder'
const to = recordPages<InstallRow>('districtName', 'installOrderNo')
const both = ({ id, installOrderNo }: InstallRow) => ({ id, installOrderNo })
const editDraft = to(`${folder}/tempApplication`, both)
const editReturned = to(`${folder}/orderReturnEdit`, both)

const { applyPageList } = service.installOrder
/**
 * State and type -1 are the choices for all, so a search reaches past the chosen tab and filters.
 * The actions use it too, with an order number as the name and page 1.
 */
const find = (name: string, page: number) =>
  post(applyPageList, { name, orderState: -1, installType: -1, page, rows: 20 })

export const installOrder = {
  id: 'id',
  title: '装机工单',
  add: {
    label: '+客户装机申请',
    open: () => openPage(`${folder}/addInstallApplication`),
  },
  // The empty name stands after the spread, so it replaces a name that the query may bring.
  list: query => post(applyPageList, { ...query, name: '' }),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', -1],
      ['待提交', 9],
      ['待审核', 0],
      ['被驳回', 1],
      ['调度中', 2],
      ['待出库', 3],
      ['待送货', 4],
      ['作业中', 5],
      ['待取回', 6],
      ['已结束', 7],
    ],
  },
  filters: [
    {
      title: '装机类型',
      field: 'installType',
      choices: [
        ['全部', -1],
        ['正式装机', 0],
        ['测试装机', 1],
      ],
    },
    { title: '申请日期', start: 'applyDateStart', end: 'applyDateEnd' },
    { title: '完成日期', start: 'finishDateStart', end: 'finishDateEnd' },
  ],
  search: {
    open: () => openPage(`${folder}/installOrderSearch`),
    hint: '公司名称\\项目名称\\申请人\\运维人员\\协同人员\\装机工单号',
    history: 'installOrders',
    load: find,
  },
  head: order => ({
    name: order.applyUserName,
    about: [order.agentName],
    sort: order.installType === 1 ? '测试装机' : '正式装机',
  }),
  rows(order) {
    // Rows whose state doesn't match come out as `false` in their place.
    const during = (...states: number[]) => states.includes(order.orderState)
    // Only mode 1 is own delivery; an absent mode counts as a courier too. In state 4 with
    // `sendMode` 0 the rows give 第三方配送 and the company from `sendLogisticsName`. `sent` and
    // `fetched` can't both be true, since they need states 4 and 6.
    const sent = during(4) && order.sendMode !== 1
    const fetched = during(6) && order.pickUpMode !== 1
    return [
      ['申请单号', order.installOrderNo],
      ['项目名称', order.districtName],
      ['期望安装日期', order.hopeInstallDate || '-'],
      ['申请时间', getDate(order.applyTime)],
      during(3, 4, 7, 8) && ['调度安装日期', order.trueInstallDate],
      during(3, 4, 5, 6, 7, 8) && ['运维人员', order.maintenanceUserName],
      during(3, 4, 5, 6, 7, 8) && ['协同人员', order.cooperateUserName || '-'],
      during(4) && ['送货方式', sent ? '第三方配送' : '自行派送'],
      during(6) && ['取回方式', fetched ? '第三方取回' : '自行取回'],
      (sent || fetched) && ['快递公司', sent ? order.sendLogisticsName : order.pickUpLogisticsName],
      during(7) && ['完成时间', getDate(order.finishDate)],
      !during(7, 8) && ['待办人员', order.scheduleUserName],
    ]
  },
  badge: order => states[order.orderState],
  open: to(`${folder}/workOrderDetail`, both),
  actions: workedActions('装机协同', ({ installOrderNo }) => find(installOrderNo, 1), {
    audit: to(`${folder}/workOrderAudit`),
    // State 9 is a draft that was never handed in; any other state opens the page for returned
    // orders.
    edit: order => (order.orderState === 9 ? editDraft : editReturned)(order),
    cooperate: to(`${folder}/workCooperate`),
    dispatch: to(`${folder}/orderDispatch`),
    finish: to(`${folder}/endOrder`, both),
    cancel: to(`${folder}/orderCancel`),
  }),
} satisfies RecordKind<InstallRow>
