// The mall's orders as work orders show them: install orders with paid devices are linked to one of these.
import { getDate } from '../../src/utils/dates'
import { received, shipped, signed, type MallOrder } from '../mall/order'
import { mallOrders } from '../mall/orders'
import type { World } from '../world'

const salesOrder = ({ districtId, orderNo, orderTime, orderDetailOutput, mallShippingAddress, memo }: MallOrder) => ({
  districtId,
  orderNo,
  orderTime: getDate(orderTime),
  orderDetailOutput,
  materials: orderDetailOutput.map(({ skuNo, spuName, spuModel, count, outCount = 0 }) => ({
    materialNo: skuNo,
    materielFullName: spuName,
    specifications: spuModel,
    beenOutCount: outCount,
    notOutCount: count - outCount,
  })),
  addressInfo: {
    reveiveName: mallShippingAddress.reveiveName,
    reveiveNumber: mallShippingAddress.reveiveNumber,
    address: mallShippingAddress.address,
    orderMemo: memo,
  },
})
export type SalesOrder = ReturnType<typeof salesOrder>

/** What sites have got from the mall, or will get soon. */
export const salesOrders = (world: World) =>
  mallOrders(world)
    .filter(({ districtId, orderState }) => districtId && [shipped, signed, received].includes(orderState))
    .map(salesOrder)
