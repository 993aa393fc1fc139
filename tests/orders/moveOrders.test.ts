/*
 * Follows move orders through application, audit, dispatch and the move itself, each step done in
 * the browser by the person whose turn it is. act opens the list as that person and presses a
 * button on the card of one order; the small helpers pick a site, devices and targets; submit
 * confirms and waits for the list. The order lives at the servers, so what one person did is there
 * when the next one opens the app, and the tests read it back with orders or firstIn. Towards the
 * end the rules for shared places, cards and log entries are called directly, without a page.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack } from '@/framework/pages'
import { besides } from '@/pages/common/workOrder/moveOrder/lines/moveLines'
import { moveOrder, type MoveRow } from '@/pages/common/workOrder/moveOrder/moveOrder'
import type { ProcessEntry } from '@/pages/common/workOrder/moveOrder/moveRecord'
import { stepOf } from '@/pages/common/workOrder/moveOrder/processLog'
import { atServers, eventually, openApp, page, sentTo, trouble, type people } from '../support/app'
import { answerDoubt, lose } from '../support/lostAnswer'

/**
 * A line may lack its target: both target fields are null until a place has been picked.
 */
interface Line {
  snCode: string
  deviceType: number
  targetPositionId: number | null
  targetPosition: string | null
}
interface Order {
  id: number
  orderNo: string
  districtId: number
  orderState: number
  detailsInputs: Line[]
  processOut: { operationTheme: number }[]
}
const list = '/pages/common/workOrder/moveOrder'
const [draft, toAudit, rejected, working, finished, cancelled] = [0, 1, 2, 4, 5, 6]
/** The dispensers of 奥体中心, or of another site, in its cubicles: four for men, five for women and one. */
const device = (nth: number, site = 113) => `X12401${site}00${nth}`

const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
/**
 * The name is not matched exactly here, because a row's name also holds the value chosen in it.
 */
const row = (title: string) => page.top().getByRole('button', { name: title })
const tick = (name: string) => page.top().getByRole('checkbox', { name })
const toast = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible()
const confirm = () => page.getByRole('alertdialog').getByText('确定', { exact: true }).click()
/**
 * Paths in the page stack have no leading slash, while list has one.
 */
const opened = (name: string) => eventually(() => expect(pageStack.at(-1)!.path).toBe(`${list.slice(1)}/${name}`))
const orders = () => atServers(world => world.of<Order[]>('moveOrders'))
/**
 * The servers are asked anew at each call, so the result shows the order as it is now. The world
 * must hold an order in that state.
 */
const firstIn = async (state: number) => (await orders()).find(order => order.orderState === state)!

async function act(as: keyof typeof people, { orderNo }: Order, action: string) {
  await openApp(list, as)
  const card = page.top().getByRole('article').filter({ hasText: orderNo })
  await card.getByRole('button', { name: action, exact: true }).click()
}
/**
 * The form is closed once a single page is left. Where a test opened the form directly, it is that
 * single page and the wait ends at once; such a test has to wait for something else, as the one
 * about drafts does.
 */
async function submit(name = '提交') {
  await button(name).click()
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
}
async function pickSite(name: string) {
  await row('项目名称').click()
  await text(name).click()
  await expect.element(row('项目名称')).toHaveTextContent(name)
}
/**
 * The ticks are taken over only by the 确定 of the picker, and the lines stand in the order of
 * ticking.
 */
async function pickDevices(...numbers: string[]) {
  await button('选择移机设备').click()
  for (const number of numbers) await tick(number).click()
  await button('确定').click()
}
/** For the first line that has none. */
async function pickTarget(name: string) {
  await text('点击此处选择移机目标信息~').first().click()
  await tick(name).click()
  await button('确定').click()
}
async function search(word: string) {
  await page.top().getByRole('searchbox').fill(word)
  await userEvent.keyboard('{Enter}')
}

