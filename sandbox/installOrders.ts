// The life of an install order: who may do what in which state, what each step changes and writes into its log.
import { getDate } from '../src/utils/dates'
import { accounts, type Account } from './accounts'
import { samplePicture, type FileRecord } from './files'
import { salesOrders } from './salesOrders'
import { sites } from './sites'
import { writeWarehouseOrder, type StockLine } from './warehouseOrders'
import { records, type World } from './world'

/**
 * Moves install orders through their states, from draft to finished or cancelled. Each step is a
 * function that changes the order in place and adds entries to its log through `write`; none of
 * them checks the state or the person, which is what `rightsOn` is for. Later steps build on
 * earlier ones: `shipped` fills `sent`, and `takenBack` needs the record that `endedWithReturns`
 * leaves in `pickupOrders`. `sampleOrder` runs these same steps to fill `installOrders`, so a
 * change to a step also changes the sample data.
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
 * The numbers don't follow the course of an order: a draft is 9 and `toAudit` is 0. States must
 * therefore be compared by name, never by size or truthiness.
 */
export const [draft, toAudit, rejected, toDispatch, toShip, toDeliver, working, toFetch, finished, cancelled] = [
  9, 0, 1, 2, 3, 4, 5, 6, 7, 8,
]

export interface Staff {
  userId: number
  userName: string
  mobile: string
  companyName: string
}
export const staffRecord = ({ userId, name, mobile }: Account): Staff => ({
  userId,
  userName: name,
  mobile,
  companyName: '浙江洁云设备服务有限公司',
})

/**
 * The index signature lets further fields, such as position, material and consumables, travel with
 * a line although they aren't declared.
 */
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

/**
 * The array is shared by whoever spreads this object, so replace it rather than push to it.
 */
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

export interface Express {
  sendMode: number
  logisticsId?: number | string
  logisticsName?: string
  logisticsOrderNo?: string
  deliverName?: string
  deliverNumber?: string
  fileList: FileRecord[]
}

export interface InstallOrder extends Application {
  id: number
  installOrderNo: string
  orderState: number
  applyUserId: number
  applyUserName: string
  agentName: string
  applyTime: number
  trueInstallDate: string
  maintenanceUser: Staff[]
  cooperateUser: Staff[]
  sendMode?: number
  sendLogisticsName?: string
  pickUpMode?: number
  pickUpLogisticsName?: string
  finishDate?: number
  sent: SentItem[]
  processOut: { operationTheme: number; operationTime: number; userName: string; memo: string }[]
}

/**
 * User ids. `waitingFor` relies on accounts with both of them existing.
 */
const auditor = 5
const dispatcher = 6
const namesOf = (staff: Staff[]) => staff.map(({ userName }) => userName).join(',')

/** The flags by which the app offers an action; each action asks them again. */
export function rightsOn({ orderState, ...order }: InstallOrder, { userId }: Account) {
  // Each flag needs the right state and the right person. In `toDispatch`, for example, user 6 may
  // dispatch and the applicant may still cancel; from `toShip` on nobody can cancel.
  const during = (...states: number[]) => states.includes(orderState)
  const applicant = order.applyUserId === userId
  const staff = [...order.maintenanceUser, ...order.cooperateUser].some(user => user.userId === userId)
  return {
    auditButton: during(toAudit) && userId === auditor,
    modifySubmitButton: during(draft, rejected) && applicant,
    cooperateWithButton: during(toShip, toDeliver, working) && staff,
    dispatchButton: during(toDispatch) && userId === dispatcher,
    finishButton: during(working) && staff,
    cancelButton: during(draft, toAudit, rejected, toDispatch) && applicant,
  }
}

function waitingFor(world: World, { orderState, applyUserName, maintenanceUser }: InstallOrder) {
  const nameOf = (wanted: number) => accounts(world).find(({ userId }) => userId === wanted)!.name
  if (orderState === draft || orderState === rejected) return applyUserName
  if (orderState === toAudit) return nameOf(auditor)
  if (orderState === toDispatch) return nameOf(dispatcher)
  if (orderState === toShip || orderState === toDeliver) return '钱仓管'
  return orderState === working || orderState === toFetch ? namesOf(maintenanceUser) : ''
}

/**
 * The flags depend on who asks, so a row made for one account doesn't suit another. Log and goods
 * are set to undefined, which leaves them out of JSON.
 */
