// The life of a pick-up order: goods are fetched from a site and taken into a warehouse. The ends of install and removal
// orders make such orders, others are made by hand.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { samplePicture, type FileRecord } from '../files'
import { materialOf, warehousesFor } from './materials'
import { goodsAt, takeDown } from './siteGoods'
import { sites } from '../sites/sites'
import { writeWarehouseOrder } from './warehouseOrders'
import { namesOf, staffRecord } from '../people/staff'
import { workOrders, type Said, type WorkOrder } from './workOrders'
import { records, type World } from '../world'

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
export interface ReturnedLine {
  snCode?: string
  materielFullName: string
  materielDefinitionId?: number | string
  productSort?: string
  returnCount?: number
  /** A device that is ticked. */
  check?: number
  [field: string]: unknown
}

/** What is said of goods that come back. */
export interface Return {
  memo: string
  orderToExpressInput: Express
  pickUpDetails: ReturnedLine[]
}

export interface PickupLine {
  /** 0 one of the site's goods, 2 only a material and how much of it. */
  type: 0 | 2
  inCount: number
  materielFullName: string
  specifications: string
  snCode: string
  districtId: number | string
  materialNo?: string
  inWarehouseId?: number
  inWarehouseName?: string
  returnCount?: number
  [field: string]: unknown
}

const [toAudit, rejected, toFetch, toStore, finished, cancelled] = [-1, -2, 0, 1, 2, 3]

export interface PickupOrder extends WorkOrder, Omit<Express, 'fileList' | 'deliverName'> {
  pickupOrderNo: string
  /** 0 made by the end of an install order, 1 by hand, 2 by the end of a removal order. */
  type: 0 | 1 | 2
  prePickupDate: string
  memo: string
  picS: FileRecord[]
  pickupGoodsList: PickupLine[]
  installOrderNo?: string
  warehouseInName?: string
  /** The order whose end made it hears how it goes on. */
  tell?(step: 'fetch' | 'stockIn', by: string, said: Said): void
}

const stored = records('pickupOrders', world =>
  [toAudit, toFetch, rejected, toStore, finished, cancelled, toAudit, toFetch].map((state, nth) =>
    sampleOrder(world, state, nth),
  ),
)

export const pickups = workOrders({
  /** The newest first, with those that other kinds of order have made. */
  orders(world: World): PickupOrder[] {
    for (const others of ['installOrders', 'removeOrders']) world.of(others)
    return stored(world).sort((one, other) => other.applyTime - one.applyTime)
  },
  no: 'pickupOrderNo',
  letters: 'QH',
  rights: {
    isReceipt: ['staff', toFetch],
    isPickup: ['keeper', toStore],
    isAudit: ['auditor', toAudit],
    isUpdate: ['applicant', rejected],
    isCancel: ['applicant', toAudit, rejected],
  },
  optional: ['isCancel'],
  steps: {
    apply: [0, toAudit],
    bringBack: [0, toFetch],
    pass: [4, toFetch],
    reject: [6, rejected],
    fetch: [1, toStore],
    stockIn: [2, finished],
    cancel: [3, cancelled],
  },
  hidden: ['pickupGoodsList', 'picS'],
  told: ({ logisticsName, maintenanceUser }) => ({
    deliverCompany: logisticsName,
    deliverName: namesOf(maintenanceUser),
  }),
})
const { step } = pickups

/** Goods that a site's list lacks come with their name and number only; what nobody takes along stays out. */
const goodsOf = (lines: ReturnedLine[], districtId: number | string) =>
  lines
    .map((line): PickupLine => {
      const { isSn = 0, specifications = '' } = materialOf(line.materielDefinitionId) ?? {}
      return {
        isSn,
        specifications,
        snCode: '',
        ...line,
        type: line.productSort ? 0 : 2,
        inCount: Number(line.returnCount) || (line.check ? 1 : 0),
        districtId,
      }
    })
    .filter(({ inCount }) => inCount)

const given = ({ memo, orderToExpressInput, pickUpDetails }: Return, districtId: number | string) => {
  const { fileList, ...express } = orderToExpressInput
  return { memo, picS: fileList, ...express, pickupGoodsList: goodsOf(pickUpDetails, districtId) }
}

interface Origin<Order extends WorkOrder> {
  type: 0 | 2
  order: Order
  step(order: Order, name: 'fetch' | 'stockIn', by: string, said: Said): void
  installOrderNo?: string
}
/** The end of another order makes a pick-up order, for those who worked on that. */
export function bringBack<Order extends WorkOrder>(
  world: World,
  { order, step: goOn, ...origin }: Origin<Order>,
  back: Return,
  at = Date.now(),
) {
  const { districtId, districtName, applyUserId, applyUserName, maintenanceUser, cooperateUser } = order
  const pickup: PickupOrder = {
    ...pickups.begun(world, { userId: applyUserId, name: applyUserName }, at),
    ...{ ...origin, districtId, districtName, maintenanceUser, cooperateUser },
    ...given(back, districtId),
    orderState: toFetch,
    prePickupDate: getDate(at, 'date'),
    tell(name, by, said) {
      goOn(order, name, by, said)
      if (name === 'stockIn') order.finishDate = said.at
    },
  }
  step(pickup, 'bringBack', namesOf(maintenanceUser), { at })
  stored(world).unshift(pickup)
  return pickup
}

