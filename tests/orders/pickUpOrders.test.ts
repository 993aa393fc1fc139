/*
 * Leads pick-up orders through their life in a browser: asked for, audited, fetched, put into a
 * warehouse, refused or given up. act opens the list as one of the people and presses a button on
 * the card of one order, stockIn prepares an order that waits for the warehouse, and submit
 * confirms and waits. The orders live at the servers, so each person finds what the one before has
 * done, and the tests read it back with orders or firstIn. Faults and held answers have to be set
 * before the page asks. The last tests call the rules for cards, log entries and goods directly.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack } from '@/framework/pages'
import { chosen, withStored } from '@/pages/common/workOrder/pickUpWorkOrder/fetchedGoods'
import type { FetchedGood } from '@/pages/common/workOrder/pickUpWorkOrder/pickUpRecord'
import { pickUpOrder } from '@/pages/common/workOrder/pickUpWorkOrder/pickUpOrder'
import { stepOf } from '@/pages/common/workOrder/pickUpWorkOrder/processLog'
import { free, isFree, returnedOf } from '@/pages/common/workOrder/pickUpWorkOrder/stock/stockIn'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  sentTo,
  trouble,
  type people,
} from '../support/app'

afterEach(() => vi.restoreAllMocks())

/**
 * In the goods used here type 0 is a device and type 2 a material added by hand. isSn is 1 where
 * each piece must be entered by its own number.
 */
interface Line {
  type: number
  snCode: string
  materielFullName: string
  inCount: number
  isSn?: number
}
interface Order {
  id: number
  pickupOrderNo: string
  type: number
  orderState: number
  applyTime: number
  pickupGoodsList: Line[]
}
const list = '/pages/common/workOrder/pickUpWorkOrder'
const [rejected, toAudit, toFetch, toStore, finished] = [-2, -1, 0, 1, 2]

const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
/**
 * A pattern helps where the name of a box also holds the size of the material.
 */
const box = (name: string | RegExp) => page.top().getByRole('checkbox', { name })
const row = (name: string) => page.top().getByRole('group', { name, exact: true })
const toast = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible()
const answer = (words = '确定') => page.getByRole('alertdialog').getByText(words, { exact: true }).click()
/**
 * Sorted with the latest application first, so an order that was just sent is the first one.
 */
const orders = () =>
  atServers(world =>
    world.of<Order[]>('pickupOrders').sort((one, other) => other.applyTime - one.applyTime),
  ) as Promise<Order[]>
/**
 * Type 0, which comes from an installation, is left out: it follows other rules and has a test of
 * its own below.
 */
const firstIn = async (state: number) => (await orders()).find(order => order.orderState === state && order.type === 1)!

async function act(as: keyof typeof people, order: Order, action: string) {
  await openApp(list, as)
  const card = page.top().getByRole('article').filter({ hasText: order.pickupOrderNo })
  await card.getByRole('button', { name: action, exact: true }).click()
}
async function submit(label = '提交') {
  await button(label).click()
  await answer()
  await eventually(() => expect(pageStack.length).toBe(1))
  // The form itself may be the only page.
  await answered()
}

