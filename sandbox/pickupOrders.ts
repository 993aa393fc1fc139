// What is to be fetched from a site and taken into a warehouse.
import type { FileRecord } from './files'
import { writeWarehouseOrder, type StockLine } from './warehouseOrders'
import { records, type World } from './world'

export interface Express {
  /** 1: fetched by the company's own staff; 0: sent by courier. */
  sendMode: number
  logisticsId?: number | string
  logisticsName?: string
  logisticsOrderNo?: string
  deliverName?: string
  deliverNumber?: string
  fileList: FileRecord[]
}
/** Goods with how many of them come back. */
export type ReturnedLine = Partial<StockLine> & { materielFullName: string; returnCount?: number }

/** What the end of another work order says of the goods that come back. */
export interface Return {
  memo: string
  orderToExpressInput: Express
  pickUpDetails: ReturnedLine[]
}

export interface PickupOrder extends Return {
  pickupOrderNo: string
  /** 0 made by the end of an install order, 1 by hand, 2 by the end of a removal order. */
  type: 0 | 1 | 2
  districtId: number | string
  districtName: string
  applyUserName: string
  /** The order that its stock-in ends hears of it. */
  stockedIn?(into: WarehouseLink, at: number): void
}
type WarehouseLink = ReturnType<typeof writeWarehouseOrder>

export const pickupOrders = records('pickupOrders', (): PickupOrder[] => [])

/** The end of another order makes a pick-up order. */
export function bringBack(
  world: World,
  from: Pick<PickupOrder, 'type' | 'districtId' | 'districtName' | 'applyUserName' | 'stockedIn'>,
  { memo, orderToExpressInput, pickUpDetails }: Return,
) {
  const order: PickupOrder = {
    ...from,
    pickupOrderNo: `QH${world.nextId()}`,
    memo,
    orderToExpressInput,
    pickUpDetails,
  }
  pickupOrders(world).unshift(order)
  return order
}

export function stockIn(world: World, order: PickupOrder, at = Date.now()) {
  const lines = order.pickUpDetails.map(line => ({ ...line, outCount: line.returnCount ?? line.outCount }) as StockLine)
  const about = { useCustomerName: order.districtName, applyUserName: order.applyUserName, at }
  const into = writeWarehouseOrder(world, 2, { ...about, type: '取回入库', lines })
  order.stockedIn?.(into, at)
}