export interface PickupForm extends Return {
  districtId: number | string
  districtName: string
  prePickupDate: string
}
/** Somebody asks by hand for goods to be fetched, anew or again. Who asks also fetches them. */
export function applied(world: World, form: PickupForm, by: Account, known?: PickupOrder, at = Date.now()) {
  const { districtId, districtName, prePickupDate } = form
  const fields = { districtId, districtName, prePickupDate, ...given(form, districtId) }
  const order: PickupOrder = known
    ? Object.assign(known, fields)
    : { ...pickups.begun(world, by, at), ...fields, type: 1, orderState: toAudit, maintenanceUser: [staffRecord(by)] }
  step(order, 'apply', by.name, { at })
  return order
}

interface Remarks {
  memo?: string
  fileList?: FileRecord[]
  at?: number
}
export function fetched(
  world: World,
  order: PickupOrder,
  by: string,
  { memo = '', fileList = [], at = Date.now() }: Remarks = {},
) {
  step(order, 'fetch', by, { at, memo, picS: fileList })
  order.tell?.('fetch', by, { at, memo, certificates: fileList })
  // What another order brings back it has taken down itself.
  if (order.type === 1) takeDown(world, order.pickupGoodsList.map(({ snCode }) => snCode).filter(Boolean))
}

/** Each warehouse writes an order of its own. */
export function stockedIn(
  world: World,
  order: PickupOrder,
  by: string,
  { memo = '', fileList: picS = [], at = Date.now(), lines }: Remarks & { lines: PickupLine[] },
) {
  const names = [...new Set(lines.map(({ inWarehouseName }) => inWarehouseName ?? ''))]
  const documents = names.map(warehouseName =>
    writeWarehouseOrder(world, 2, {
      type: '取回入库',
      useCustomerName: order.districtName,
      applyUserName: order.applyUserName,
      at,
      picS,
      lines: lines
        .filter(({ inWarehouseName }) => (inWarehouseName ?? '') === warehouseName)
        .map(({ materialNo = '', materielFullName, specifications, snCode, inCount }) => ({
          ...{ materialNo, materielFullName, specifications, snCode, warehouseName, outCount: inCount },
        })),
    }),
  )
  Object.assign(order, { finishDate: at, warehouseInName: by })
  step(order, 'stockIn', by, {
    ...{ at, memo, picS, subpickupGoodsList: lines },
    warehouseOrderList: documents.map(({ orderNo, outWarehouseType }) => ({
      warehouseOrderNo: orderNo,
      warehouseOrderType: outWarehouseType,
    })),
  })
  order.tell?.('stockIn', by, { at, memo, installToOutWarehouses: documents, certificates: picS })
}

/** Everything into the first warehouse that takes it. */
export function takenIn(world: World, order: PickupOrder, at: number) {
  fetched(world, order, namesOf(order.maintenanceUser), { at, fileList: [samplePicture(world, '取货单')] })
  const lines = order.pickupGoodsList.map(line => {
    const [{ key, value }] = warehousesFor(line.materielDefinitionId)
    return { ...line, inWarehouseId: key, inWarehouseName: value }
  })
  stockedIn(world, order, '钱仓管', { at: at + hour, lines })
}

const hour = 3_600_000

function sampleOrder(world: World, state: number, nth: number) {
  const [, , agent, , auditor] = accounts(world)
  const site = sites(world)[nth % 12]
  const at = Date.now() - (nth * 3 + 2) * 24 * hour
  const chosen = goodsAt(world, site.id).flatMap(({ details }) =>
    details.slice(0, 2).map(line => ({ ...line, check: line.snCode ? 1 : 0, returnCount: 1 })),
  )
  const { materielFullName, materielDefinitionId } = materialOf(5 + (nth % 6))!
  const form = {
    districtId: site.id,
    districtName: site.districtName,
    prePickupDate: getDate(at + 3 * 24 * hour, 'date'),
    memo: nth % 2 ? '物品已集中放在保洁间' : '',
    orderToExpressInput: {
      sendMode: nth % 3 ? 1 : 0,
      logisticsId: nth % 3 ? '' : 2,
      logisticsName: nth % 3 ? '' : '中通快递',
      logisticsOrderNo: nth % 3 ? '' : `ZT${20_250_600 + nth}`,
      fileList: [],
    },
    pickUpDetails: [...chosen, { materielFullName, materielDefinitionId, returnCount: 2 }],
  }
  const order = applied(world, form, agent, undefined, at)
  if (state === toAudit) return order
  if (state === cancelled) return (step(order, 'cancel', agent.name, { at: at + hour, memo: '物品继续使用' }), order)
  if (state === rejected) {
    step(order, 'reject', auditor.name, { at: at + hour, memo: '取货数量与现场不符，请核对后重新提交' })
    return order
  }
  step(order, 'pass', auditor.name, { at: at + hour })
  if (state === toStore) fetched(world, order, agent.name, { at: at + 2 * hour })
  if (state === finished) takenIn(world, order, at + 2 * hour)
  return order
}