test('goods are asked for by hand, refused, asked for again and refused at the site', async () => {
  await openApp(list, 'agent')
  await button('+取货工单').click()
  // The goods depend on the site, so adding by hand is refused until one has been picked.
  await text('未关联到取回物品？点击此处手动添加~').click()
  await toast('请选择项目名称')
  await text('项目名称').click()
  await text('奥体中心').click()
  await box('X12401113001').click()
  await text('其他(0)').click()
  await page.top().getByRole('spinbutton').last().fill('3')
  await expect.element(text('其他(3)')).toBeVisible()
  // The same site again changes nothing.
  await text('项目名称').click()
  await text('奥体中心').click()
  await button('提交').click()
  await toast('请选择取货日期')
  await text('取货日期').click()
  await text('确认').click()
  // Third-party pick-up demands the courier's details; going back to 自行取回 drops that demand, and
  // the form can be sent without them.
  await text('第三方取回').click()
  await button('提交').click()
  await toast('请录入快递信息')
  await text('自行取回').click()
  // Devices are easily forgotten: the first question is about them.
  await button('提交').click()
  await answer('无取回')
  // A device is ticked, so 无取回 sends nothing. Only 有取回 and then 确定 let the order go out.
  expect(await sentTo('/pickup/pickUpSubmit')).toEqual([])
  await button('提交').click()
  await answer('有取回')
  await answer()
  await eventually(() => expect(pageStack.length).toBe(1))
  const [{ pickupOrderNo }] = await orders()
  const now = async () => (await orders()).find(order => order.pickupOrderNo === pickupOrderNo)!
  // Devices are told by their number and materials, which have none, by their name; the count
  // follows.
  const goods = async () =>
    (await now()).pickupGoodsList.map(line => `${line.snCode || line.materielFullName} ${line.inCount}`)
  expect(await goods()).toEqual(['X12401113001 1', '安装支架 3'])

  await act('auditor', await now(), '审核')
  await text('审核驳回').click()
  await page.top().getByPlaceholder('请输入驳回原因（必填）').fill('设备仍在使用')
  await submit()
  // The id and the audit state are both sent as strings, '0' for a rejection.
  expect((await sentTo('/pickup/auditPickup'))[0].body).toEqual({
    id: String((await now()).id),
    auditState: '0',
    memo: '设备仍在使用',
  })

  // What was asked for is ticked and counted; what the applicant takes away now is no longer sent.
  await act('agent', await now(), '修改再提交')
  await expect.element(text('设备仍在使用')).toBeVisible()
  await expect.element(box('X12401113001')).toBeChecked()
  await box('X12401113001').click()
  await box('X12401113002').click()
  await text('其他(3)').click()
  // An emptied count takes the material off the order: below, the second device is the single line
  // left.
  await page.top().getByRole('spinbutton').last().fill('')
  await button('修改并提交').click()
  await answer('有取回')
  await answer()
  await eventually(async () => expect(await goods()).toEqual(['X12401113002 1']))

  await act('auditor', await now(), '审核')
  await text('审核通过').click()
  await submit()
  // Whoever fetches the goods can refuse as well, and this needs a reason too. The order then
  // returns to the same state as after a rejected audit.
  await act('agent', await now(), '取货')
  await text('驳回').click()
  await button('提交').click()
  await toast('请输入驳回原因')
  await page.top().getByPlaceholder('请输入驳回原因（必填）').fill('现场无人')
  await submit()
  expect((await now()).orderState).toBe(rejected)
})

test('an order is given up with a reason', async () => {
  const order = await firstIn(toAudit)
  await act('agent', order, '取消')
  await text('其他原因').click()
  // 其他原因 needs words of its own, while a listed reason is enough and is sent as the memo.
  await expect.element(button('提交')).toBeDisabled()
  await text('物品继续使用').click()
  await submit()
  expect((await sentTo('/pickup/cancelPickupOrder'))[0].body).toEqual({ id: String(order.id), memo: '物品继续使用' })
  await expect
    .element(page.top().getByRole('article').filter({ hasText: order.pickupOrderNo }))
    .toHaveTextContent('已取消')
})

/**
 * The warehouse, where given, is the one the order already knows for the goods. An isSn of 1 makes
 * each piece wait for its number; without it the pieces are counted.
 */
type Returned = [materielDefinitionId: number, name: string, inCount: number, isSn?: number, warehouse?: string]
/** An order whose goods wait for the warehouse: a device, and by default two batteries and three screws. */
async function stockIn(
  returned: Returned[] = [
    [5, '锂电池', 2, 1],
    [10, '膨胀螺丝', 3],
  ],
) {
  const { id } = await firstIn(toStore)
  // The id and the goods are handed over as the second argument, and the changed order comes back
  // from the servers.
  const order = await atServers(
    (world, { id, returned }) => {
      const order = world.of<Order[]>('pickupOrders').find(order => order.id === id)!
      // Serial numbers start out empty, as they are to be entered; the device below gets its X1
      // afterwards. Without a name the last spread adds nothing, and the line then has no
      // warehouse at all.
      const line = (type: number, [materielDefinitionId, materielFullName, inCount, isSn = 0, name]: Returned) => ({
        ...{ type, materielDefinitionId, materielFullName, inCount, isSn, snCode: '' },
        ...(name && { inWarehouseId: 99, inWarehouseName: name }),
      })
      const device = { ...line(0, [1, '分纸机器人主机', 1, 1]), snCode: 'X1', productSort: '智慧分纸机器人' }
      order.pickupGoodsList = [device, ...returned.map(one => line(2, one))] as Line[]
      return order
    },
    { id, returned },
  )
  await act('keeper', order, '入库')
  // The goods are loaded after the page has opened, and the row of X1 shows that they are there.
  await expect.element(row('X1')).toBeVisible()
  return order
}
async function into(name: string, warehouse: string) {
  // The field in the row opens a group of the same name. That group is looked for on the whole
  // page, and the row by its exact name.
  await row(name).getByText('入库仓库', { exact: true }).click()
  await page.getByRole('group', { name: '入库仓库' }).getByText(warehouse).click()
}
async function enter(snCode: string) {
  await page.top().getByPlaceholder('请手动输入或扫码录入SN号').fill(snCode)
  await userEvent.keyboard('{Enter}')
}

