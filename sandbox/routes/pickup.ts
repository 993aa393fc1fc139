// Pick-up orders, from the application to the warehouse.
import { fits } from '../lists'
import { materials, warehousesFor } from '../orders/materials'
import { applied, fetched, pickups, stockedIn, type PickupForm, type PickupLine } from '../orders/pickupOrders'
import { mall, refuse, type Call } from '../server'
import { goodsAt } from '../orders/siteGoods'
import { decided } from '../orders/workOrderActions'
import { namesOf } from '../people/staff'

const { allowed, find, list, step } = pickups

mall.post('/pickup/pickupListByPage', call => {
  // The dates are compared as text. '9999' serves as an open end because a date such as
  // '2031-05-01' sorts before it.
  const { startPickupDate = '', endPickupDate = '9999', sendMode, type, queryStr: word } = call.body
  return list(call, {
    all: null,
    word,
    applied: ['startCreateDate', 'endCreateDate'],
    finished: ['startFinishDate', 'endFinishDate'],
    // These tests are handed to list as an extra condition beside the word and the two date
    // ranges; all four must hold.
    more: order =>
      fits(order.sendMode, sendMode) &&
      fits(order.type, type) &&
      order.prePickupDate >= startPickupDate &&
      order.prePickupDate <= endPickupDate,
  })
})

const asked = ({ world, query }: Call) => find(world, query) ?? refuse('工单不存在')

mall.get('/pickup/pickupScan', call => {
  // Takes processOut out of the answer and returns it as processList. The rest is a shallow copy,
  // so the stored order keeps its own fields.
  const { processOut: processList, ...order } = asked(call)
  return { ...order, deliverName: namesOf(order.maintenanceUser), processList }
})
mall.get('/pickup/pickupDetailByNo', call => asked(call).pickupGoodsList)

/** What a site holds; nothing of it is chosen so far. */
mall.post('/pickup/getBackDetailsByDistrictId', ({ world, body }) =>
  goodsAt(world, body.id).map(({ productSort, details }) => ({
    productSort,
    details: details.map(line => ({ ...line, returnCount: 0 })),
  })),
)

/**
 * With sendMode 0 both the carrier and its number are required; one of them is not enough. Other
 * modes pass without either.
 */
function checkExpress({ sendMode, logisticsId, logisticsOrderNo }: PickupForm['orderToExpressInput']) {
  if (Number(sendMode) === 0 && !(logisticsId && logisticsOrderNo)) refuse('请填写快递信息')
}
mall.post('/pickup/pickUpSubmit', call => {
  const { world, account, body } = call
  if (!body.districtId || !body.prePickupDate) refuse('取货信息不完整')
  const form = body as PickupForm
  checkExpress(form.orderToExpressInput)
  // An id means a change to an existing order, which must allow isUpdate. Without an id, known
  // stays undefined and applied gets no earlier order to work on.
  const known = body.id ? allowed(call, 'isUpdate') : undefined
  const order = applied(world, form, account, known)
  // A changed order is already in the list; adding it again would show it twice. New ones go to
  // the front.
  if (!known) pickups.orders(world).unshift(order)
})

mall.post('/pickup/auditPickup', call => {
  // The order must allow the audit before the decision is read; the step is then named by pass,
  // and said goes along with it.
  const order = allowed(call, 'isAudit')
  const { pass, said } = decided(call)
  step(order, pass ? 'pass' : 'reject', call.account.name, said)
})

/** By the kind of record that is given up. */
const cancelReasons: Record<string, string[]> = {
  2: ['物品继续使用', '取货信息填写有误', '其他原因'],
  5: ['提成信息填写有误', '重复申请', '其他原因'],
}
mall.get('/pickup/getCancelReasonList', ({ query }) => cancelReasons[query.type] ?? [])
mall.post('/pickup/cancelPickupOrder', call => {
  const order = allowed(call, 'isCancel')
  // The reason is evaluated before step is called, so an order can't be cancelled without one.
  step(order, 'cancel', call.account.name, { memo: call.body.memo || refuse('请选择取消原因') })
})

