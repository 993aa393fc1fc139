/*
 * Takes delivery orders through the running app, and checks on its own the function that turns a
 * log entry into rows. The long test hands one install order from dispatcher to warehouse to
 * installer: the goods ship after the dispatch and are signed for before the install order shows
 * 作业中. Its number, read from the servers at the start, ties the pages together. The other tests
 * feed small records to stepOf, and fold and unfold the log on the detail page.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { pageStack } from '@/framework/pages'
import type { DeliveryRecord, ProcessEntry } from '@/pages/common/workOrder/deliveryWorkOrder/deliveryRecord'
import { stepOf } from '@/pages/common/workOrder/deliveryWorkOrder/processLog'
import { atServers, eventually, openApp, page, sentTo, trouble } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'

afterEach(() => vi.restoreAllMocks())

const list = '/pages/common/workOrder/deliveryWorkOrder'
/**
 * The top page is asked for at the time of the call, so the same helper serves whichever page the
 * test has reached. The dialog in confirm is sought from page itself, not within the top page.
 */
const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const confirm = () => page.getByRole('alertdialog').getByText('确定', { exact: true }).click()

test('what the warehouse ships for an install order is signed for with a picture, and the install goes on', async () => {
  // An order whose dispatcher sends the installer, and whose goods leave the warehouse after that.
  const { installOrderNo } = await atServers(world =>
    world.of<{ orderState: number; installOrderNo: string }[]>('installOrders').find(one => one.orderState === 2)!,
  )
  await openApp('/pages/common/workOrder/installWorkOrder', 'dispatcher')
  const card = () => page.top().getByRole('article').filter({ hasText: installOrderNo })
  await card().getByRole('button', { name: '调度' }).click()
  await text('去调度').click()
  await text('装机日期').click()
  await text('确认').click()
  await text('运维人员').click()
  await text('吴安装').click()
  // The first 提交 closes the choice of staff, the second sends the dispatch and brings up the
  // dialog.
  await button('提交').click()
  await button('提交').click()
  await confirm()
  await eventually(() => expect(pageStack.length).toBe(1))
  expect(await atServers(world => world.happen('the warehouse ships'))).toBe(1)

  await openApp(list, 'installer')
  await expect.element(button('签收').first()).toBeVisible()
  // toEqual overlooks a key that is undefined but not one that is null, so filters nobody has set
  // must really be sent as null.
  expect((await sentTo('/delivery/deliveryListByPage'))[0].body).toEqual({
    ...{ sendMode: null, orderState: null, page: 1, rows: 10 },
  })
  // Goods that could not be listed can be signed for all the same.
  await trouble('/delivery/deliveryOrderDetails', { body: { code: 1, err: '系统繁忙' } })
  await button('签收').first().click()
  await expect.element(text('重新加载')).toBeVisible()
  pickFiles(await pictureOf('签收单'))
  await button('添加照片').click()
  // Without a network the picture waits for it.
  await trouble('/uploadFile/orderCertificate', { status: 500 })
  await page.getByText('从手机相册选择').click()
  await expect.element(text('轻触重试')).toBeVisible()
  // Called without an answer to give, this ends the trouble, so the retry gets through with the
  // picture already chosen.
  await trouble('/uploadFile/orderCertificate')
  await text('轻触重试').click()
  await expect.element(page.top().getByAltText('照片')).toBeVisible()
  await button('提交').click()
  await confirm()
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('已完成')

  await page.top().getByRole('article').first().getByText('送货单号').click()
  await expect.element(text('签收')).toBeVisible()
  await expect.element(page.top().getByText(installOrderNo)).toBeVisible()
  await button('查看').first().click()
  await eventually(() => expect(pageStack.at(-1)!.query).toEqual({ installOrderNo }))
  await expect.element(text('收货确认').first()).toBeVisible()
  // The install order leads back.
  const link = [...page.top().element().querySelectorAll('.info-row')].find(row => /^送货工单/.test(row.textContent))!
  // The button is sought inside the row whose text begins with 送货工单, since other rows may have a
  // 查看 of their own.
  await page.elementLocator(link).getByText('查看').click()
  await eventually(() => expect(pageStack.at(-1)!.path).toMatch(/deliveryOrderDetail$/))
  await expect.element(text('送货工单基本信息')).toBeVisible()
  await openApp('/pages/common/workOrder/installWorkOrder', 'installer')
  await expect.element(card()).toHaveTextContent('作业中')
})

/**
 * Gives N3 and N9. The first case expects a row for type 3 and none for type 9.
 */
const documents = [3, 9].map(warehouseOrderType => ({ warehouseOrderType, warehouseOrderNo: `N${warehouseOrderType}` }))
test.for<[string, Partial<DeliveryRecord>, Partial<ProcessEntry>, string[]]>([
  [
    'goods that an install order has asked for',
    { orderType: 0, installOrderNo: 'ZJ1' },
    { operationTheme: 0, memo: 'x', warehouseOrderList: documents },
    ['操作人员 钱', '装机工单号 ZJ1', '调拨单号 N3'],
  ],
  [
    'goods that nobody installs',
    { orderType: 1, installOrderNo: 'ZJ1' },
    { operationTheme: 0, warehouseOrderList: null },
    ['操作人员 钱'],
  ],
  [
    'a receipt without a word',
    { orderType: 0, installOrderNo: 'ZJ1' },
    { operationTheme: 1, memo: '' },
    ['操作人员 钱'],
  ],
])('the log of a delivery order tells of %s', ([, order, entry, lines]) => {
  // The cast lets a case name just the fields it is about. The order counts as well as the entry:
  // with orderType 1 the number ZJ1 is there, yet no row may show it.
  const { rows } = stepOf(order, { userName: '钱', ...entry } as ProcessEntry)
  expect(rows.map(([label, value]) => `${label} ${value}`)).toEqual(lines)
})

test('a step that was folded stays so when its section is opened again', async () => {
  const deliveryOrderNo = await atServers(
    world => world.of<{ deliveryOrderNo: string }[]>('deliveryOrders')[0].deliveryOrderNo,
  )
  await openApp(`${list}/deliveryOrderDetail?deliveryOrderNo=${deliveryOrderNo}`, 'installer')
  await text('提交送货工单').click()
  await expect.element(text('操作人员')).not.toBeInTheDocument()
  // Closing the section takes the head of the step off the page, so the fold has to be remembered
  // somewhere other than in the elements that vanish.
  await text('操作记录').click()
  await expect.element(text('提交送货工单')).not.toBeInTheDocument()
  await text('操作记录').click()
  await expect.element(text('提交送货工单')).toBeVisible()
  await expect.element(text('操作人员')).not.toBeInTheDocument()
})