test('each battery takes a place of its own, whatever order the answers have', async () => {
  await stockIn()
  // Three ways to be refused: XX is unknown, X1 is on the list already, and CD1 exists but this
  // order holds nothing of its kind.
  await enter('XX')
  await toast('未查询到该SN号对应的物品')
  await enter('X1')
  await toast('该物品已在入库清单中')
  await enter('CD1')
  await toast('该物品不属于此工单')
  // An answer is held back while DC1 is given twice and DC2 once. Places may not be handed out
  // twice in the meantime: afterwards each number has one row, and the repeated one is reported.
  const arrive = holdAnswer('get', '/pickup/getMaterielBySnCode')
  await enter('DC1')
  await enter('DC1')
  await enter('DC2')
  await arrive()
  await toast('已录入该物品')
  await expect.element(row('DC1')).toBeVisible()
  await expect.element(row('DC2')).toBeVisible()
  // The order holds two batteries, so a third finds no place. Taking DC1 out makes room for it
  // again.
  await enter('DC3')
  await toast('该类目可返回物品已满额')
  await button('移除DC1').click()
  await enter('DC1')
  await expect.element(row('DC1')).toBeVisible()

  // The number of a material that the order does not hold changes nothing.
  const stranger = { snCode: 'DC9', materielFullName: '铅酸电池' }
  // Both battery places are taken at this point, yet the message is about the material, which does
  // not match, and not about full places.
  await trouble('/pickup/getMaterielBySnCode', { body: { code: 0, data: stranger } })
  await enter('DC9')
  await toast('该物品不属于此工单')
})

test('what has no number is chosen by hand, and everything goes into its warehouse', async () => {
  const order = await stockIn()
  // All but the last word are sorts to be opened in turn; the last is the material to tick. The
  // search opens filled with the material that the order expects, and has to be cleared before the
  // sorts can be used.
  const choose = async (...way: string[]) => {
    await text('无需扫码的物品，点击此处手动添加~').click()
    await expect.element(page.top().getByRole('searchbox')).toHaveValue('膨胀螺丝')
    await button('清空').click()
    for (const sort of way.slice(0, -1)) await button(sort).click()
    await box(way.at(-1)!).click()
    await button('提交').click()
  }
  await choose('电源适配器', '24V 5A [WL1008]')
  await expect.element(row('电源适配器')).toBeVisible()
  // A material has one row; more of it is told by the count, not by choosing it again.
  await choose('电源适配器', '24V 5A [WL1008]')
  await toast('已选择该物料，无需再次添加')
  // Batteries carry numbers, so they cannot come in by hand, where no number would be recorded.
  await choose('供电设备', '电池', '12V 5Ah [WL1005]')
  await toast('该物料需在录入输入框中录入')
  await button('提交').click()
  await toast('请检查需要录入的物品sncode是否完整')
  await enter('DC1')
  await expect.element(row('DC1')).toBeVisible()
  await enter('DC2')
  await expect.element(row('DC2')).toBeVisible()
  // Batteries are complete now, but three screws are expected and one piece stands in for them.
  await button('提交').click()
  await toast('请检查是否有需要手动添加的物品')
  const count = page.top().getByRole('spinbutton')
  await count.fill('2')
  // Taken out and chosen again, the material starts at 1 and does not remember the 2.
  await button('移除电源适配器').click()
  await choose('电源适配器', '24V 5A [WL1008]')
  await expect.element(count).toHaveValue('1')
  // The limit is the total of the order: 4 is more than the three screws, 3 fits exactly. An
  // adapter may stand in for a screw, so the number counts here and not the name.
  await count.fill('4')
  await button('提交').click()
  await toast('入库数量不能大于取货数量')
  await count.fill('3')
  await button('提交').click()
  await toast('入库仓库为必填项，请检查')

  await into('X1', '返修仓')
  await into('电源适配器', '杭州总仓')
  await into('DC1', '杭州总仓')
  // Copying reaches the other battery but not the device, which keeps the warehouse chosen for it.
  await button('DC1的仓库用于同类物品').click()
  await answer()
  await expect.element(row('DC2')).toHaveTextContent('杭州总仓')
  await expect.element(row('X1')).toHaveTextContent('返修仓')
  await submit()
  const done = (await orders()).find(({ id }) => id === order.id)!
  expect(done.orderState).toBe(finished)

  await openApp(`${list}/pickUpOrderDetail?pickupOrderNo=${order.pickupOrderNo}&type=1`, 'agent')
  // A document for each warehouse.
  await expect.poll(() => text('入库单号').elements().length).toBe(2)
})

