/*
 * Takes removal orders through the app's pages in a browser and checks what the screen shows as
 * well as what the servers hold afterwards. The page tests open the app as a role, find things by
 * their visible text and read orders back through atServers. The others hand small literals to
 * withEach, removed and stepOf and look at the result, with no page open. In the long first test
 * each role picks up the state that the one before it left, so its steps cannot be reordered.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack } from '@/framework/pages'
import type { ExtraGood } from '@/pages/common/workOrder/goods/extras'
import type { GoodsGroup } from '@/pages/common/workOrder/goods/goods'
import { stepOf } from '@/pages/common/workOrder/removeWorkOrder/processLog'
import { removed, withEach } from '@/pages/common/workOrder/removeWorkOrder/removedGoods'
import type { ProcessEntry } from '@/pages/common/workOrder/removeWorkOrder/removeRecord'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  said,
  sentTo,
  trouble,
  type people,
} from '../support/app'

/**
 * The count is a number when it comes from the site's own total, such as 10, and a string when
 * someone typed it, such as '999'.
 */
interface Order {
  id: number
  withdrawOrderNo: string
  districtId: number
  orderState: number
  type: number
  withdrawGoodsCount: number | string
  customerContact: string | null
  processOut: { operationTheme: number }[]
}
afterEach(() => void vi.restoreAllMocks())

const list = '/pages/common/workOrder/removeWorkOrder'
/**
 * State 0, a new or resubmitted application, has no name here and is written out where it is
 * expected.
 */
const [rejected, working, toFetch, finished] = [1, 3, 4, 5]

/**
 * The match is exact because labels contain one another: 撤机日期 is also part of 期望撤机日期. page.top()
 * is called anew each time, so the locator belongs to the page on top at that moment.
 */
const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
/**
 * Not exact, unlike button, because the accessible name of a row can hold its current value after
 * the title.
 */
const row = (title: string) => page.top().getByRole('button', { name: title })
/**
 * Climbs from the label to its cell and takes the first field inside. The label is resolved at the
 * moment of the call, so it must already be on the page.
 */
const input = (label: string) =>
  page.elementLocator(text(label).element().closest('.van-cell')!.querySelector('input, textarea')!)
/**
 * Searches the whole page rather than the top one, and so also finds the question in a dialog that
 * confirm then answers.
 */
const toast = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible()
const confirm = () => page.getByRole('alertdialog').getByText('确定', { exact: true }).click()
const orders = () => atServers(world => world.of<Order[]>('removeOrders'))
/**
 * Expects the servers to start with at least one order in that state; without one the result is
 * undefined despite the assertion.
 */
const firstIn = async (state: number) => (await orders()).find(order => order.orderState === state)!

/**
 * Only the order number is read from the order, so a copy fetched before later steps changed its
 * state still finds the right card.
 */
async function act(as: keyof typeof people, order: Order, action: string) {
  await openApp(list, as)
  const card = page.top().getByRole('article').filter({ hasText: order.withdrawOrderNo })
  await card.getByRole('button', { name: action, exact: true }).click()
}
/** What a removal has just made is the newest. */
async function actOnPickUp(as: keyof typeof people, action: string) {
  await openApp('/pages/common/workOrder/pickUpWorkOrder', as)
  await page.top().getByRole('article').first().getByRole('button', { name: action, exact: true }).click()
}
/**
 * Waits until a single page is left on the stack, so the next step does not start while the form
 * is still open.
 */
async function submit() {
  await button('提交').click()
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
}
async function pickSite(name: string) {
  await text('项目名称').click()
  await text(name).click()
  await expect.element(row('项目名称')).toHaveTextContent(name)
}
/**
 * Does not wait for the count that the choice may request, which lets a test change the type again
 * while that answer is held back.
 */
async function pickType(name: string) {
  await row('撤机类型').click()
  await page.top().getByRole('group').getByRole('button', { name, exact: true }).click()
}