export function rowOf(world: World, order: InstallOrder, account: Account) {
  return {
    ...order,
    processOut: undefined,
    sent: undefined,
    maintenanceUserName: namesOf(order.maintenanceUser),
    cooperateUserName: namesOf(order.cooperateUser),
    scheduleUserName: waitingFor(world, order),
    ...rightsOn(order, account),
  }
}

/**
 * Steps pass their optional `at` and `memo` straight through: undefined falls back to the current
 * time and an empty memo.
 */
function write(
  { processOut }: InstallOrder,
  operationTheme: number,
  userName: string,
  { at = Date.now(), memo = '', ...more }: { at?: number; memo?: string; [field: string]: unknown } = {},
) {
  processOut.push({ operationTheme, operationTime: at, userName, memo, ...more })
}

/**
 * The caller has to put the order into `installOrders`; here it is only built, as a draft with an
 * empty log.
 */
export function applied(world: World, form: Application, { userId, name }: Account, at = Date.now()) {
  const id = world.nextId()
  // The form is spread first so that the fields after it win, and a form can't bring its own id,
  // state or applicant.
  const order: InstallOrder = {
    ...form,
    id,
    installOrderNo: `ZJ${getDate(at, 'date').replaceAll('-', '')}${id}`,
    orderState: draft,
    applyUserId: userId,
    applyUserName: name,
    agentName: '浙江洁云设备服务有限公司',
    applyTime: at,
    trueInstallDate: '',
    maintenanceUser: [],
    cooperateUser: [],
    sent: [],
    processOut: [],
  }
  return order
}

export function submitted(order: InstallOrder, at?: number) {
  // The state has to be read before it changes: 9 records a resubmission after a rejection, 0 any
  // other submission.
  write(order, order.orderState === rejected ? 9 : 0, order.applyUserName, { at })
  order.orderState = toAudit
}

export function audited(order: InstallOrder, pass: boolean, by: string, memo?: string, at?: number) {
  write(order, pass ? 1 : 10, by, { at, memo })
  order.orderState = pass ? toDispatch : rejected
}

interface Dispatch {
  installDate: string
  maintenanceUser: Staff[]
  cooperateUser: Staff[]
  memo?: string
}
const people = ({ maintenanceUser, cooperateUser }: Pick<Dispatch, 'maintenanceUser' | 'cooperateUser'>) => ({
  maintenanceUserName: namesOf(maintenanceUser),
  cooperateUserName: namesOf(cooperateUser),
})

/**
 * Both staff lists are replaced, not merged. The log keeps the names as text, so it still shows
 * this crew when `cooperated` changes it later.
 */
export function dispatched(order: InstallOrder, { installDate, memo, ...staff }: Dispatch, by: string, at?: number) {
  Object.assign(order, staff, { trueInstallDate: installDate, orderState: toShip })
  write(order, 2, by, { at, memo, trueInstallDate: installDate, ...people(staff) })
}

/** The dispatcher sends it back: whoever audited it looks at it again. */
export function dispatchRefused(order: InstallOrder, by: string, memo: string) {
  // Logged with 10 like an auditor's refusal, yet the order goes to `toAudit` and not back to the
  // applicant.
  write(order, 10, by, { memo })
  order.orderState = toAudit
}

export function cooperated(order: InstallOrder, { memo, ...staff }: Omit<Dispatch, 'installDate'>, by: string) {
  // `memo` is taken out above so that it lands in the log and not on the order; the state stays as
  // it is.
  Object.assign(order, staff)
  write(order, 13, by, { memo, ...people(staff) })
}

const sorts: Record<number, string> = { 5: '泡沫洗手机', 7: '智慧空气检测器', 8: '蓝牙网关' }

