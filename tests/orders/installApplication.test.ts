/*
 * Fills in, saves, mends and resends install applications as an agent, and compares what reaches
 * the servers with what was typed. The first test calls missing directly on a form that grows
 * answer by answer; the others work through the pages. Orders to be edited are first changed on
 * the servers by reopen and then opened from the list, so the form has to load them as it would
 * any order. Troubles set on a path stay until they are lifted, which is why a retry comes after a
 * second call of trouble.
 */
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack, topPage } from '@/framework/pages'
import {
  applicationOf,
  missing,
  type Application,
} from '@/pages/common/workOrder/installWorkOrder/application/application'
import { emptyLine, noConsumables, type DeviceLine } from '@/pages/common/workOrder/installWorkOrder/orderRecord'
import { atServers, eventually, openApp, page, sentTo, trouble } from '../support/app'
import { answerDoubt, lose } from '../support/lostAnswer'

interface Order extends Application {
  orderState: number
}
const folder = '/pages/common/workOrder/installWorkOrder'
const [draft, rejected] = [9, 1]

const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const row = (title: string) => page.top().getByRole('button', { name: title })
/**
 * Goes from the label up to its cell and down to the field in it. With several devices the labels
 * repeat, and nth counts them from 0: input('安装数量', 1) is the count of the second device. The
 * label must be on the page already, as element() does not wait for it.
 */
const input = (label: string, nth = 0) =>
  page.elementLocator(text(label).nth(nth).element().closest('.van-cell')!.querySelector('input, textarea')!)
const toast = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible()
const confirm = () => page.getByRole('alertdialog').getByText('确定', { exact: true }).click()
/**
 * Bodies come in the order they were sent, and those that the servers refused are among them.
 */
const applications = async (path: string) =>
  (await sentTo<Application>(`/installOrder/${path}`)).map(({ body }) => body)

/**
 * The choice is sought within the group of that title, because answers such as 是 can belong to
 * more than one question.
 */
async function pick(title: string, choice: string) {
  await text(title).click()
  await page.top().getByRole('group', { name: title }).getByRole('button', { name: choice, exact: true }).click()
}
/** Changes an order in a state, and opens its form from the list. */
async function reopen(orderState: number, changes: Partial<Application>) {
  // The changes are in place before the app opens, so list and form both see them. Object.assign
  // replaces whole values: an installOrderDetails given here takes the place of the stored lines
  // and is not merged with them.
  const order = await atServers(
    (world, { orderState, changes }) =>
      Object.assign(
        world.of<Order[]>('installOrders').find(order => order.orderState === orderState)!,
        changes,
      ),
    { orderState, changes },
  )
  await openApp(folder, 'agent')
  const card = page.top().getByRole('article').filter({ hasText: order.installOrderNo })
  await card.getByRole('button', { name: '修改再提交' }).click()
  return order
}
/**
 * Waits until the row shows the name, so that what follows meets a form that has taken the new
 * site.
 */
async function pickSite(name: string) {
  await text('项目名称').click()
  await text(name).click()
  await expect.element(row('项目名称')).toHaveTextContent(name)
}

test('what is missing is told one by one, from the top', () => {
  const form: Application = { ...applicationOf(), installOrderDetails: [emptyLine()] }
  // The very object that stands in the form, not a copy, so a change to line is a change to the
  // form.
  const [line] = form.installOrderDetails as [DeviceLine]
  // Each message is what the form lacks before the change beside it is made, so the rows depend on
  // their order. A 0 counts as an answer, as for installType and installCount. Device type 7 takes
  // no consumables and 9 does. Consumable 27 needs a remark, while with 25 the next thing asked
  // for is the count.
  const steps: [message: string | undefined, change: () => unknown][] = [
    ['请选择项目名称', () => (form.districtId = 1)],
    ['请选择装机类型', () => (form.installType = 0)],
    ['请选择期望安装日期', () => (form.hopeInstallDate = '2026-05-01')],
    ['请输入客户联系人', () => (form.customerContact = '何')],
    ['请输入联系人电话', () => (form.contactMobile = '0')],
    ['请输入项目地址', () => (form.projectAddress = '路')],
    // Without consumables, their fields are not asked for and their payment does not count.
    ['请选择设备类型', () => Object.assign(line, { deviceTypeId: 7, consumablesPayFlag: '1' })],
    ['请输入安装数量', () => (line.installCount = 0)],
    ['请选择安装位置', () => (line.installPositionId = 1)],
    ['请选择安装位置材质', () => (line.installMaterialId = 1)],
    ['请选择设备是否付费', () => (line.devicePayFlag = '0')],
    [undefined, () => Object.assign(line, { deviceTypeId: 9, consumablesPayFlag: null })],
    ['请选择耗材类型', () => (line.consumablesId = 27)],
    ['请输入耗材备注说明', () => (line.consumablesId = 25)],
    ['请输入耗材数量', () => (line.consumablesCount = 1)],
    ['原设备是否拆除', () => (line.deviceRemoveFlag = 0)],
    ['请选择耗材是否付费', () => (line.consumablesPayFlag = 1)],
    ['请选择关联的销售订单信息', () => (form.mallOrderNo = 'XS1')],
    [undefined, () => form.installOrderDetails.push(emptyLine())],
    ['请选择设备类型', () => form.installOrderDetails.pop()],
  ]
  for (const [message, change] of steps) {
    // The first entry with words is the one a user would be told. When nothing is missing, find
    // returns undefined, which the rows without a message expect.
    expect(missing(form).find(([, words]) => words)?.[1]).toBe(message)
    change()
  }
})