test('all devices of a site are applied for, taken down, fetched and taken in', async () => {
  await openApp(list, 'agent')
  await button('+撤机工单').click()
  await pickSite('奥体中心')
  await pickType('全部撤机')
  await expect.element(row('撤机数量')).toHaveTextContent('10')
  // The same site again changes nothing.
  await pickSite('奥体中心')
  await button('提交').click()
  await toast('请输入撤机原因')
  await page.top().getByPlaceholder('请输入撤机原因（必填）').fill('场馆停业')
  await text('期望撤机日期').click()
  await text('确认').click()
  await input('客户联系人').fill('何经理')
  await input('联系人电话').fill('057188880000')
  await input('项目地址').fill('博奥路 1 号')
  await submit()
  const [order] = await orders()
  expect(order).toMatchObject({ districtId: 113, type: 1, withdrawGoodsCount: 10, orderState: 0 })

  await act('auditor', order, '审核')
  await text('审核通过').click()
  await submit()
  // The id goes out as a string although the order holds a number, and an untouched memo is sent
  // as an empty string.
  expect((await sentTo('/withdrawOrder/audit'))[0].body).toEqual({
    id: String(order.id),
    orderNo: order.withdrawOrderNo,
    auditState: '1',
    memo: '',
  })
  await act('dispatcher', order, '调度')
  await text('去调度').click()
  await text('撤机日期').click()
  await text('确认').click()
  await text('运维人员').click()
  await text('吴安装').click()
  // This press closes the choice of staff and asks nothing; the one inside submit sends the form
  // and has to be confirmed.
  await button('提交').click()
  await submit()

  await openApp('/pages/common/workOrder/index', 'installer')
  await expect.element(button('3 撤机工单')).toBeVisible()
  await act('installer', order, '结单')
  const all = page.top().getByRole('checkbox', { name: '全选智慧分纸机器人' })
  await all.click()
  await expect.element(all).toBeChecked()
  // One device stays, found by its number.
  await text('搜索设备SN号').click()
  await page.top().getByRole('searchbox').fill('X12401113004')
  await userEvent.keyboard('{Enter}')
  // The search has left a single checkbox, so no name is needed. Everything was ticked before, so
  // this click unticks the device.
  await page.top().getByRole('checkbox').click()
  await button('确定').click()
  await expect.element(all).toHaveAttribute('aria-checked', 'mixed')
  // A battery and screws are not in the site's list.
  await text('未关联到取回物品？点击此处手动添加~').click()
  await expect.element(text('暂无数据')).toBeVisible()
  await button('选择').click()
  // A new search does not drop what was ticked under the previous one: both goods are counted
  // further down.
  for (const name of ['铅酸电池', '膨胀螺丝']) {
    await page.top().getByRole('searchbox').fill(name)
    await userEvent.keyboard('{Enter}')
    await page.top().getByRole('checkbox', { name }).click()
  }
  // The first press returns from the search to the list of added goods, the second from that list
  // to the form.
  await button('提交').click()
  await expect.element(button('移除膨胀螺丝')).toBeVisible()
  await button('提交').click()
  await expect.element(text('添加撤机物品(2)')).toBeVisible()
  await button('提交').click()
  // Of the 10 devices 9 are still ticked; with one battery and one lot of screws that makes 11.
  await toast('所选撤回物品共计【11】件，您确定要进行提交吗？')
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('待取回')

  await openApp('/pages/common/workOrder/index', 'installer')
  await expect.element(button('5 取货工单')).toBeVisible()
  await actOnPickUp('installer', '取货')
  await expect.element(text('取货物品详情(11)')).toBeVisible()
  await submit()

  await actOnPickUp('keeper', '入库')
  await page.top().getByPlaceholder('请手动输入或扫码录入SN号').fill('QS2024001')
  await button('提交').click()
  // Screws have no number to scan, so the form stops at a reminder until they are added by hand.
  await toast('请检查是否有需要手动添加的物品')
  await text('无需扫码的物品，点击此处手动添加~').click()
  await page.top().getByRole('checkbox').click()
  await button('提交').click()
  await expect.element(button('移除膨胀螺丝')).toBeVisible()
  await button('提交').click()
  await toast('入库仓库为必填项，请检查')
  for (const name of ['X12401113000', 'QS2024001', '膨胀螺丝']) {
    await page.top().getByRole('group', { name }).getByText('请选择入库仓库').click()
    await page.getByRole('group', { name: '入库仓库' }).getByText('杭州总仓').click()
  }
  // Only one of the nine devices was given a warehouse above; this copies it to the others,
  // without which the form would not be complete.
  await button('X12401113000的仓库用于同类物品').click()
  await confirm()
  await submit()

  const [done] = await orders()
  expect(done.orderState).toBe(finished)
  // The numbers name kinds of steps, not their rank: 8, the end of the work on site, comes before
  // 6, the fetching, and 7, the taking in.
  expect(done.processOut.map(({ operationTheme }) => operationTheme)).toEqual([0, 1, 2, 8, 6, 7])
  // Only the device that stayed is still in service.
  const left = await atServers(
    world =>
      world
        .of<{ districtId: number; online: number }[]>('devices')
        .filter(device => device.districtId === 113 && device.online).length,
  )
  expect(left).toBe(1)
})