test('devices are applied for, approved, taken to their new places and hang there', async () => {
  await openApp(list, 'agent')
  await button('新建移机工单').click()
  // Without a site there is no list of devices yet, not even an empty one.
  await expect.element(text('移机信息(0)')).not.toBeInTheDocument()
  await pickSite('奥体中心')
  await button('提交').click()
  await toast('请输入移机原因')
  await page.top().getByPlaceholder('请输入移机原因（必填）').fill('厕位改造')
  await text('期望移机日期').click()
  await text('确认').click()
  await pickDevices(device(0), device(1))
  // Both devices are given the same place on purpose. An application with a doubled target is
  // questioned but not forbidden, unlike the end of the move further down.
  await pickTarget('女厕1号')
  await pickTarget('女厕1号')
  await button('提交').click()
  const doubled = `${device(0)}、${device(1)}的移机目标重复，您确定要进行提交吗？`
  await expect.element(page.getByText(doubled)).toBeVisible()
  await page.getByRole('alertdialog').getByText('取消').click()
  // Only the target of the second line is taken out; the device stays, so two lines are sent.
  await button('移除主楼F1女厕1号').last().click()
  await submit()
  const [order] = await orders()
  expect(order).toMatchObject({ districtId: 113, orderState: toAudit, detailsInputs: [{ snCode: device(0) }, {}] })

  await act('auditor', order, '审核')
  await text('审核通过').click()
  await submit()
  await act('dispatcher', order, '调度')
  await text('去调度').click()
  await button('提交').click()
  await toast('请选择移机日期')
  await text('移机日期').click()
  await text('确认').click()
  await button('提交').click()
  await toast('请选择移机人员')
  await text('移机人员').click()
  await text('吴安装').click()
  await button('提交').click()
  await submit()

  await act('installer', order, '结单')
  // The line of device 1 still has no target. That was good enough for the application, but not
  // for the end.
  await button('提交').click()
  await toast('移机至目标不能为空')
  // The second device stays; another one goes into its place.
  await button(`移除${device(1)}`).click()
  await pickDevices(device(9))
  await pickTarget('女厕1号')
  await button('提交').click()
  await confirm()
  // Here a doubled target is refused after the confirmation, and each line names the other device.
  await expect.element(page.getByText(/移机至目标重复：/)).toBeVisible()
  await expect.element(text(`与${device(9)}的移机目标重复`)).toBeVisible()
  await button('移除主楼F1女厕1号').last().click()
  await text('点击此处选择移机目标信息~').click()
  // The picker marks the place that device 0 has taken. Going back leaves the line without a
  // target, so that another place can be picked.
  await expect.element(text('已被选为目标')).toBeVisible()
  history.back()
  await pickTarget('男厕2号')
  await submit()
  // Devices 0 and 9 were moved, which makes two. The log holds one entry for each step taken, from
  // the application to the end.
  expect(await firstIn(finished)).toMatchObject({
    id: order.id,
    trueRelocationCount: 2,
    processOut: [0, 1, 2, 6].map(operationTheme => ({ operationTheme })),
  })
  // Who hung there takes the place that has become free.
  const places = await atServers(world =>
    world
      .of<{ snCode: string; positionId: number; toiletId: number }[]>('devices')
      .filter(({ snCode }) => ['0', '1', '4', '9'].map(nth => `X1240111300${nth}`).includes(snCode))
      .map(({ toiletId, positionId }) => [toiletId % 10, positionId % 100]),
  )
  // In the order of devices 0, 1, 4 and 9. Device 0 went to 女厕1号, so device 4, which hung there,
  // took 男厕1号. Device 9 went to 男厕2号, so device 1, though no longer part of the order, took the
  // place that 9 had left.
  expect(places).toEqual([
    [2, 1],
    [3, 1],
    [1, 1],
    [1, 2],
  ])
})