/** The devices with their serial numbers, a spare battery for each ten, and what is needed to hang them up. */
function itemsFor({ id, installOrderDetails }: InstallOrder): SentItem[] {
  // `materialNo` is made of two text lengths: 充电器 with 12V 2A gives WL36. Goods with equal lengths
  // share a number.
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
  const devices = installOrderDetails.flatMap(({ deviceTypeId, deviceTypeName, installCount }, line) =>
    Array.from({ length: Math.min(Number(installCount), 20) }, (_, nth) =>
      item(sorts[deviceTypeId] ?? '智慧分纸机器人', deviceTypeName, `型号${deviceTypeId}`, `SB${id}${line}${nth + 1}`),
    ),
  )
  // 23 devices get 3 batteries; up to 20 get the minimum of 2.
  const batteries = Math.max(2, Math.ceil(devices.length / 10))
  // The order matters: `shipped` books the last two entries as a transfer, and `sampleOrder`
  // returns the last three.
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
  // Has to come first, as the warehouse orders and the log entry below read `sent`.
  order.sent = itemsFor(order)
  // Odd ids go out with a deliverer of their own, even ones by carrier.
  const own = order.id % 2
  const express: Express = own
    ? { sendMode: 1, deliverName: '冯送货', deliverNumber: '13900002222', fileList: [samplePicture(world, '出库单')] }
    : { sendMode: 0, logisticsName: '顺丰速运', logisticsOrderNo: `SF${1000000 + order.id}`, fileList: [] }
  const about = { useCustomerName: order.districtName, applyUserName: order.applyUserName, at }
  const out = writeWarehouseOrder(world, 1, { ...about, type: '装机出库', lines: order.sent, picS: express.fileList })
  const transfer = writeWarehouseOrder(world, 4, { ...about, type: '杭州前置仓', lines: order.sent.slice(-2) })
  Object.assign(order, { orderState: toDeliver, sendMode: express.sendMode, sendLogisticsName: express.logisticsName })
  write(order, 3, '钱仓管', {
    at,
    memo: '请当面清点',
    auditState: 1,
    installDistributeDetails: order.sent.map(({ warehouseName, ...item }, nth) => ({
      ...item,
      outWarehouseName: warehouseName,
      payFlag: [1, 0, null][nth % 3],
    })),
    installToOutWarehouses: [out, transfer],
    orderToExpressOutput: express,
    deliveryOrderNo: `SH${order.id}`,
  })
}

export function delivered(world: World, order: InstallOrder, at = Date.now()) {
  write(order, 4, '冯送货', { at })
  // One second later, so that the receipt sorts after the delivery.
  write(order, 5, order.customerContact, { at: at + 1000, certificates: [samplePicture(world, '签收单')] })
  order.orderState = working
}

/**
 * The short way to the end, for orders from which nothing comes back; otherwise `endedWithReturns`
 * and `takenBack` lead there.
 */
export function ended(order: InstallOrder, memo: string, certificates: FileRecord[], by: string, at = Date.now()) {
  write(order, 8, by, { at, memo, certificates })
  Object.assign(order, { orderState: finished, finishDate: at })
}

interface Return {
  memo: string
  orderToExpressInput: Express
  pickUpDetails: (SentItem & { returnCount?: number })[]
}
/** What came back from sites, until the warehouse has taken it in. */
export const pickupOrders = records(
  'pickupOrders',
  (): { pickupOrderNo: string; installOrderNo: string; pickUpDetails: Return['pickUpDetails'] }[] => [],
)

export function endedWithReturns(world: World, order: InstallOrder, given: Return, by: string, at = Date.now()) {
  const { memo, orderToExpressInput: express, pickUpDetails } = given
  const pickupOrderNo = `QH${order.id}`
  // `takenBack` finds this record by `installOrderNo`. The record and the log entry share one
  // array of details, so changing it in one place shows in both.
  pickupOrders(world).push({ pickupOrderNo, installOrderNo: order.installOrderNo, pickUpDetails })
  write(order, 14, by, { at, memo, orderToExpressOutput: express, pickupOrderNo, pickUpDetails })
  const { sendMode: pickUpMode, logisticsName: pickUpLogisticsName } = express
  Object.assign(order, { orderState: toFetch, pickUpMode, pickUpLogisticsName })
}

export function takenBack(world: World, order: InstallOrder, at = Date.now()) {
  // Throws unless `endedWithReturns` has run for this order before.
  const { pickUpDetails } = pickupOrders(world).find(({ installOrderNo }) => installOrderNo === order.installOrderNo)!
  // `writeWarehouseOrder` is given counts in `outCount`, so the returned number replaces the sent
  // one: 24 brackets sent and 1 returned give 1. A `returnCount` of 0 stays 0; only a missing one
  // means that everything came back.
  const lines = pickUpDetails.map(line => ({ ...line, outCount: line.returnCount ?? line.outCount }))
  const about = { useCustomerName: order.districtName, applyUserName: order.applyUserName, at }
  const into = writeWarehouseOrder(world, 2, { ...about, type: '装机取回入库', lines })
  write(order, 6, '冯送货', { at, certificates: [samplePicture(world, '取货单')] })
  write(order, 7, '钱仓管', { at: at + 1000, installToOutWarehouses: [into], certificates: [] })
  Object.assign(order, { orderState: finished, finishDate: at })
}