test('another type or site asks for another number, whatever is still on its way', async () => {
  await openApp(`${list}/addRemoveOrder`, 'agent')
  await pickSite('奥体中心')
  // Has to be set up before the type is chosen, since that choice sends the request.
  const arrive = holdAnswer('get', '/withdrawOrder/queryCustomerListCount')
  await pickType('全部撤机')
  await pickType('部分撤机')
  // The count for the whole site arrives when the type is already a part, and must not land in the
  // field that the applicant fills.
  await arrive()
  await expect.element(input('撤机数量')).toHaveValue('')
  await button('提交').click()
  await toast('请输入撤机数量')
  // A refused count is asked for again.
  await trouble('/withdrawOrder/queryCustomerListCount', { body: { code: 1, err: '统计中' } })
  await pickType('全部撤机')
  await said('统计中')
  // Of a part the applicant knows the number.
  await pickType('部分撤机')
  // query() looks once and does not retry, so the answers have to be in before the message can be
  // said to be absent.
  await answered()
  expect(page.getByText('统计中').query()).toBeNull()
  // Without a second argument this lifts the trouble set above, and the count of 10 comes through.
  await trouble('/withdrawOrder/queryCustomerListCount')
  await pickType('全部撤机')
  await expect.element(row('撤机数量')).toHaveTextContent('10')
  // A different site clears both the type and the count, whereas picking the same one again keeps
  // them.
  await pickSite('城站火车站')
  await expect.element(text('撤机数量')).not.toBeInTheDocument()
  await expect.element(row('撤机类型')).toHaveTextContent('请选择')
})

test('a rejected application is mended without asking for what it never had', async () => {
  const { id } = await firstIn(rejected)
  // Changes the servers' own record, so the form loads an order without a contact, for a part of
  // the site, with 7 devices.
  const order = await atServers(
    (world, id) =>
      Object.assign(
        world.of<Order[]>('removeOrders').find(order => order.id === id)!,
        { customerContact: null, type: 0, withdrawGoodsCount: 7 },
      ),
    id,
  )
  const arrive = holdAnswer('get', '/withdrawOrder/queryCustomerListCount')
  await act('agent', order, '修改再提交')
  await expect.element(text('审核驳回')).toBeVisible()
  await expect.element(input('撤机数量')).toHaveValue('7')
  // There may be more than the servers have counted, once they have.
  await input('撤机数量').fill('999')
  // Pressed while the count is still held back: the comparison with 999 can only be made once it
  // arrives, so the question appears after arrive().
  await button('修改并提交').click()
  await arrive()
  await expect.element(page.getByText(/^该站点现有\d+件，您填写的撤机数量为999，/)).toBeVisible()
  await page.getByRole('alertdialog').getByText('取消').click()
  await input('撤机数量').fill('0')
  await button('修改并提交').click()
  await toast('撤机数量应为不小于1的整数')
  await input('撤机数量').fill('999')
  await button('修改并提交').click()
  await confirm()
  // Confirming lets a number above the site's count through, and it is stored as the text that was
  // typed.
  await eventually(async () =>
    expect((await orders()).find(order => order.id === id)).toMatchObject({ orderState: 0, withdrawGoodsCount: '999' }),
  )
})

test('a whole site is not applied for without its number unless the applicant says so', async () => {
  const { id } = await firstIn(rejected)
  const order = await atServers(
    (world, id) =>
      Object.assign(
        world.of<Order[]>('removeOrders').find(order => order.id === id)!,
        { type: 1, withdrawGoodsCount: null },
      ),
    id,
  )
  await act('agent', order, '修改再提交')
  await button('修改并提交').click()
  // For a whole site a missing number is only asked about, while for a part an empty field is
  // refused.
  await toast('撤机数量未获取，确定要进行提交吗？')
  await confirm()
  await eventually(async () => expect((await orders()).find(order => order.id === id)!.orderState).toBe(0))
})

test('without the list of what a site holds, a removal cannot be ended', async () => {
  const order = await firstIn(working)
  await trouble('/customerProduct/getBackDetailsByNo', { status: 500 })
  await act('installer', order, '结单')
  await expect.element(text('重新加载')).toBeVisible()
  await expect.element(button('提交')).not.toBeInTheDocument()
  // A successful answer with null data counts as a site that holds nothing, so the order can be
  // ended with 0 goods. Only a failed request takes the submit button away.
  await trouble('/customerProduct/getBackDetailsByNo', { body: { code: 0, data: null } })
  await text('重新加载').click()
  await button('提交').click()
  await toast('所选撤回物品共计【0】件，您确定要进行提交吗？')
})

