// Pick-up orders as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { withoutEmpty } from '@/components/filters/filters'
import type { Badge, RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { getDate } from '@/utils'
import { recordPages } from '@/components/records/recordPages'

/**
 * One row of the paged list. The is… flags at the end are the ones that the actions below name,
 * one flag to a button.
 */
interface PickUpRow {
  id: number
  pickupOrderNo: string
  type: number
  orderState: number
  sendMode: number
  applyUserName: string
  agentName: string
  districtName: string
  applyTime: number
  prePickupDate?: string
  deliverCompany?: string
  deliverName?: string
  warehouseInName?: string
  /** Whom it waits for. */
  scheduleUserName?: string
  finishDate?: number
  isReceipt?: boolean
  isPickup?: boolean
  isAudit?: boolean
  isUpdate?: boolean
  isCancel?: boolean
}

/**
 * Negative keys need the brackets. They are stored as the strings "-1" and "-2", which is also
 * what a lookup by number turns into. rows() takes this table as the list of known states too, so
 * a state added by the servers shows nothing until it stands here.
 */
const states: Record<number, Badge> = {
  [-1]: { label: '待审核' },
  [-2]: { label: '被驳回', tone: 'bad' },
  0: { label: '待取货' },
  1: { label: '待入库' },
  2: { label: '已完成', tone: 'ok' },
  3: { label: '已取消', tone: 'bad' },
}
const types: Record<number, string> = { 0: '装机取回', 1: '人工发起取回', 2: '撤机取回' }

const folder = '/pages/common/workOrder/pickUpWorkOrder'
const to = recordPages<PickUpRow>('districtName', 'pickupOrderNo')
/**
 * The detail, fetching and storing pages are opened with the type beside the number; the page for
 * editing gets the number alone.
 */
const typed = ({ pickupOrderNo, type }: PickUpRow) => ({ pickupOrderNo, type })

const { pickupListByPage } = service.pickupOrder

/**
 * Checked with satisfies, not annotated: the callbacks get their parameter types from RecordKind,
 * while the constant keeps its own narrower type.
 */
export const pickUpOrder = {
  id: 'id',
  title: '取货工单',
  add: { label: '+取货工单', open: () => openPage(`${folder}/addPickUpOrder`) },
  // The '全部' choices are null in these tabs and filters, which is why the query goes through
  // withoutEmpty before it is posted.
  list: query => post(pickupListByPage, withoutEmpty(query)),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', null],
      ['待审核', -1],
      ['被驳回', -2],
      ['待取货', 0],
      ['待入库', 1],
      ['已结束', 2],
    ],
  },
  filters: [
    {
      title: '取货方式',
      field: 'sendMode',
      choices: [
        ['全部', null],
        ['第三方取回', 0],
        ['自行取回', 1],
      ],
    },
    {
      title: '工单分类',
      field: 'type',
      choices: [
        ['全部', null],
        ['装机取回', 0],
        ['撤机取回', 2],
        ['人工发起取回', 1],
      ],
    },
    { title: '申请日期', start: 'startCreateDate', end: 'endCreateDate' },
    { title: '取货日期', start: 'startPickupDate', end: 'endPickupDate' },
    { title: '完成日期', start: 'startFinishDate', end: 'endFinishDate' },
  ],
  search: {
    open: () => openPage(`${folder}/pickUpOrderSearch`),
    hint: '公司名称\\项目名称\\申请人\\取货人\\收货人\\取货单号搜索',
    history: 'pickupOrders',
    // Asks the same address as the list, but with the word and the page alone, 20 rows at a time:
    // neither the chosen tab nor a filter narrows a search.
    load: (queryStr, page) => post(pickupListByPage, { queryStr, page, rows: 20 }),
  },
  // Everything but mode 1 reads as fetched by a third party, a missing mode included. The
  // courier's row below is stricter and wants exactly 0.
  head: order => ({
    name: order.applyUserName,
    about: [order.agentName],
    sort: order.sendMode === 1 ? '自行取回' : '第三方取回',
  }),
  // A condition that fails leaves false in the place of its row. An order in state 2 with mode 1
  // shows who fetched it, who received it and when it was finished; one in state 0 with mode 0
  // shows the courier and whom it waits for.
  rows(order) {
    const { orderState: state, sendMode } = order
    if (!(state in states)) return []
    // Cancelled orders count as over, so they name nobody they wait for, but only state 2 has a
    // finishing time.
    const over = state === 2 || state === 3
    return [
      ['取货单号', order.pickupOrderNo],
      ['工单分类', types[order.type]],
      ['项目名称', order.districtName],
      ['申请时间', getDate(order.applyTime)],
      ['取货日期', order.prePickupDate],
      over && sendMode === 1 && ['取货人员', order.deliverName],
      sendMode === 0 && ['快递公司', order.deliverCompany],
      over && ['收货人员', order.warehouseInName],
      state === 2 && ['完成时间', getDate(order.finishDate)],
      !over && ['待办人员', order.scheduleUserName],
    ]
  },
  badge: order => states[order.orderState],
  open: to(`${folder}/pickUpOrderDetail`, typed),
  actions: [
    { flag: 'isReceipt', label: '取货', open: to(`${folder}/orderPickup`, typed) },
    { flag: 'isPickup', label: '入库', open: to(`${folder}/orderStore`, typed) },
    { flag: 'isAudit', label: '审核', open: to(`${folder}/pickUpOrderAudit`) },
    {
      flag: 'isUpdate',
      label: '修改再提交',
      tone: 'info',
      open: to(`${folder}/pickUpOrderEdit`, ({ pickupOrderNo }) => ({ pickupOrderNo })),
    },
    { flag: 'isCancel', label: '取消', tone: 'bad', open: to(`${folder}/pickUpOrderCancel`) },
  ],
} satisfies RecordKind<PickUpRow>