test('a copied warehouse also reaches goods whose choices are still on their way', async () => {
  const goods = ['X1', 'X2'].map(snCode => ({
    type: 0,
    snCode,
    materielFullName: '主机',
    productSort: '主机',
    inCount: 1,
  }))
  await trouble('/pickup/pickupInWarehouse', { body: { code: 0, data: { pickupGoodsList: goods } } })
  // Held before the page opens, so that one of the two devices still waits for its choices when
  // the warehouse is copied. X2 can be set meanwhile, and X1 has to show the copied one in the
  // end.
  const arrive = holdAnswer('post', '/dropDown/getInWarehouseDropDown')
  await stockIn()
  await into('X2', '返修仓')
  await button('X2的仓库用于同类物品').click()
  await answer()
  await arrive()
  await expect.element(row('X1')).toHaveTextContent('返修仓')
})

test('of goods of one name some have numbers; what takes the place of a piece goes where it may itself', async () => {
  // Two batteries are only counted and one needs its number, though all three share a name and an
  // id.
  const order = await stockIn([
    [5, '锂电池', 2, 0, '总部仓'],
    [5, '锂电池', 1, 1],
  ])
  await text('无需扫码的物品，点击此处手动添加~').click()
  await button('清空').click()
  await button('电源适配器').click()
  await box('24V 5A [WL1008]').click()
  await button('提交').click()
  const count = page.top().getByRole('spinbutton')
  // Three would match the total of batteries, but one of them has to be entered by its number, so
  // what comes in by hand can cover two.
  await count.fill('3')
  await button('提交').click()
  await toast('请检查需要录入的物品sncode是否完整')
  await count.fill('2')
  await enter('DC1')
  // The order knows where it goes, whatever can be chosen.
  await expect.element(row('DC1')).toHaveTextContent('总部仓')
  await into('DC1', '杭州总仓')
  await into('电源适配器', '返修仓')
  await into('X1', '返修仓')
  // The entered battery is a single piece and has no count; the one field belongs to the adapters.
  expect(count.elements()).toHaveLength(1)

  await button('移除DC1').click()
  const data = [{ key: 2, value: '宁波分仓' }]
  // The choices are changed before DC2 is entered. It takes over neither what was set for DC1 nor
  // a warehouse that is not offered, and starts without one.
  await trouble('/dropDown/getInWarehouseDropDown', { body: { code: 0, data } })
  await enter('DC2')
  await expect.element(row('DC2')).toHaveTextContent('请选择入库仓库')
  await into('DC2', '宁波分仓')
  await submit()
  expect((await orders()).find(({ id }) => id === order.id)!.orderState).toBe(finished)
})