test('a new application is sent as it was filled in', async () => {
  await openApp(folder, 'agent')
  await button('+客户装机申请').click()
  await button('提交').click()
  await toast('请选择项目名称')
  await pickSite('奥体中心')
  await pick('装机类型', '正式装机')
  await text('期望安装日期').click()
  await text('确认').click()
  await input('客户联系人').fill('何经理')
  await input('联系人电话').fill('057188880000')
  await input('项目地址').fill('博奥路 1 号')

  // What is missing in a folded section unfolds it.
  await text('设备信息').click()
  await expect.element(text('设备类型')).not.toBeInTheDocument()
  // The pick below needs the field 设备类型 on the page, so it works only if this refusal has opened
  // the section again.
  await button('提交').click()
  await toast('请选择设备类型')
  await pick('设备类型', '智慧空气检测器')
  await expect.element(text('耗材类型')).not.toBeInTheDocument()
  // The last device left cannot be removed.
  await expect.element(button('删除设备')).not.toBeInTheDocument()
  await input('安装数量').fill('3')
  await pick('安装位置', '洗手台')
  await pick('安装位置材质', '玻璃')
  await pick('设备是否付费', '是')
  await button('提交').click()
  await toast('请选择关联的销售订单信息')
  await text('暂未关联订单信息？点击此处关联~').click()
  await expect.element(button('提交')).toBeDisabled()
  await page.top().getByRole('searchbox').fill('没有的订单')
  await userEvent.keyboard('{Enter}')
  await expect.element(text('暂无数据')).toBeVisible()
  await button('清空').click()
  const orders = page.top().getByRole('checkbox')
  await orders.nth(1).click()
  // One sale at most can be linked: ticking the third takes the tick from the second.
  await orders.nth(2).click()
  await expect.element(orders.nth(1)).not.toBeChecked()
  // The text of the totals row joins its cells without a gap: 0 + 1 + 2 = 3 and 2 + 5 + 8 = 15
  // read as 合计315.
  await button('提交').click()
  // Of its three materials 0, 1 and 2 have left the warehouse, and 2, 5 and 8 have not.
  await expect.element(page.top().getByRole('row', { name: '合计' })).toHaveTextContent('合计315')

  await button('提交').click()
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('待审核')

  const [sent] = await applications('addOrUpDate')
  expect(sent).toMatchObject({
    districtId: 113,
    districtName: '奥体中心',
    installType: 0,
    contactMobile: '057188880000',
    mallOrderNo: 'XS20250611302',
  })
  // toEqual also tells types apart: the typed count goes out as the number 3, the payment as the
  // string '1'. What was not asked for keeps the value it has in emptyLine.
  expect(sent.installOrderDetails).toEqual([
    {
      ...emptyLine(),
      deviceTypeId: 7,
      deviceTypeName: '智慧空气检测器',
      installCount: 3,
      installPositionId: 12,
      installPositionName: '洗手台',
      installMaterialId: 24,
      installMaterialName: '玻璃',
      devicePayFlag: '1',
      devicePayFlagName: '是',
    },
  ])
})

test('who has lost the answer to an application finds it among the others, and keeps the form', async () => {
  await openApp(`${folder}/addInstallApplication`, 'agent')
  await pickSite('朝阳公园')
  await button('暂存').click()
  // The request goes out while confirm runs, but its answer never gets back to the form.
  await lose('/installOrder/tempSave', confirm)
  await button('暂存').click()
  await confirm()
  await answerDoubt('先核对')
  await expect.element(page.top().getByText('朝阳公园').first()).toBeVisible()
  // The path of a page is kept without its leading slash.
  expect(topPage.value!.path).toBe(folder.slice(1))
  history.back()
  await expect.element(button('暂存')).toBeVisible()
  // The second 暂存 ended in the question and sent nothing, so no double can have come about.
  expect(await applications('tempSave')).toHaveLength(1)
})