test('a draft needs a site alone, and loses its devices only with that', async () => {
  await openApp(`${list}/addMoveOrder`, 'agent')
  await button('暂存').click()
  await toast('请选择项目名称')
  await pickSite('奥体中心')
  await pickDevices(device(0))
  await button('暂存').click()
  await confirm()
  // The form was opened directly, so the page stack tells nothing and the stored state is awaited.
  // A new order stands first.
  await eventually(async () => expect((await orders())[0].orderState).toBe(draft))
  const [order] = await orders()

  await act('agent', order, '修改再提交')
  await opened('tempApplication')
  // Picking the same site again keeps the device; picking another one empties the list, as the
  // devices hang at the former site.
  await pickSite('奥体中心')
  await expect.element(text('移机信息(1)')).toBeVisible()
  await pickSite('北京南站')
  await expect.element(text('移机信息(0)')).toBeVisible()
  await submit('暂存')
  // The second request carries the id, so the same draft is changed and no second one appears. The
  // first went out without a reason.
  expect((await sentTo('/relocationOrder/tempSave')).map(({ body }) => body)).toMatchObject([
    { districtId: 113, relocationReason: '', detailsInputs: [{ snCode: device(0) }] },
    { id: order.id, districtId: 129, detailsInputs: [] },
  ])
})

test('an application that may have been put aside is not sent beside that without a question', async () => {
  await openApp(`${list}/addMoveOrder`, 'agent')
  await pickSite('奥体中心')
  await button('暂存').click()
  // The draft may or may not have been stored, as the answer was lost. Sending the application now
  // could leave both, so the app asks first.
  await lose('/relocationOrder/tempSave', confirm)
  await page.top().getByPlaceholder('请输入移机原因（必填）').fill('厕位改造')
  await text('期望移机日期').click()
  await text('确认').click()
  await button('提交').click()
  await confirm()
  await answerDoubt('先核对')
  await eventually(() => expect(pageStack.at(-1)!.path).toBe(list.slice(1)))
  // 先核对 leads to the list, and the application itself has not been sent.
  expect(await sentTo('/relocationOrder/addOrUpDate')).toEqual([])
})

test('what was rejected shows why, is mended and goes back; another one is given up', async () => {
  const order = await firstIn(rejected)
  await act('agent', order, '修改再提交')
  await opened('editMoveOrder')
  await expect.element(text('目标位置没有电源，请重新选择')).toBeVisible()
  await expect.element(button('暂存')).not.toBeInTheDocument()
  await button(`移除${order.detailsInputs[0].snCode}`).click()
  await submit('修改并提交')
  // Found by its id: the mended application is still the same order, with its first line gone and
  // its state back at the audit.
  const mended = (await orders()).find(({ id }) => id === order.id)!
  expect(mended).toMatchObject({ orderState: toAudit, detailsInputs: order.detailsInputs.slice(1) })

  await act('agent', mended, '取消')
  await text('其他原因').click()
  // 其他原因 alone is not enough; the button wakes up once the details are filled in.
  await expect.element(button('提交')).toBeDisabled()
  await page.top().getByPlaceholder('请输入详细原因（必填）').fill('重复申请')
  await submit()
  expect((await orders()).find(({ id }) => id === order.id)!.orderState).toBe(cancelled)
})