test('each sort of goods has its own way back', () => {
  const group = (productSort: string, ...details: GoodsGroup['details']) => withEach({ productSort, details })
  // Devices and batteries go by their tick, and 其他 by a count above zero. The adapter is kept even
  // with a count of 0, and 新品 is left out even with 2.
  const groups = [
    group('智慧分纸机器人', { snCode: 'A', isCheck: 1 }, { snCode: 'B' }),
    group('电池', { materielFullName: '电池', outCount: 2 }, { materielFullName: '铅酸电池', outCount: 3 }),
    group('电源适配器', { materielFullName: '适配器', returnCount: 0 }),
    group('其他', { materielFullName: '支架', returnCount: 2 }, { materielFullName: '螺丝', returnCount: 0 }),
    group('新品', { materielFullName: '新品', returnCount: 2 }),
  ]
  // Each battery is ticked by itself.
  expect(groups[1].details.length).toBe(5)
  expect(group('充电箱', { snCode: 'CD1', outCount: 3 }).details.length).toBe(3)
  // The 2 + 3 batteries are spread in order, so indexes 0 and 1 are 电池 and 2 to 4 are 铅酸电池; this
  // ticks one of the latter.
  groups[1].details[4].isCheck = 1
  const extra = { key: 9, value: '线', materielFullName: '线', returnCount: 4, more: 1 } as ExtraGood
  // An extra that still carried its key would turn into 'whole' and fail the match: its key 9 must
  // become materielDefinitionId. The array's length is compared too, so B, the unticked batteries
  // and 螺丝 must be absent.
  expect(removed(groups, [extra]).map(line => ('key' in line ? 'whole' : line))).toMatchObject([
    { snCode: 'A' },
    { materielFullName: '铅酸电池' },
    { materielFullName: '适配器' },
    { materielFullName: '支架' },
    { materielFullName: '线', returnCount: 4, materielDefinitionId: 9 },
  ])
})

/**
 * Each case holds the end of the test's title, the log entry and the exact lines expected. A name
 * or way back that is not known shows as a dash, while an absent memo, courier or pick-up number
 * gives no line.
 */
const cases: [string, Partial<ProcessEntry>, string[]][] = [
  ['an application has no memo', { operationTheme: 0, memo: 'x' }, ['操作人员 钱']],
  ['who fetches is no operator', { operationTheme: 6, memo: 'x' }, ['取货人员 钱', '备注 x']],
  ['a rejection without a reason', { operationTheme: 10, memo: null }, ['操作人员 钱']],
  [
    'staff that nobody named',
    { operationTheme: 3, maintenanceUserName: '吴' },
    ['操作人员 钱', '运维人员 吴', '协同人员 -'],
  ],
  [
    'goods that a courier brings back',
    {
      operationTheme: 8,
      orderToExpressOutput: { sendMode: 0, logisticsName: '顺丰', logisticsOrderNo: 'SF1' },
      pickupOrderNo: 'QH1',
    },
    ['操作人员 钱', '取回方式 第三方取回', '快递公司 顺丰', '快递单号 SF1', '取货工单 QH1'],
  ],
  [
    'an end that says nothing of them',
    { operationTheme: 8, orderToExpressOutput: null },
    ['操作人员 钱', '取回方式 -'],
  ],
]
test.for(cases)('the log of a removal order tells of %s', ([, entry, lines]) => {
  const { rows } = stepOf({ userName: '钱', ...entry } as ProcessEntry)
  expect(rows.map(([label, value]) => `${label} ${value}`)).toEqual(lines)
})

test('a pick-up order is looked at from the removal that made it', async () => {
  const { withdrawOrderNo } = await firstIn(toFetch)
  await openApp(`${list}/workOrderDetail?withdrawOrderNo=${withdrawOrderNo}`, 'installer')
  await text('查看').click()
  await eventually(() => expect(pageStack.at(-1)!.path).toMatch(/pickUpOrderDetail$/))
  expect(pageStack.at(-1)!.query).toMatchObject({ type: '2' })
})

test('the pick-up order that a removal has made may be known to the order alone', () => {
  // The entry itself has no pick-up number here, so stepOf takes it from the order given as second
  // argument.
  const { rows } = stepOf({ operationTheme: 8, userName: '钱' }, { pickupOrderNo: 'QH1' })
  expect(rows.map(([label, value]) => `${label} ${value}`)).toContain('取货工单 QH1')
})