test('a draft is taken up where it was left; putting it aside again asks for its site only', async () => {
  // What was never filled in is not there at all.
  const nothing = { installType: null, customerContact: undefined, installOrderDetails: [] }
  const { id, installOrderNo } = await reopen(draft, nothing)
  await expect.element(row('装机类型')).toHaveTextContent('请选择')
  // The stored order has no lines at all, yet the form offers one to fill in.
  await expect.element(text('设备1')).toBeVisible()
  await button('提交').click()
  await toast('请选择装机类型')
  // Saving a draft leaves gaps alone but not wrong values: an empty count may be put aside, a 0
  // may not.
  await input('安装数量').fill('0')
  await button('暂存').click()
  await toast('安装数量应为不小于1的整数')
  await input('安装数量').fill('4')
  await button('添加设备').click()
  await expect.element(text('设备2')).toBeVisible()
  await input('安装数量', 1).fill('5')
  // A new device goes in right after the one whose button was tapped. Counts 4, 5 become 4, empty,
  // 5, and without the first they are empty, 5, as the request below shows.
  await button('添加设备').first().click()
  await button('删除设备').first().click()
  await button('暂存').click()
  await expect.element(page.getByText('稍后您可在待提交状态的装机工单中修改再提交，您确定要进行提交吗？')).toBeVisible()
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
  const [sent] = await applications('tempSave')
  expect(sent).toMatchObject({ id, installOrderNo, installOrderDetails: [{ installCount: '' }, { installCount: 5 }] })
})

test('a rejected order is mended and goes back once, also after a refusal, with all that the servers hold of it', async () => {
  // The field unknownToTheApp has to come back as it was, so the form must carry along what it
  // does not understand. The payment is a number here, though the form sends a string.
  const line = {
    deviceTypeId: 7,
    deviceTypeName: '智慧空气检测器',
    installCount: 2,
    installPositionId: 11,
    installMaterialId: 21,
    devicePayFlag: 1,
    unknownToTheApp: 5,
  } as DeviceLine
  // Left over from another type of device.
  const rolls = { consumablesId: 27, consumablesCount: 300, consumablesPayFlag: 1 } as DeviceLine
  const site = { districtId: 113, districtName: '奥体中心', mallOrderNo: 'XS20250611302' }
  const { id } = await reopen(rejected, { ...site, installOrderDetails: [{ ...line, ...rolls }] })
  await expect.element(row('设备是否付费')).toHaveTextContent('是')
  await expect.element(text('订单编号：XS20250611302')).toBeVisible()
  await expect.element(text('安装数量与现场不符，请核对后重新提交')).toBeVisible()

  // Choosing the same site again must keep the linked sale; choosing a different one must drop it.
  await pickSite('奥体中心')
  await expect.element(text('订单编号：XS20250611302')).toBeVisible()
  await pickSite('奥林匹克公园')
  await toast('项目已更换，原销售订单已取消关联')
  await button('修改并提交').click()
  await toast('请选择关联的销售订单信息')
  await text('暂未关联订单信息？点击此处关联~').click()
  await page.top().getByRole('checkbox').first().click()
  await button('提交').click()
  await expect.element(text('暂未关联订单信息？点击此处关联~')).not.toBeInTheDocument()
  // With nothing left to pay for, no sale is needed: its section goes, and mallOrderNo is sent as
  // an empty string.
  await pick('设备是否付费', '否')
  await expect.element(text('销售订单信息')).not.toBeInTheDocument()

  await input('项目地址').fill('博奥路 1 号')
  const path = '/installOrder/addOrUpDate'
  await trouble(path, { body: { code: 1, err: '系统繁忙' } })
  await button('修改并提交').click()
  await confirm()
  await toast('系统繁忙')
  await expect.element(input('项目地址')).toHaveValue('博奥路 1 号')
  await trouble(path)
  // Both taps are dispatched without an await between them, so the second arrives before the page
  // has had time to draw anything new.
  for (let taps = 0; taps < 2; taps++) {
    button('修改并提交')
      .element()
      .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  }
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
  // The first request is the refused one and is skipped. Anything beyond the second would mean
  // that the double tap had sent the order twice.
  const [, sent, ...more] = await applications('addOrUpDate')
  expect(more).toEqual([])
  expect(sent).toMatchObject({ id, districtName: '奥林匹克公园', mallOrderNo: '' })
  // Type 7 takes no consumables, so the leftovers in rolls must be emptied on the way out.
  expect(sent.installOrderDetails).toEqual([{ ...line, ...noConsumables, devicePayFlag: '0', devicePayFlagName: '否' }])
})

test('an application that could not be fetched cannot be overwritten', async () => {
  const path = '/installOrder/lookDetails'
  await trouble(path, { body: { code: 1, err: '系统繁忙' } })
  await reopen(rejected, {})
  await toast('系统繁忙')
  await expect.element(button('修改并提交')).not.toBeInTheDocument()
  // The servers know no such order.
  await trouble(path, { body: { code: 0, data: null } })
  await button('重新加载').click()
  // Waits for the second request before the trouble is lifted; otherwise the empty answer might
  // never be the one the page receives.
  await eventually(async () => expect(await sentTo(path)).toHaveLength(2))
  await trouble(path)
  await button('重新加载').click()
  await expect.element(button('修改并提交')).toBeVisible()
})