test('what an installation has left over goes where it came from, and ends the install order', async () => {
  const { pickupOrderNo, installOrderNo } = await atServers(world => {
    world.of('installOrders')
    return world
      .of<(Order & { installOrderNo: string })[]>('pickupOrders')
      .find(order => order.type === 0 && order.orderState === 0)!
  })
  const about = `pickupOrderNo=${pickupOrderNo}&type=0`
  await openApp(`${list}/orderPickup?${about}`, 'installer')
  await expect.element(text('取货物品详情(3)')).toBeVisible()
  // Goods left over from an installation cannot be refused when they are fetched.
  await expect.element(text('驳回')).not.toBeInTheDocument()
  await submit()
  await openApp(`${list}/orderStore?${about}`, 'keeper')
  // Each line names its warehouse already, so there is nothing to choose and the keeper just
  // confirms.
  await expect.element(text('杭州总仓').first()).toBeVisible()
  await expect.element(text('入库仓库')).not.toBeInTheDocument()
  await submit()
  const install = await atServers(
    (world, no) =>
      world
        .of<
          { installOrderNo: string; orderState: number; processOut: { operationTheme: number; userName: string }[] }[]
        >('installOrders')
        .find(order => order.installOrderNo === no)!,
    installOrderNo,
  )
  // Storing the goods also closes the install order they came from. Its log gains the fetching by
  // the installer and the storing by the keeper.
  expect(install.orderState).toBe(7)
  expect(install.processOut.slice(-2).map(step => [step.operationTheme, step.userName])).toEqual([
    [6, '吴安装'],
    [7, '钱仓管'],
  ])
})

test('goods that were added once are ticked, and leave only by their own button', async () => {
  await openApp(`${list}/pickUpOrderEdit?pickupOrderNo=${(await firstIn(rejected)).pickupOrderNo}`, 'agent')
  await text('未关联到取回物品？点击此处手动添加~').click()
  await button('选择').click()
  await expect.element(box('充电器')).toBeChecked()
  await box('充电器').click()
  // With nothing new ticked there is nothing to submit.
  await expect.element(button('提交')).toBeDisabled()
  await box('充电器').click()
  await button('安装配件').click()
  await box('纸仓钥匙').click()
  // A search hides both; only what is new can be let go here.
  await page.top().getByRole('searchbox').fill('膨胀螺丝')
  await userEvent.keyboard('{Enter}')
  // New choices have a button to let them go here; what the order held before gets one on the page
  // behind.
  await expect.element(button('移除纸仓钥匙')).toBeVisible()
  await expect.element(button('移除充电器')).not.toBeInTheDocument()
  // The first 提交 leaves the chooser, the second takes the whole list back to the form.
  await button('提交').click()
  await expect.element(button('移除纸仓钥匙')).toBeVisible()
  await expect.element(button('移除充电器')).toBeVisible()
  await button('提交').click()
  // What the order holds already it keeps, with its count.
  await expect.element(text('添加取回物品 (3)')).toBeVisible()
  await text('未关联到取回物品？点击此处手动添加~').click()
  await button('移除充电器').click()
  await button('提交').click()
  await expect.element(text('添加取回物品 (1)')).toBeVisible()
})

test('a returned order that moves to another site leaves the goods of the former one there', async () => {
  const order = await firstIn(rejected)
  await openApp(`${list}/pickUpOrderEdit?pickupOrderNo=${order.pickupOrderNo}`, 'agent')
  await text('未关联到取回物品？点击此处手动添加~').click()
  await button('选择').click()
  await button('安装配件').click()
  await box('纸仓钥匙').click()
  await button('提交').click()
  await button('提交').click()
  await text('项目名称').click()
  await text('奥体中心').click()
  await toast('项目已更换，请核对添加的取回物品')
  await expect.element(text('搜索设备SN号')).toBeVisible()
  await submit('修改并提交')
  await expect.poll(() => sentTo('/pickup/pickUpSubmit')).toHaveLength(1)
  const [{ body }] = await sentTo<{ pickUpDetails: { materielFullName: string }[] }>('/pickup/pickUpSubmit')
  const extras = order.pickupGoodsList.filter(({ type }) => type === 2)
  // As many lines go out as the order held of type 2 at the start, although one more material was
  // added before the site changed. The devices of the former site are not among them.
  expect(body.pickUpDetails).toHaveLength(extras.length)
})

