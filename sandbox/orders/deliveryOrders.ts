// The life of a delivery order: the warehouse sends goods to a site, and somebody signs for them there.
import { accounts } from '../people/accounts'
import type { FileRecord } from '../files'
import type { Express } from './pickupOrders'
import { sites } from '../sites/sites'
import { writeWarehouseOrder, type StockLine } from './warehouseOrders'
import { staffRecord } from '../people/staff'
import { workOrders, type WorkOrder } from './workOrders'
import { records, type World } from '../world'

const [underway, finished, cancelled] = [0, 1, 2]
/** Who has asked for the goods. */
export const [forInstall, forSite] = [0, 1]

interface Receipt {
  memo?: string
  fileList?: FileRecord[]
  at?: number
}
/**
 * The deliverNumber and fileList of Express live on here as mobile and picS; written does the
 * renaming.
 */
interface DeliveryOrder extends WorkOrder, Omit<Express, 'fileList' | 'deliverNumber'> {
  deliveryOrderNo: string
  orderType: number
  installOrderNo?: string
  mobile?: string
  sendLogisticsName?: string
  deliverGoodsList: StockLine[]
  memo: string
  picS: FileRecord[]
  /** Whoever has asked for the goods hears that they are there. */
  tell?(by: string, receipt: Receipt): void
}

const stored = records('deliveryOrders', (world): DeliveryOrder[] =>
  [underway, finished, cancelled].map((state, nth) => sampleOrder(world, state, nth)),
)

export const deliveries = workOrders({
  /** The newest first, with those that install orders have made. */
  orders(world: World): DeliveryOrder[] {
    // This is called for its effect, not its result: making the install orders adds their
    // deliveries, which have to be there before the list is read.
    world.of('installOrders')
    // sort rearranges the stored list itself. It is needed because sent puts an order in front
    // even when the time it was given is an earlier one.
    return stored(world).sort((one, other) => other.applyTime - one.applyTime)
  },
  no: 'deliveryOrderNo',
  letters: 'SH',
  rights: { isReceipt: ['staff', underway] },
  optional: [],
  steps: { send: [0, underway], receive: [1, finished] },
  hidden: ['deliverGoodsList', 'picS'],
})
const { step } = deliveries

interface Sent extends Pick<DeliveryOrder, 'orderType' | 'installOrderNo' | 'memo' | 'tell'> {
  /** For whom. Whoever works on it when the goods arrive may sign. */
  whose: Pick<
    WorkOrder,
    'districtId' | 'districtName' | 'applyUserId' | 'applyUserName' | 'maintenanceUser' | 'cooperateUser'
  >
  express: Express
  goods: StockLine[]
  /** The orders with which the goods have left the warehouse. */
  documents: { orderNo: string; outWarehouseType: number }[]
}

/**
 * Builds the order without storing it, because the samples call this while stored is still being
 * made; sent is what adds it to the list.
 */
function written(world: World, { whose, express, goods, documents, ...about }: Sent, at = Date.now()) {
  const { districtId, districtName, applyUserId: userId, applyUserName: name } = whose
  // The carrier's name ends up in two fields, logisticsName and sendLogisticsName; mobile is the
  // number of whoever delivers.
  const { fileList: picS, deliverNumber: mobile, logisticsName: sendLogisticsName, ...transport } = express
  const order: DeliveryOrder = {
    ...deliveries.begun(world, { userId, name }, at),
    ...about,
    ...transport,
    ...{ districtId, districtName },
    ...{ picS, mobile, sendLogisticsName, logisticsName: sendLogisticsName },
    orderState: underway,
    deliverGoodsList: goods,
    // As getters, these show a change of staff on whose at once. So whose has to be the living
    // order and not a copy, and a spread of this delivery holds just the staff of that moment.
    get maintenanceUser() {
      return whose.maintenanceUser
    },
    get cooperateUser() {
      return whose.cooperateUser
    },
  }
  const warehouseOrderList = documents.map(({ orderNo, outWarehouseType }) => ({
    warehouseOrderNo: orderNo,
    warehouseOrderType: outWarehouseType,
  }))
  step(order, 'send', '钱仓管', { at, warehouseOrderList })
  return order
}
/** Goods leave the warehouse for a site. */
export function sent(world: World, about: Sent, at?: number) {
  const order = written(world, about, at)
  stored(world).unshift(order)
  return order
}

export function signed(order: DeliveryOrder, by: string, receipt: Receipt = {}) {
  const { at = Date.now(), memo, fileList: picS } = receipt
  // finishDate and the step come before tell, so whoever is told finds the delivery already
  // signed. tell gets the receipt as it was given, without the time filled in above. Orders
  // without tell, like the samples, end with the step.
  order.finishDate = at
  step(order, 'receive', by, { at, memo, picS })
  order.tell?.(by, receipt)
}

/** Goods that a site has asked for without an install. */
function sampleOrder(world: World, state: number, nth: number) {
  // People are taken by position: the third account asks for the goods, the seventh signs for
  // them.
  const [, , agent, , , , installer] = accounts(world)
  const { id: districtId, districtName } = sites(world)[nth + 4]
  // The three samples lie one, five and nine days back, which keeps them newest first.
  const at = Date.now() - (nth * 4 + 1) * 86_400_000
  const goods: StockLine[] = [
    ['大卷厕纸', '240米', '', 24],
    ['锂电池', '12V 5Ah', `DC9${nth}01`, 1],
  ].map(([materielFullName, specifications, snCode, outCount]) => ({
    ...({ materielFullName, specifications, snCode, outCount } as StockLine),
    materialNo: `WL${nth}`,
    warehouseName: '杭州总仓',
  }))
  const about = { useCustomerName: districtName, applyUserName: agent.name, at }
  const order = written(
    world,
    {
      whose: {
        ...{ districtId, districtName, applyUserId: agent.userId, applyUserName: agent.name },
        ...{ maintenanceUser: [staffRecord(installer)], cooperateUser: [] },
      },
      orderType: forSite,
      memo: '放在物业办公室',
      express: { sendMode: 1, deliverName: '冯送货', deliverNumber: '13900002222', fileList: [] },
      goods,
      documents: [writeWarehouseOrder(world, 1, { ...about, type: '销售出库', lines: goods })],
    },
    at,
  )
  if (state === finished) signed(order, installer.name, { at: at + 3_600_000, memo: '数量无误' })
  // No step leads to cancelled, so that state is set by hand; for the other two it is the one they
  // have reached already.
  order.orderState = state
  return order
}
