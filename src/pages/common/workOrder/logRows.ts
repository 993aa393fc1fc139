// What the steps of all kinds of work order say alike, and their links to other orders.
import type { LogRow } from '@/components/records/log'
import { openPage } from '@/framework/pages'

const folder = '/pages/common/workOrder'

/** Words that are left out when there are none. */
export const said = (label: string, memo?: string | null): LogRow[] => (memo ? [[label, memo]] : [])

const warehouseLabels: Record<number, string> = { 1: '出库单号', 2: '入库单号', 3: '调拨单号', 4: '划转单号' }

/** Leads to an order of the warehouse. */
export const warehouseRow = (outWarehouseType: number, orderNo: string): LogRow[] =>
  outWarehouseType in warehouseLabels
    ? [
        [
          warehouseLabels[outWarehouseType],
          orderNo,
          () => openPage(`${folder}/installWorkOrder/warehouseOrderDetail`, { orderNo, outWarehouseType }),
        ],
      ]
    : []

const links = {
  installOrderNo: ['装机工单号', 'installWorkOrder/workOrderDetail'],
  pickupOrderNo: ['取货工单', 'pickUpWorkOrder/pickUpOrderDetail'],
  deliveryOrderNo: ['送货工单', 'deliveryWorkOrder/deliveryOrderDetail'],
} as const

/** Leads to the work order from which this one came, or which it has made; `more` goes to its page. */
export function orderRow(name: keyof typeof links, orderNo?: string | null, more?: object): LogRow[] {
  const [label, page] = links[name]
  return orderNo ? [[label, orderNo, () => openPage(`${folder}/${page}`, { [name]: orderNo, ...more })]] : []
}