test('a returned order that names no site finds its goods at the one that is picked', async () => {
  const { id, pickupOrderNo } = await firstIn(rejected)
  await atServers((world, id) => {
    const order = world.of<Order[]>('pickupOrders').find(order => order.id === id)!
    // The device hangs at 奥体中心, but the order no longer says so. Its goods can be matched only
    // once that site has been picked.
    const pickupGoodsList = [{ type: 0, snCode: 'X12401113001', inCount: 1 }]
    Object.assign(order, { districtId: undefined, districtName: undefined, pickupGoodsList })
  }, id)
  await openApp(`${list}/pickUpOrderEdit?pickupOrderNo=${pickupOrderNo}`, 'agent')
  await toast('缺少站点信息，检查工单详情内容是否完整')
  await text('项目名称').click()
  await text('奥体中心').click()
  await expect.element(box('X12401113001')).toBeChecked()
})

test('a number that is none is not taken over from the goods that a search has found', async () => {
  const details = ['GJ1', 'GJ2'].map(snCode => ({ snCode, materielFullName: '工具箱', isSn: 1, returnCount: 0 }))
  await trouble('/pickup/getBackDetailsByDistrictId', { body: { code: 0, data: [{ productSort: '其他', details }] } })
  await act('agent', await firstIn(rejected), '修改再提交')
  await text('搜索设备SN号').click()
  const find = async (word: string) => {
    await page.top().getByRole('searchbox').fill(word)
    await userEvent.keyboard('{Enter}')
  }
  await find('GJ1')
  const count = page.top().getByRole('spinbutton')
  await count.fill('1.5')
  await button('确定').click()
  await toast('数量应为0-99的整数')
  await find('GJ2')
  // The wrong number is still in sight after the next search instead of getting lost with the
  // result. Corrected to 2 it is taken over, and the panel counts 2.
  await expect.element(count).toHaveValue('1.5')
  await count.fill('2')
  await button('确定').click()
  await expect.element(text('其他(2)')).toBeVisible()
})

test('of a single material another size takes the place, and a second tap lets it go', async () => {
  // Both sizes share key and name, so only the size and the material number tell them apart. A
  // choice kept by the key would tick both.
  const size = (specifications: string, materialNo: string) => ({ key: 9, value: '支架', specifications, materialNo })
  const data = [{ key: 'sort', value: '安装配件', children: [size('短', 'WL1'), size('长', 'WL2')] }]
  await trouble('/dropDown/selectMaterielIndexType', { body: { code: 0, data } })
  await openApp(`${list}/chooseMaterilsMore?key=其他`, 'keeper')
  await button('安装配件').click()
  await box(/短/).click()
  await box(/长/).click()
  await expect.element(box(/短/)).not.toBeChecked()
  await expect.element(box(/长/)).toBeChecked()
  await box(/长/).click()
  await expect.element(button('提交')).toBeDisabled()
})

test('a warehouse that could not be asked for hides nothing', async () => {
  await trouble('/dropDown/getInWarehouseDropDown', { body: { code: 1, err: '仓库盘点中' } })
  await stockIn()
  await toast('仓库盘点中')
  await enter('DC1')
  // The warehouses are still refused when DC1 is entered, and no row appears for it. X1, which was
  // loaded with the order, is there all the same.
  await expect.element(row('DC1')).not.toBeInTheDocument()
  await trouble('/dropDown/getInWarehouseDropDown')
  // The sheet opens even without choices and offers to load them again. The fault was lifted just
  // before, so this time they arrive.
  await row('X1').getByText('入库仓库', { exact: true }).click()
  await text('重新加载').click()
  await page.getByRole('group', { name: '入库仓库' }).getByText('宁波分仓').click()
  await expect.element(row('X1')).toHaveTextContent('宁波分仓')
})

// Fetching and storing load their goods from different paths but keep the same rule: no 提交 before
// the goods are there.
test.for([
  ['取货', toFetch, 'agent', '/pickup/pickupDetailByNo'],
  ['入库', toStore, 'keeper', '/pickup/pickupInWarehouse'],
] as const)('%s waits for the goods', async ([action, state, as, path]) => {
  await trouble(path, { body: { code: 1, err: '系统繁忙' } })
  await act(as, await firstIn(state), action)
  await toast('系统繁忙')
  await expect.element(button('提交')).not.toBeInTheDocument()
  await trouble(path)
  await text('重新加载').click()
  await expect.element(button('提交')).toBeVisible()
})