export function cancelledBy(order: InstallOrder, by: string, memo: string, at?: number) {
  write(order, 11, by, { at, memo })
  order.orderState = cancelled
}

/**
 * Types 1 to 6 use consumables: odd ones get 25, even ones 27 with a memo. Higher types get the
 * electricity flag instead. A false condition spreads to nothing, so the other fields are absent,
 * not empty.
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

const hour = 3_600_000

/** Lets an order live up to a state, a few hours for each step. */
function sampleOrder(world: World, state: number, nth: number) {
  const [, , agent, , audit, dispatch, installer, other] = accounts(world)
  const site = sites(world)[nth % 12]
  const paid = nth % 5 === 0
  // A larger `nth` starts further back, which makes the list newest first. The latest start is 72
  // hours ago and the longest life takes seven steps of 3 hours, 21 in all, so no step is logged
  // in the future.
  let at = Date.now() - (nth * 2 + 3) * 24 * hour
  const next = () => (at += 3 * hour)
  const order = applied(
    world,
    {
      districtId: site.id,
      districtName: site.districtName,
      installType: nth % 4 === 3 ? 1 : 0,
      hopeInstallDate: getDate(at + 4 * 24 * hour, 'date'),
      customerContact: '何经理',
      contactMobile: '13900001111',
      projectAddress: site.address,
      projectMemo: nth % 2 ? '夜间22点后施工，需提前联系保安开门' : '',
      mallOrderNo: (paid && salesOrders(world).find(({ districtId }) => districtId === site.id)?.orderNo) || '',
      installOrderDetails: [sampleLine(1 + (nth % 6), 4 + nth, paid), sampleLine([7, 8, 10, 28][nth % 4], 2, false)],
    },
    agent,
    at,
  )
  // Each return stops the order in the wanted state, so the checks must follow the order of the
  // steps.
  if (state === draft) return order
  submitted(order, next())
  if (state === toAudit) return order
  if (state === rejected)
    return (audited(order, false, audit.name, '安装数量与现场不符，请核对后重新提交', next()), order)
  audited(order, true, audit.name, '现场条件已确认', next())
  if (state === cancelled) return (cancelledBy(order, agent.name, '客户取消安装', next()), order)
  if (state === toDispatch) return order
  const staff = { maintenanceUser: [staffRecord(installer)], cooperateUser: nth % 2 ? [staffRecord(other)] : [] }
  dispatched(order, { installDate: getDate(at + 3 * 24 * hour, 'date'), ...staff }, dispatch.name, next())
  if (state === toShip) return order
  shipped(world, order, next())
  if (state === toDeliver) return order
  delivered(world, order, next())
  if (state === working) return order
  if (state === finished && nth % 2) return (ended(order, '设备运行正常', [], installer.name, next()), order)
  const express = { sendMode: nth % 2, logisticsName: '中通快递', logisticsOrderNo: `ZT${order.id}`, fileList: [] }
  const pickUpDetails = order.sent.slice(-3).map(item => ({ ...item, returnCount: 1 }))
  const given = { memo: '剩余配件一并返回', orderToExpressInput: express, pickUpDetails }
  endedWithReturns(world, order, given, installer.name, next())
  // `toFetch` ends one step earlier, with the goods not yet taken in.
  if (state === finished) takenBack(world, order, next())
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
  return Array.from({ length: 24 }, (_, nth) => sampleOrder(world, states[nth % states.length], nth))
})

/**
 * The id decides if given and is compared as text, so 31 and '31' find the same order. The result
 * is the list's own element, which the steps then change in place.
 */
export const findOrder = (world: World, found: Partial<Record<'id' | 'installOrderNo', unknown>>) =>
  installOrders(world).find(order =>
    found.id === undefined ? order.installOrderNo === found.installOrderNo : String(order.id) === String(found.id),
  )
