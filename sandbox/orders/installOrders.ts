// The life of an install order: who may do what in which state, what each step changes and writes into its log.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { samplePicture, type FileRecord } from '../files'
import { forInstall, sent, signed } from './deliveryOrders'
import { bringBack, takenIn, type Express, type Return } from './pickupOrders'
import { salesOrders } from './salesOrders'
import { hour, siteFields, untilStaffed } from './sampleOrders'
import { sites } from '../sites/sites'
import { writeWarehouseOrder, type StockLine } from './warehouseOrders'
import { workedRights } from './workOrderActions'
import { namesOf } from '../people/staff'
import { workOrders, type WorkOrder } from './workOrders'
import { records, type World } from '../world'

/**
 * Turns an application into an install order and drives it through audit, dispatch, shipping,
 * installation and an optional return of goods. Once the draft exists, its state moves through the
 * step function of installs, whose table gives the target states. Shipping writes the warehouse
 * papers and a delivery order, whose tell callback later carries the install order into work. An
 * end with returns hands step to a pick-up order in the same way. The sent list, filled on
 * shipping, feeds the papers and the log, so shipping must come before delivery. The samples at
 * the end replay this path.
 */
export const deviceTypes: Record<number, string> = {
  1: '智慧分纸机器人（卷纸）',
  2: '智慧分纸机器人（抽纸）',
  3: '壁挂分纸机',
  4: '独立纸机',
  5: '泡沫洗手机',
  6: '擦手纸机',
  7: '智慧空气检测器',
  8: '蓝牙网关',
  9: '普通纸架',
  10: '智慧引导屏',
  28: '人流传感器',
}
export const installPositions: Record<number, string> = {
  11: '厕位隔间',
  12: '洗手台',
  13: '卫生间入口',
  14: '公共区域',
}
export const installMaterials: Record<number, string> = { 21: '瓷砖', 22: '大理石', 23: '抗倍特板', 24: '玻璃' }
export const consumablesTypes: Record<number, string> = { 25: '大卷厕纸', 26: '抽纸', 27: '客户自备', 29: '泡沫洗手液' }

/**
 * Draft has the highest number although it comes first, and toAudit is 0. Compare states by
 * equality, since neither a greater-than nor a truth test follows the order of life.
 */
export const [draft, toAudit, rejected, toDispatch, toShip, toDeliver, working, toFetch, finished, cancelled] = [
  9, 0, 1, 2, 3, 4, 5, 6, 7, 8,
]

export interface DeviceLine {
  deviceTypeId: number
  deviceTypeName: string
  installCount: number
  devicePayFlag?: number | string
  [field: string]: unknown
}

/** What the applicant fills in. */
export interface Application {
  districtId: number | string
  districtName: string
  installType: number | ''
  hopeInstallDate: string
  customerContact: string
  contactMobile: string
  projectAddress: string
  projectMemo: string
  mallOrderNo: string
  installOrderDetails: DeviceLine[]
}

export const emptyApplication: Application = {
  districtId: '',
  districtName: '',
  installType: '',
  hopeInstallDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  projectMemo: '',
  mallOrderNo: '',
  installOrderDetails: [],
}

/** One thing that went out with the order. */
export interface SentItem extends StockLine {
  productSort: string
  assetState: number
}

/**
 * Both parents carry districtId and districtName, so declaring them here settles their types for
 * the merged order. The pickUp fields stay apart from the send fields because goods may go out one
 * way and come back another.
 */
export interface InstallOrder extends WorkOrder, Application {
  districtId: number | string
  districtName: string
  installOrderNo: string
  trueInstallDate: string
  sendMode?: number
  sendLogisticsName?: string
  pickUpMode?: number
  pickUpLogisticsName?: string
  sent: SentItem[]
}

const staffOf = ({ maintenanceUser }: WorkOrder) => namesOf(maintenanceUser)

/**
 * Shared by the rights table and by the samples, which pass it to untilStaffed. Preparing covers
 * two states, because goods are first shipped and then delivered before work starts.
 */
const stages = { toAudit, rejected, toDispatch, working, cancelled, draft, preparing: [toShip, toDeliver] }

