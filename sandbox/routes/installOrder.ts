// Install orders, from the application to the end.
import {
  applied,
  audited,
  cancelledBy,
  cooperated,
  delivered,
  dispatched,
  dispatchRefused,
  draft,
  emptyApplication,
  ended,
  endedWithReturns,
  findOrder,
  installOrders,
  rightsOn,
  rowOf,
  shipped,
  submitted,
  takenBack,
  type Application,
  type DeviceLine,
  type InstallOrder,
  type SentItem,
} from '../installOrders'
import { contains, fits, pageOf } from '../lists'
import { salesOrders } from '../salesOrders'
import { mall, refuse, type Call } from '../server'

/** The order that a request means, if the user may do this to it. */
function allowed({ world, body, account }: Call, action: keyof ReturnType<typeof rightsOn>) {
  const order = findOrder(world, { id: body.id }) ?? refuse('工单不存在')
  return rightsOn(order, account)[action] ? order : refuse('工单状态已变更，请刷新后重试')
}

const within = (time: number | undefined, start?: string, end?: string) =>
  (!start || (time !== undefined && time >= new Date(`${start}T00:00`).getTime())) &&
  (!end || (time !== undefined && time <= new Date(`${end}T23:59:59`).getTime()))

mall.post('/installOrder/applyPageList', ({ world, body, account }) => {
  const found = installOrders(world)
    .filter(
      order =>
        fits(order.orderState, body.orderState, -1) &&
        fits(order.installType, body.installType, -1) &&
        within(order.applyTime, body.applyDateStart, body.applyDateEnd) &&
        within(order.finishDate, body.finishDateStart, body.finishDateEnd) &&
        (order.orderState !== draft || order.applyUserId === account.userId),
    )
    .map(order => rowOf(world, order, account))
    .filter(row =>
      contains(
        row,
        body.name,
        'agentName',
        'districtName',
        'applyUserName',
        'maintenanceUserName',
        'cooperateUserName',
        'installOrderNo',
      ),
    )
  return pageOf(found, body)
})

mall.get('/installOrder/lookDetails', ({ world, query }) => {
  const order = findOrder(world, query) ?? refuse('工单不存在')
  const linked = salesOrders(world).find(({ orderNo }) => orderNo === order.mallOrderNo)
  return { ...order, sent: undefined, customerOrderOutput: linked, addressInfo: linked?.addressInfo }
})

mall.post('/installOrder/customerOrderPage', ({ world, body }) =>
  pageOf(
    salesOrders(world).filter(
      order => fits(order.districtId, body.districtId) && JSON.stringify(order).includes(String(body.name ?? '')),
    ),
    body,
  ),
)

/** Takes a form in: into a new order or, with an id, into one that its applicant may still change. */
function store(call: Call) {
  const { world, account, body } = call
  if (!body.districtId) refuse('请选择项目名称')
  const fields = Object.entries(emptyApplication).map(([name, empty]) => [name, body[name] ?? empty])
  const form: Application = Object.fromEntries(fields)
  if (body.id) return Object.assign(allowed(call, 'modifySubmitButton'), form)
  const order = applied(world, form, account)
  installOrders(world).unshift(order)
  return order
}

mall.post('/installOrder/tempSave', call => void store(call))

const required = ['hopeInstallDate', 'customerContact', 'contactMobile', 'projectAddress']
mall.post('/installOrder/addOrUpDate', call => {
  const { body } = call
  const devices: DeviceLine[] = body.installOrderDetails ?? []
  if (required.some(field => !body[field]) || !devices.length) refuse('申请信息不完整')
  if (devices.some(({ devicePayFlag }) => Number(devicePayFlag)) && !body.mallOrderNo) refuse('请关联销售订单')
  submitted(store(call))
})

mall.post('/installOrder/audit', call => {
  const { auditState, memo } = call.body
  const order = allowed(call, 'auditButton')
  if (auditState !== '1' && !memo) refuse('请输入驳回原因')
  audited(order, auditState === '1', call.account.name, memo)
})

/** The warehouse and the carrier have no part in the app's install pages. */
function ship({ world }: Call, order: InstallOrder) {
  world.later(
    'the warehouse ships',
    () => {
      shipped(world, order)
      world.later('the goods arrive', () => delivered(world, order), 15_000)
    },
    15_000,
  )
}

mall.post('/installOrder/dispatch', call => {
  const { auditState, memo, installDate, maintenanceUser, cooperateUser } = call.body
  const order = allowed(call, 'dispatchButton')
  if (auditState !== '1') return dispatchRefused(order, call.account.name, memo || refuse('请输入驳回原因'))
  if (!installDate || !maintenanceUser?.length) refuse('请选择装机日期与运维人员')
  dispatched(order, { installDate, maintenanceUser, cooperateUser, memo }, call.account.name)
  ship(call, order)
})

mall.post('/installOrder/installAndCooperate', call => {
  const { memo, maintenanceUser, cooperateUser } = call.body
  const order = allowed(call, 'cooperateWithButton')
  if (!maintenanceUser?.length) refuse('请选择运维人员')
  cooperated(order, { memo, maintenanceUser, cooperateUser }, call.account.name)
})

mall.get('/installOrder/cancelReason', () => ['客户取消安装', '项目信息填写有误', '现场不具备安装条件', '其他原因'])
mall.post('/installOrder/cancel', call =>
  cancelledBy(allowed(call, 'cancelButton'), call.account.name, call.body.memo || refuse('请选择取消原因')),
)

const filledByNumber = ['电池', '充电箱']

/** What went out with the order, by sort. Batteries come as one line: which of them return, their numbers say. */
mall.post('/installOrder/getBackDetails', ({ world, body }) => {
  const { sent } = findOrder(world, { id: body.id }) ?? refuse('工单不存在')
  return [...new Set(sent.map(({ productSort }) => productSort))].map(productSort => {
    const lines = sent.filter(item => item.productSort === productSort)
    const details = filledByNumber.includes(productSort)
      ? [{ ...lines[0], snCode: '', outCount: lines.length, returnCount: lines.length }]
      : lines.map(line => ({ ...line, returnCount: line.snCode ? 1 : 0 }))
    return { productSort, details }
  })
})

mall.get('/installOrder/handOrScanSnCode', ({ world, query }) => {
  const { sent } = findOrder(world, { installOrderNo: query.installOrderNo }) ?? refuse('工单不存在')
  return sent.find(({ snCode }) => snCode && snCode === query.snCode) ?? refuse('该物品不属于此工单')
})

mall.post('/installOrder/finishAndSubmit', call => {
  const { memo, fileList } = call.body
  ended(allowed(call, 'finishButton'), memo, fileList, call.account.name)
})

mall.post('/installOrder/pickUpAndSubmit', call => {
  const { world, body, account } = call
  const order = allowed(call, 'finishButton')
  const { sendMode, logisticsId, logisticsOrderNo } = body.orderToExpressInput
  const numbers = (body.pickUpDetails as SentItem[]).map(({ snCode }) => snCode).filter(Boolean)
  if (new Set(numbers).size < numbers.length) refuse('返回物品重复')
  if (Number(sendMode) === 0 && !(logisticsId && logisticsOrderNo)) refuse('请填写快递信息')
  endedWithReturns(world, order, body as Parameters<typeof endedWithReturns>[2], account.name)
  world.later('the returns arrive', () => takenBack(world, order), 15_000)
})
