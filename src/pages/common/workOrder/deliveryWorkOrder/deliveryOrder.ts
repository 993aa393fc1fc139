// Delivery orders as lists show them: goods are on their way to a site, where somebody signs for them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { withoutEmpty } from '@/components/filters/filters'
import type { Badge, RecordKind } from '@/components/records/kind'
import { openPage, type PageAddress } from '@/framework/pages'
import { getDate } from '@/utils'
import { recordPages } from '@/components/records/recordPages'

export interface DeliveryRow {
  deliveryOrderNo: string
  applyUserName: string
  agentName: string
  sendMode: number
  districtName: string
  applyTime: number
  deliverName?: string
  sendLogisticsName?: string
  orderState: number
  finishDate?: number
  /** Whom it waits for. */
  scheduleUserName?: string
  /**
   * The 签收 action below names this field as its flag, so renaming it means changing both.
   */
  isReceipt?: number | boolean
}

/** By the company's own staff, or by a carrier. */
export const isOwn = ({ sendMode }: { sendMode?: number | null }) => sendMode === 1
/**
 * Anything but 1 counts as a carrier, so a missing or null sendMode also gives 第三方派送.
 */
export const modeOf = (order: Parameters<typeof isOwn>[0]) => (isOwn(order) ? '自行派送' : '第三方派送')

/**
 * Keyed by orderState. A state without an entry gives undefined, and `badge` hands that on.
 */
const states: Record<number, Badge> = {
  0: { label: '派送中' },
  1: { label: '已完成', tone: 'ok' },
  2: { label: '已取消', tone: 'bad' },
}

const folder = '/pages/common/workOrder/deliveryWorkOrder'
const open = recordPages<DeliveryRow>('districtName', 'deliveryOrderNo')
/**
 * Makes the opener for one page. An order is identified by its deliveryOrderNo, as `id` below
 * says, so that is the parameter the detail page and the signing page both get.
 */
const to = (page: PageAddress) => open(page, ({ deliveryOrderNo }) => ({ deliveryOrderNo }))

const { deliveryListByPage } = service.deliveryOrder

export const deliveryOrder = {
  id: 'deliveryOrderNo',
  title: '送货工单',
  list: query => post(deliveryListByPage, withoutEmpty(query)),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', null],
      ['派送中', 0],
      ['已结束', 1],
    ],
  },
  filters: [
    {
      title: '派送方式',
      field: 'sendMode',
      choices: [
        ['全部', null],
        ['第三方派送', 0],
        ['自行派送', 1],
      ],
    },
    { title: '申请日期', start: 'startCreateDate', end: 'endCreateDate' },
    { title: '完成日期', start: 'startFinishDate', end: 'endFinishDate' },
  ],
  search: {
    open: () => openPage(`${folder}/deliveryOrderSearch`),
    hint: '公司名称\\使用方名称\\申请人\\送货单号搜索',
    history: 'deliveryOrders',
    // The same address as the list, but with the word as `queryStr` and neither tab nor filters;
    // 20 rows make a page.
    load: (queryStr, page) => post(deliveryListByPage, { queryStr, page, rows: 20 }),
  },
  head: order => ({ name: order.applyUserName, about: [order.agentName], sort: modeOf(order) }),
  // The fourth row names a person for own delivery and the carrier otherwise. The last two depend
  // on the state: 1 shows when the order was finished, 0 whom it waits for. The condition that
  // fails leaves false in the list instead of a row, so a cancelled order (2) has two of them.
  rows: order => [
    ['送货单号', order.deliveryOrderNo],
    ['使用方名称', order.districtName],
    ['申请时间', getDate(order.applyTime)],
    isOwn(order) ? ['派送人员', order.deliverName] : ['快递公司', order.sendLogisticsName],
    order.orderState === 1 && ['完成时间', getDate(order.finishDate)],
    order.orderState === 0 && ['待办人员', order.scheduleUserName],
  ],
  badge: order => states[order.orderState],
  open: to(`${folder}/deliveryOrderDetail`),
  actions: [{ flag: 'isReceipt', label: '签收', open: to(`${folder}/deliveryOrderSign`) }],
} satisfies RecordKind<DeliveryRow>