export const installs = workOrders({
  // The arrow function puts off reading installOrders, a const set at the end of the module.
  // Naming it directly here would throw while the module loads.
  orders: (world: World): InstallOrder[] => installOrders(world),
  no: 'installOrderNo',
  letters: 'ZJ',
  ...workedRights(stages),
  steps: {
    apply: [0, toAudit],
    applyAgain: [9, toAudit],
    pass: [1, toDispatch],
    reject: [10, rejected],
    dispatch: [2, toShip],
    // Whoever audited it looks at it again.
    sendBack: [10, toAudit],
    cooperate: [13],
    ship: [3, toDeliver],
    deliver: [4],
    receive: [5, working],
    finish: [8, finished],
    finishWithReturns: [14, toFetch],
    fetch: [6],
    stockIn: [7, finished],
    cancel: [11, cancelled],
  },
  elsewhere: { [toShip]: '钱仓管', [toDeliver]: staffOf, [toFetch]: staffOf },
  hidden: ['sent'],
})
const { step } = installs

/**
 * The spread order matters: what begun supplies wins over a form field of the same name, and the
 * state is draft whatever the form held. No step is taken yet; submitted does that.
 */
export const applied = (world: World, form: Application, by: Account, at?: number): InstallOrder => ({
  ...form,
  ...installs.begun(world, by, at),
  orderState: draft,
  trueInstallDate: '',
  sent: [],
})

/**
 * A rejected order takes applyAgain, any other state apply. Both lead to toAudit but carry
 * different numbers, 9 and 0.
 */
export const submitted = (order: InstallOrder, at?: number) =>
  step(order, order.orderState === rejected ? 'applyAgain' : 'apply', order.applyUserName, { at })

const sorts: Record<number, string> = { 5: '泡沫洗手机', 7: '智慧空气检测器', 8: '蓝牙网关' }

/** The devices with their serial numbers, a spare battery for each ten, and what is needed to hang them up. */
function itemsFor({ id, installOrderDetails }: InstallOrder): SentItem[] {
  // The material number is made of two text lengths and not taken from the catalogue: 锂电池 (3) with
  // 12V 5Ah (7) gives WL37.
  const item = (
    productSort: string,
    materielFullName: string,
    specifications: string,
    snCode: string,
    outCount = 1,
  ) => ({
    productSort,
    materialNo: `WL${materielFullName.length}${specifications.length}`,
    materielFullName,
    specifications,
    snCode,
    warehouseName: '杭州总仓',
    assetState: productSort === '其他' ? 5 : 1,
    outCount,
  })
  // The cap of 20 holds for each line, not for the order: a count of 25 yields 20 devices. Serial
  // numbers join order id, line index and a count from 1, so the first line of order 7 starts with
  // SB701, SB702.
  const devices = installOrderDetails.flatMap(({ deviceTypeId, deviceTypeName, installCount }, line) =>
    Array.from({ length: Math.min(Number(installCount), 20) }, (_, nth) =>
      item(sorts[deviceTypeId] ?? '智慧分纸机器人', deviceTypeName, `型号${deviceTypeId}`, `SB${id}${line}${nth + 1}`),
    ),
  )
  // At least two, even for a few devices: 6 devices get 2 batteries, 23 get 3. The chargers below
  // use the same number.
  const batteries = Math.max(2, Math.ceil(devices.length / 10))
  // The order of the list counts: shipped takes the last two entries for the transfer, and the
  // samples return the last three. A new item at the end would change both.
  return [
    ...devices,
    ...Array.from({ length: batteries }, (_, nth) => item('电池', '锂电池', '12V 5Ah', `DC${id}${nth + 1}`)),
    item('充电箱', '充电箱', '10路', `CD${id}1`),
    item('其他', '安装支架', '不锈钢', '', devices.length),
    item('电池充电器', '充电器', '12V 2A', '', batteries),
  ]
}