test('devices of several kinds are ticked, found by a word, looked through and let go', async () => {
  await openApp(`${list}/addMoveOrder`, 'agent')
  await pickSite('城站火车站')
  await pickDevices(device(0, 104), device(1, 104))
  await pickTarget('女厕1号')
  await pickTarget('女厕2号')

  await button('选择移机设备').click()
  await expect.element(tick(device(0, 104))).toBeChecked()
  // Ticked anew, a device has lost its target.
  await tick(device(0, 104)).click()
  await tick(device(0, 104)).click()
  await page.top().getByRole('tab', { name: '空感器' }).click()
  await tick('残障卫').click()
  await page.top().getByRole('tab', { name: '出纸机' }).click()
  await text('搜索移机源位置\\设备SN号').click()
  // The women's cubicles are held by devices 4 to 8, so the fifth is that of device 8.
  await search('主楼F1女厕5')
  await toast('共有1条记录')
  await tick(device(8, 104)).click()
  // A search for nothing changes nothing.
  await search('')
  await expect.element(tick(device(8, 104))).toBeChecked()
  // The first 确定 takes over what was found by the search, the later one closes the picker.
  await button('确定').click()
  await button('已选4').click()
  await expect.element(text('已选（4）')).toBeVisible()
  history.back()
  await button('确定').click()
  await expect.element(text('移机信息(4)')).toBeVisible()
  const lines = page.top().getByRole('article')
  await expect.element(lines.nth(0)).toHaveTextContent(/X12401104001.*女厕2号/)
  await expect.element(lines.nth(1)).toHaveTextContent(/X12401104000.*点击此处/)
  await expect.element(lines.nth(2)).toHaveTextContent('空感器')

  await button('选择移机设备').click()
  await button('已选4').click()
  await text('清空').click()
  await confirm()
  // An empty choice cannot be confirmed, so clearing all is undone by going back: the form still
  // holds its four lines.
  await expect.element(button('确定')).toBeDisabled()
  history.back()
  await expect.element(text('移机信息(4)')).toBeVisible()
})

test('places with the same id are told apart by their kind, also by the search', async () => {
  const place = (targetPositionType: number, targetPosition: string) => ({
    ...{ targetPositionId: 7, targetPositionType, targetPosition, targetSourceSnCode: 'X1' },
  })
  // Both places have the id 7 and differ in targetPositionType, 0 and 1. A choice kept by the id
  // alone would tick both.
  const deviceDetails = [place(0, '隔间'), place(1, '墙面')]
  await trouble('/relocationOrder/queryTartarPosition', {
    body: {
      code: 0,
      data: [{ buildingId: 1, buildingName: '主楼', floorDetails: [{ floorName: 'F1', deviceDetails }] }],
    },
  })
  await openApp(`${list}/addMoveOrder`, 'agent')
  await pickSite('奥体中心')
  await pickDevices(device(0))
  await text('点击此处选择移机目标信息~').click()
  await tick('隔间').click()
  await text('搜索移机目标位置').click()
  await search('X1')
  // The search looks at the place, not at the device that hangs there, so X1 finds nothing.
  await toast('共有0条记录')
  await search('墙')
  await tick('墙面').click()
  await button('确定').click()
  await expect.element(tick('墙面')).toBeChecked()
  await expect.element(tick('隔间')).not.toBeChecked()
  await button('确定').click()
  await expect.element(page.top().getByRole('article')).toHaveTextContent('墙面')
})

test('another building begins at its top, and the place that was chosen stays in sight', async () => {
  const data = ['主楼', '副楼'].map((buildingName, buildingId) => {
    const place = (nth: number) => ({ targetPositionId: buildingId * 100 + nth, targetPosition: buildingName + nth })
    // Thirty places are enough to make the page scroll. Their ids run from 0 to 29 in the first
    // building and from 100 to 129 in the second, so none occurs twice.
    const deviceDetails = Array.from({ length: 30 }, (_, nth) => place(nth))
    return { buildingId, buildingName, floorDetails: [{ floorName: 'F1', deviceDetails }] }
  })
  await trouble('/relocationOrder/queryTartarPosition', { body: { code: 0, data } })
  await openApp(`${list}/moveDeviceTarget?districtId=113&deviceIndex=0`, 'agent')
  // The tap brings the last place into view, which moves the scroller away from the top.
  await tick('主楼29').click()
  const scroller = pageStack[0].scroller.value!
  expect(scroller.scrollTop).toBeGreaterThan(0)
  await page.top().getByRole('tab', { name: '副楼' }).click()
  await expect.element(tick('副楼29')).toBeInTheDocument()
  expect(scroller.scrollTop).toBe(0)
  // The tab now shows the other building, but the chosen place is still named.
  await expect.element(text('主楼29')).toBeVisible()
})

