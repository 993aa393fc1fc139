// What leaves, enters and moves between the warehouses, on orders of their own.
import { getDate } from '../../src/utils/dates'
import type { FileRecord } from '../files'
import { records, type World } from '../world'

/** 1 out, 2 in, 4 from one warehouse to another. */
type Kind = 1 | 2 | 4

export interface StockLine {
  materialNo: string
  materielFullName: string
  specifications: string
  snCode: string
  warehouseName: string
  outCount: number
}
interface Details {
  at: number
  type: string
  useCustomerName: string
  applyUserName: string
  lines: StockLine[]
  picS?: FileRecord[]
}

const fields = {
  1: { letters: 'CK', orderNo: 'outOrderNo', time: 'warehouseOutTime', type: 'warehouseTypeName' },
  2: { letters: 'RK', orderNo: 'inOrderNo', time: 'warehouseInTime', type: 'warehouseTypeName' },
  4: { letters: 'HZ', orderNo: 'allocationOrderNo', time: 'allocationDate', type: 'warehouseInName' },
}

export const warehouseOrders = records(
  'warehouseOrders',
  (): { orderNo: string; kind: Kind; [f: string]: unknown }[] => [],
)

/** Writes one and returns the link that a work order's log keeps. */
export function writeWarehouseOrder(world: World, kind: Kind, { at, type, lines, picS = [], ...about }: Details) {
  const names = fields[kind]
  const orderNo = names.letters + world.nextId()
  warehouseOrders(world).push({
    kind,
    orderNo,
    [names.orderNo]: orderNo,
    [names.time]: getDate(at, 'date'),
    [names.type]: type,
    ...about,
    applyDate: getDate(at),
    warehouseOutDetailS:
      kind === 4 ? lines.map(({ outCount, ...line }) => ({ ...line, allocationCount: outCount })) : lines,
    memo: '按工单配货',
    picS,
  })
  return { orderNo, outWarehouseType: kind }
}