/** The office gives out the goods; they leave the warehouse. */
export function shipped(world: World, order: InstallOrder, at = Date.now()) {
  // Must come first, since the warehouse papers, the delivery and the log entry below read
  // order.sent.
  order.sent = itemsFor(order)
  // Odd ids go with the company's own driver, even ones by courier: order 42 gets courier number
  // SF1000042.
  const own = order.id % 2
  const express: Express = own
    ? { sendMode: 1, deliverName: '冯送货', deliverNumber: '13900002222', fileList: [samplePicture(world, '出库单')] }
    : { sendMode: 0, logisticsName: '顺丰速运', logisticsOrderNo: `SF${1000000 + order.id}`, fileList: [] }
  const whose = { useCustomerName: order.districtName, applyUserName: order.applyUserName, at }
  const out = writeWarehouseOrder(world, 1, { ...whose, type: '装机出库', lines: order.sent, picS: express.fileList })
  // Brackets and chargers, the last two lines, stand on this transfer as well as on the outgoing
  // order.
  const transfer = writeWarehouseOrder(world, 4, { ...whose, type: '杭州前置仓', lines: order.sent.slice(-2) })
  Object.assign(order, { sendMode: express.sendMode, sendLogisticsName: express.logisticsName })
  const memo = '请当面清点'
  // Made before the ship step, because that step logs the delivery order's number.
  const delivery = sent(
    world,
    {
      whose: order,
      orderType: forInstall,
      installOrderNo: order.installOrderNo,
      memo,
      express,
      goods: order.sent,
      documents: [out, transfer],
      // Takes the order on when the delivery reports back. The deliver step names no new state;
      // receive is the one that leads to working, and its time is a second later so that the two
      // log entries keep their order. The at and memo here are those of the report, not those of
      // shipped.
      tell(by, { at = Date.now(), memo, fileList: certificates }) {
        step(order, 'deliver', express.deliverName ?? express.logisticsName ?? '', { at })
        step(order, 'receive', by, { at: at + 1000, memo, certificates })
      },
    },
    at,
  )
  // The log gets copies of the items with warehouseName renamed to outWarehouseName. The payFlag
  // goes by position: 1, 0, null, then 1 again for the fourth item.
  step(order, 'ship', '钱仓管', {
    at,
    memo,
    auditState: 1,
    installDistributeDetails: order.sent.map(({ warehouseName, ...item }, nth) => ({
      ...item,
      outWarehouseName: warehouseName,
      payFlag: [1, 0, null][nth % 3],
    })),
    installToOutWarehouses: [out, transfer],
    orderToExpressOutput: express,
    deliveryOrderNo: delivery.deliveryOrderNo,
  })
  return delivery
}

/**
 * For an order that brings nothing back: it goes straight to finished and gets its finish date
 * here.
 */
export function ended(order: InstallOrder, memo: string, certificates: FileRecord[], by: string, at = Date.now()) {
  step(order, 'finish', by, { at, memo, certificates })
  order.finishDate = at
}

/**
 * Leaves the order in toFetch without a finish date. The pick-up order keeps the step function
 * given to it and calls it for fetch and stockIn; the latter finishes the order and sets the date.
 * The pick-up order is made first because its number goes into the log.
 */
export function endedWithReturns(world: World, order: InstallOrder, given: Return, by: string, at = Date.now()) {
  const { memo, orderToExpressInput: express, pickUpDetails } = given
  const pickup = bringBack(world, { type: 0, order, step, installOrderNo: order.installOrderNo }, given, at)
  const { pickupOrderNo } = pickup
  step(order, 'finishWithReturns', by, { at, memo, orderToExpressOutput: express, pickupOrderNo, pickUpDetails })
  const { sendMode: pickUpMode, logisticsName: pickUpLogisticsName } = express
  // Stored under names of their own, so that the way back does not overwrite how the goods went
  // out.
  Object.assign(order, { pickUpMode, pickUpLogisticsName })
  return pickup
}

/**
 * Types up to 6 get consumables, four for each device, of kind 25 for odd types and 27 for even
 * ones; higher types get the electricity flag instead. Type 3 with a count of 5 gets 20 of kind
 * 25.
 */