test('lines of a long order are found by a serial number; what is done to them counts once it is confirmed', async () => {
  const order = await firstIn(working)
  const [first, second] = order.detailsInputs
  await act('installer', order, '结单')
  // The same changes are made twice. In the first round going back drops them and all lines
  // remain; in the second 确定 takes them over and one line less is left.
  for (const confirmed of [false, true]) {
    await text('搜索设备SN号').click()
    await expect.element(text('暂无数据')).toBeVisible()
    await search(second.snCode)
    await button(`移除${second.targetPosition}`).click()
    await pickTarget('男厕4号')
    await search(first.snCode)
    await button(`移除${first.snCode}`).click()
    await toast('共有1条记录')
    if (confirmed) await button('确定').click()
    else history.back()
    await expect.element(text(`移机信息(${order.detailsInputs.length - Number(confirmed)})`)).toBeVisible()
  }
  // The first line is gone, so the former second one leads, with its new target.
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent(/男厕4号/)
})

test('an air detector and a foam machine share a restroom, two foam machines are one too many', () => {
  const at = { targetPositionId: 7, targetPositionType: 1 }
  // All three share one place, so the kind of device alone decides. D0 is of another kind and
  // disturbs nobody; D1 and D2 are of the same kind and name each other.
  const lines = [1, 2, 2].map((deviceType, nth) => ({ snCode: `D${nth}`, deviceType, ...at }))
  expect(lines.map(line => besides(line, lines))).toEqual([[], ['D2'], ['D1']])
})

const row4 = { orderNo: 'YJ1', hopeRelocationCount: 0, scheduleUserName: '', applyTime: 0 }
test.for<[state: number, labels: string[]]>([
  [0, ['申请单号 YJ1', '期望移机日期 -']],
  [3, ['申请移机数量 -', '待办人员 -']],
  [4, ['移机人员 -', '待办人员 ']],
  [5, ['实际移机数量 -', '完成 -']],
  [6, ['协同人员 -', '取消时间 -']],
  [7, []],
])('a card in state %i says what there is to know', ([orderState, labels]) => {
  // A row can be empty where a card has nothing to say; it is passed through, since join would
  // fail on it.
  const rows = moveOrder.rows({ ...row4, orderState } as MoveRow).map(line => line && line.join(' '))
  expect(rows).toEqual(expect.arrayContaining(labels))
  // Every list contains the empty one, so the check above proves nothing for state 7 and the rows
  // must be compared exactly.
  if (!labels.length) expect(rows).toEqual([])
})

/**
 * auditState comes as a number, a string or a boolean: 1 passes, '0' and false reject. A rejection
 * at the audit shows its reason even when that is empty, while a pass without a memo has no line
 * for it.
 */
const cases: [string, Partial<ProcessEntry>, string[]][] = [
  ['a pass without a memo', { operationTheme: 1, auditState: 1 }, ['操作人员 钱', '办理方式 审核通过']],
  [
    'a rejection, even without a reason',
    { operationTheme: 1, auditState: '0', memo: '' },
    ['操作人员 钱', '办理方式 审核驳回', '驳回原因 '],
  ],
  ['a dispatcher who sends it back', { operationTheme: 2, auditState: false }, ['操作人员 钱', '办理方式 驳回']],
  ['its end', { operationTheme: 6, trueRelocationCount: 3, memo: '好' }, ['操作人员 钱', '实际移机 3', '备注 好']],
  ['a step that nobody knows', { operationTheme: 4, memo: 'x' }, []],
]
test.for(cases)('the log of a move order tells of %s', ([, entry, lines]) => {
  const { rows } = stepOf({ userName: '钱', ...entry } as ProcessEntry)
  expect(rows.map(([label, value]) => `${label} ${value}`)).toEqual(lines)
})