mall.post('/pickup/pickupReceipt', call => {
  const { world, account, body } = call
  const order = allowed(call, 'isReceipt')
  const { pass, said } = decided(call)
  // A passed receipt ends here with fetched, which also gets the body. What follows deals with
  // rejections, and those are open to orders of type 1 alone.
  if (pass) return fetched(world, order, account.name, body)
  if (order.type !== 1) refuse('该工单不能驳回')
  step(order, 'reject', account.name, said)
})

/** Where nobody may choose a warehouse, the goods have theirs from the beginning. */
mall.get('/pickup/pickupInWarehouse', call => {
  const order = asked(call)
  const pickupGoodsList = order.pickupGoodsList.map(line => {
    // The nulls stand before the spread, so a warehouse that the line already has wins over them.
    // For type 0 it is the other way round: the warehouse comes last and replaces what the line
    // had.
    if (order.type) return { inWarehouseId: null, inWarehouseName: null, ...line }
    // Takes the first warehouse for the material, so warehousesFor must return at least one; an
    // empty list would fail here.
    const [{ key, value }] = warehousesFor(line.materielDefinitionId)
    return { ...line, inWarehouseId: key, inWarehouseName: value }
  })
  return { pickupGoodsList }
})

mall.get('/pickup/getMaterielBySnCode', call => {
  const { snCode } = call.query
  const { pickupGoodsList, districtId } = asked(call)
  // The material is recognised by the letters that the serial number begins with, and the first
  // match in materials counts. Entries without letters are skipped, since an empty prefix would
  // match any number.
  const material =
    materials.find(({ letters }) => letters && snCode.startsWith(letters)) ?? refuse('未查询到该SN号对应的物品')
  // Recognising the material isn't enough: the order must have a line of type 2 with the same full
  // name.
  if (
    !pickupGoodsList.some(({ type, materielFullName }) => type === 2 && materielFullName === material.materielFullName)
  )
    refuse('该物品不属于此工单')
  const { materielFullName, specifications, materielDefinitionId, materielIndexId } = material
  const known = { materielFullName, specifications, materielDefinitionId, materielIndexId, snCode, districtId }
  // Warehouse and count are left open for the user. If returnCount is still null at the
  // confirmation, the line counts as one piece.
  return { ...known, inWarehouseId: null, returnCount: null }
})

mall.post('/pickup/pickupInWarehouseConfirm', call => {
  const { world, account, body } = call
  const order = allowed(call, 'isPickup')
  const given = body.subpickupGoodsList as PickupLine[]
  // Places that nothing was put into.
  const lines = given.filter(({ type, snCode, materialNo }) => type === 0 || snCode || materialNo)
  // Lines without a serial number are left out, so that several of them don't pass for duplicates.
  const numbers = lines.map(({ snCode }) => snCode).filter(Boolean)
  // A set drops repeats: two lines with the same number give a set of 1 against 2 numbers, and the
  // call is refused.
  if (new Set(numbers).size < numbers.length) refuse('入库物品重复')
  if (lines.some(({ inWarehouseId }) => !inWarehouseId)) refuse('请选择入库仓库')
  // Lines of type 0 keep the inCount that was sent. The others take returnCount, or 1 if there is
  // none, whatever inCount they came with.
  const counted = lines.map(line => ({ ...line, inCount: line.type === 0 ? line.inCount : (line.returnCount ?? 1) }))
  // Number is needed because a count may arrive as text, and + would then join digits instead of
  // adding.
  const pieces = (some: PickupLine[]) => some.reduce((sum, { inCount }) => sum + Number(inCount), 0)
  // Totals are compared, not single lines: if the order's lines hold 2 and 1, at least 3 pieces
  // must come in. More than that is accepted.
  if (pieces(counted) < pieces(order.pickupGoodsList)) refuse('入库物品数量不足')
  stockedIn(world, order, account.name, { memo: body.memo, fileList: body.fileList, lines: counted })
})