test('a rejected order keeps its goods when the site cannot be looked at', async () => {
  await trouble('/pickup/getBackDetailsByDistrictId', { status: 500 })
  await act('agent', await firstIn(rejected), '修改再提交')
  await expect.element(text('重新加载')).toBeVisible()
  await button('修改并提交').click()
  // The list of the site failed to load, so the form cannot tell which stored goods are still
  // there. It sends nothing rather than an order without them.
  await toast('产品清单尚未加载完成')
  expect(await sentTo('/pickup/pickUpSubmit')).toEqual([])
})

test('where the servers refuse the goods of a site, an order goes out that holds none of them', async () => {
  await trouble('/pickup/getBackDetailsByDistrictId', { body: { code: 1, err: '该项目暂无产品清单' } })
  const order = await firstIn(rejected)
  await act('agent', order, '修改再提交')
  await toast('该项目暂无产品清单')
  await button('修改并提交').click()
  // The order still holds goods of the site, which cannot be matched without its list. Once only
  // materials of type 2 are left, as below, the list is not needed and the same refusal no longer
  // stops the order.
  await toast('产品清单尚未加载完成')

  await atServers((world, id) => {
    const order = world.of<Order[]>('pickupOrders').find(order => order.id === id)!
    order.pickupGoodsList = order.pickupGoodsList.filter(({ type }) => type === 2)
  }, order.id)
  await act('agent', order, '修改再提交')
  await toast('该项目暂无产品清单')
  await submit('修改并提交')
  expect(await sentTo('/pickup/pickUpSubmit')).toHaveLength(1)
})

test('all asks with null, and days only when there are some', async () => {
  await openApp(list, 'agent')
  await page.top().getByRole('button', { name: '筛选' }).click()
  await page.getByRole('radiogroup', { name: '取货日期' }).getByText('今日').click()
  await page.getByRole('radiogroup', { name: '工单分类' }).getByText('装机取回').click()
  await page.getByText('确定', { exact: true }).click()
  // One request for opening the list and one for the filter; the choices in between ask for
  // nothing.
  await expect.poll(async () => (await sentTo('/pickup/pickupListByPage')).length).toBe(2)
  const [first, second] = (await sentTo('/pickup/pickupListByPage')).map(({ body }) => body)
  expect(first).toEqual({ sendMode: null, type: null, orderState: null, page: 1, rows: 10 })
  // The 0 for goods from an installation is a real choice and must not be taken for null, which
  // means all. The dates are missing from the first request altogether.
  expect(second).toEqual({ ...first, type: 0, startPickupDate: expect.any(String), endPickupDate: expect.any(String) })
})

const stored = {
  pickupOrderNo: 'QH1',
  deliverCompany: '顺丰',
  deliverName: '吴',
  warehouseInName: '钱',
  scheduleUserName: '孙',
}
/**
 * The courier appears for a sendMode of 0 and not for 1 or for the unknown 5. Who has to act is
 * shown while the order is open, who fetched and received once it is finished. A state that nobody
 * knows gives a card without rows.
 */
const cards: [state: number, sendMode: number, labels: string][] = [
  [toAudit, 0, '取货单号 工单分类 项目名称 申请时间 取货日期 快递公司 待办人员'],
  [toStore, 1, '取货单号 工单分类 项目名称 申请时间 取货日期 待办人员'],
  [finished, 1, '取货单号 工单分类 项目名称 申请时间 取货日期 取货人员 收货人员 完成时间'],
  [3, 0, '取货单号 工单分类 项目名称 申请时间 取货日期 快递公司 收货人员'],
  [3, 5, '取货单号 工单分类 项目名称 申请时间 取货日期 收货人员'],
  [9, 1, ''],
]
test.for(cards)('the card of an order in state %i, sent by %i', ([orderState, sendMode, labels]) => {
  const rows = pickUpOrder.rows({ ...stored, orderState, sendMode } as Parameters<typeof pickUpOrder.rows>[0])
  // Empty rows are dropped and of the others just the label is kept, so this compares which rows
  // there are and in what order.
  expect(rows.flatMap(line => (line ? [line[0]] : [])).join(' ')).toBe(labels)
})