const sampleLine = (deviceTypeId: number, installCount: number, paid: boolean): DeviceLine => ({
  deviceTypeId,
  deviceTypeName: deviceTypes[deviceTypeId],
  installCount,
  installPositionId: 11,
  installPositionName: installPositions[11],
  installMaterialId: 23,
  installMaterialName: installMaterials[23],
  devicePayFlag: Number(paid),
  ...(deviceTypeId <= 6 && {
    consumablesId: deviceTypeId % 2 ? 25 : 27,
    consumablesName: consumablesTypes[deviceTypeId % 2 ? 25 : 27],
    consumablesMemo: deviceTypeId % 2 ? '' : '客户自购三层抽纸，每包200抽',
    consumablesCount: installCount * 4,
    consumablesPayFlag: 0,
    deviceRemoveFlag: 1,
  }),
  ...(deviceTypeId > 6 && { useElectricityFlag: 1 }),
})

/** Lets an order live up to a state, a few hours for each step. */
function sampleOrder(world: World, state: number, nth: number) {
  // People are picked by position, the third and the seventh account, so reordering the accounts
  // changes who acts here.
  const [, , agent, , , , installer] = accounts(world)
  const site = sites(world)[nth % 12]
  const paid = nth % 5 === 0
  // A higher nth lies further back, 3 days for the first and 49 for the last of 24, which puts the
  // newest first without sorting.
  let at = Date.now() - (nth * 2 + 3) * 24 * hour
  const order = applied(
    world,
    {
      ...siteFields(site),
      installType: nth % 4 === 3 ? 1 : 0,
      hopeInstallDate: getDate(at + 4 * 24 * hour, 'date'),
      projectMemo: nth % 2 ? '夜间22点后施工，需提前联系保安开门' : '',
      mallOrderNo: (paid && salesOrders(world).find(({ districtId }) => districtId === site.id)?.orderNo) || '',
      installOrderDetails: [sampleLine(1 + (nth % 6), 4 + nth, paid), sampleLine([7, 8, 10, 28][nth % 4], 2, false)],
    },
    agent,
    at,
  )
  if (state === draft) return order
  submitted(order, at)
  const staffedAt = untilStaffed(world, order, {
    step,
    until: state,
    stages,
    on: 'trueInstallDate',
    rejection: '安装数量与现场不符，请核对后重新提交',
    cancellation: '客户取消安装',
    helped: nth % 2 === 1,
  })
  // Without a time from untilStaffed the order goes no further. The states from toShip on are
  // handled below.
  if (!staffedAt) return order
  at = staffedAt
  // Each call moves the clock on by three hours, so call it once for each event and in their
  // order. Staffed at 10:00 means shipped at 13:00 and signed at 16:00.
  const next = () => (at += 3 * hour)
  if (state === toShip) return order
  const delivery = shipped(world, order, next())
  if (state === toDeliver) return order
  // Signing is what brings the order to working, through the tell callback set up in shipped.
  signed(delivery, installer.name, { at: next(), fileList: [samplePicture(world, '签收单')] })
  if (state === working) return order
  if (state === finished && nth % 2) return (ended(order, '设备运行正常', [], installer.name, next()), order)
  const express = { sendMode: nth % 2, logisticsName: '中通快递', logisticsOrderNo: `ZT${order.id}`, fileList: [] }
  const pickUpDetails = order.sent.slice(-3).map(item => ({ ...item, returnCount: 1 }))
  const given = { memo: '剩余配件一并返回', orderToExpressInput: express, pickUpDetails }
  const pickup = endedWithReturns(world, order, given, installer.name, next())
  // Taking the goods in calls back into this order twice, for fetch and then stockIn, and the
  // second makes it finished. Without this it stays in toFetch.
  if (state === finished) takenIn(world, pickup, next())
  return order
}

/** The newest first. */
export const installOrders = records('installOrders', world => {
  const states = [
    toAudit,
    working,
    draft,
    toDispatch,
    rejected,
    toShip,
    toDeliver,
    toFetch,
    finished,
    cancelled,
    finished,
    working,
  ]
  // The twelve states are gone through twice, so order 13 has the same state as order 1.
  return Array.from({ length: 24 }, (_, nth) => sampleOrder(world, states[nth % states.length], nth))
})