// The same memo is called a remark, a reason for giving up or a reason for refusing, depending on
// the step; the first step leaves it out. Of the documents, type 2 is named 入库单号 and type 3 调拨单号.
test.for([
  [{ operationTheme: 0, memo: 'x' }, '操作人员 装机工单号'],
  [{ operationTheme: 1, memo: 'x' }, '操作人员 备注'],
  [
    {
      operationTheme: 2,
      warehouseOrderList: [
        { warehouseOrderType: 2, warehouseOrderNo: 'RK1' },
        { warehouseOrderType: 3, warehouseOrderNo: 'DB1' },
      ],
    },
    '操作人员 入库单号 调拨单号',
  ],
  [{ operationTheme: 3, memo: 'x' }, '操作人员 取消原因'],
  [{ operationTheme: 6, memo: 'x' }, '操作人员 驳回原因'],
] as const)('what step %o says', ([entry, labels]) => {
  // The number of the install order comes from the order, not from the entry. Notes may be missing
  // and then count as none.
  const { rows, notes = [] } = stepOf(entry as never, { installOrderNo: 'ZJ1' })
  expect([...rows, ...notes].map(([label]) => label).join(' ')).toBe(labels)
})

test('a battery that was entered by mistake leaves its place, even if the servers did not say that it has a number', () => {
  const [group] = returnedOf([{ type: 2, materielFullName: '锂电池', inCount: 1, isSn: 1 }])
  const [slot] = group.details
  // Stands for an entered battery whose answer had null for isSn. The place must still know that
  // it waits for a number, or it could not be used again once it is freed.
  Object.assign(slot, { snCode: 'DC901', materialNo: 'WL4', isSn: null })
  free(slot)
  expect(isFree(group, slot)).toBe(true)
})

type Good = Partial<FetchedGood>
/**
 * The id is the same for all, so the size and the count decide what is matched. The brackets below
 * use it too.
 */
const battery = (specifications?: string, inCount?: number) => ({ materielDefinitionId: 5, specifications, inCount })
/**
 * The counts stand in the order of the site's lines, undefined where nothing is asked for. Of
 * devices, A is matched by its number first, and the two without one then take B and C. Batteries
 * spread one to a line, so two of 7Ah mark two of three such lines, but a single line takes both.
 * Brackets keep their 4 in one line: that of their size or, if no size is told, the first.
 */
const found: [what: string, sort: string, stored: Good[], site: Good[], counts: (number | undefined)[]][] = [
  [
    'a device by its number',
    '智慧分纸机器人',
    [{ snCode: 'B', materielDefinitionId: 1, inCount: 1 }],
    ['A', 'B'].map(snCode => ({ snCode, materielDefinitionId: 1 })),
    [undefined, 1],
  ],
  [
    'two devices without a number beside one that has it',
    '智慧分纸机器人',
    [
      { materielDefinitionId: '1', inCount: 2 },
      { snCode: 'A', materielDefinitionId: 1, inCount: 1 },
    ],
    ['A', 'B', 'C', 'D'].map(snCode => ({ snCode, materielDefinitionId: 1 })),
    [1, 1, 1, undefined],
  ],
  ['two batteries that are told in one line', '电池', [battery('', 2)], [battery()], [2]],
  [
    'batteries of one size',
    '电池',
    [battery('7Ah', 2)],
    ['5Ah', '7Ah', '7Ah', '7Ah'].map(size => battery(size)),
    [undefined, 1, 1, undefined],
  ],
  ['brackets of one size', '其他', [battery('L', 4)], ['S', 'L'].map(size => battery(size)), [undefined, 4]],
  [
    'brackets, even if the order does not tell their size',
    '其他',
    [battery(undefined, 4)],
    ['S', 'L'].map(size => battery(size)),
    [4, undefined],
  ],
]
test.for(found)('an order that was returned asks again for %s', ([, productSort, stored, site, counts]) => {
  const marked = withStored([{ productSort, details: site }], stored)
  // A line without a count may hold null or undefined; both mean that it is not asked for.
  expect(marked[0].details.map(({ returnCount }) => returnCount ?? undefined)).toEqual(counts)
  // Exactly the lines with a count are chosen. For the batteries of one size these are two of
  // four.
  expect(chosen(marked)).toHaveLength(counts.filter(Boolean).length)
})
