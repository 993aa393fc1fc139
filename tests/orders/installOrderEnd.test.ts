/*
 * Drives the end of an install order through the app in a browser, from the button in the list to
 * the request that reaches the servers. The end helper prepares one order in the servers' world,
 * opens the list as the installer and takes one of two ways; the tests then type, scan, take out
 * and submit. They judge by toasts, by the counts in the panel titles and by the bodies that
 * sentTo gives back. A fault that shall meet the loading of the goods has to be set with trouble
 * before end is called, and the same call without a fault lifts it again.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { pageStack } from '@/framework/pages'
import type { ReturnLine } from '@/pages/common/workOrder/installWorkOrder/returns/returns'
import { atServers, eventually, openApp, page, sentTo, trouble } from '../support/app'
import { holdCode, pickFiles, pictureOf } from '../support/codes'

afterEach(() => vi.restoreAllMocks())

interface Order {
  id: number
  installOrderNo: string
  orderState: number
  sent: (ReturnLine & { productSort: string })[]
}
const text = (label: string) => page.top().getByText(label, { exact: true })
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
/**
 * The count is part of the title, as in 电池(2), so the pattern leaves it open and still finds the
 * panel after the count has changed. The anchors keep a short sort from matching inside a longer
 * text.
 */
const panel = (sort: string) => page.top().getByText(new RegExp(`^${sort}\\(\\d+\\)$`))
/**
 * Counted from 0 in the order of the panels: with the goods prepared below, 0 is the field of the
 * batteries and 1 that of the charging box.
 */
const number = (nth = 0) => page.top().getByPlaceholder('请手动输入或扫码录入SN号').nth(nth)
const toast = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible()
const answer = (words: string) => page.getByRole('alertdialog').getByText(words, { exact: true }).click()

/** An order under way with two air detectors, three batteries of two kinds, a charging box and brackets; opens a way to end it. */
async function end(way: string) {
  const order = await atServers(world => {
    const order = world.of<Order[]>('installOrders').find(order => order.orderState === 5)!
    // The extra field unknownToTheApp repeats the serial number. The submission must bring it
    // back, which shows that the lines are returned whole and not rebuilt from the fields the app
    // knows. Without a name of its own an item is called like its sort, so DC-1 and DC-2 differ in
    // name.
    const item = (productSort: string, snCode: string, outCount = 1, materielFullName = productSort) => ({
      ...{ productSort, snCode, outCount, materielFullName, assetState: 1, unknownToTheApp: snCode },
    })
    order.sent = [
      ...['KQ-1', 'KQ-2'].map(snCode => item('智慧空气检测器', snCode)),
      item('电池', 'DC-1'),
      ...['DC-2', 'DC-3'].map(snCode => item('电池', snCode, 1, '铅酸电池')),
      item('充电箱', 'CD-1'),
      item('其他', '', 6),
    ]
    return order
  })
  await openApp('/pages/common/workOrder/installWorkOrder', 'installer')
  // The first card with this button has to be the order prepared above, since the tests compare
  // the request with its id.
  await page.top().getByRole('button', { name: '结单' }).first().click()
  await text(way).click()
  return order
}
async function type(snCode: string, nth = 0) {
  // The focus stays in the field after it has been filled, so the Enter goes there.
  await number(nth).fill(snCode)
  await userEvent.keyboard('{Enter}')
}

test('a battery comes back once, however often its number is given', async () => {
  const order = await end('有装机物品返回')
  // Detectors count as returned from the start, batteries only once their number has been entered.
  await expect.element(panel('智慧空气检测器')).toHaveTextContent('(2)')
  await expect.element(panel('电池')).toHaveTextContent('(0)')
  await type('DC-1')
  // Leaving the field tells of the same number again.
  await number(1).click()
  await type('DC-1')
  await expect.element(panel('电池')).toHaveTextContent('(1)')
  await type('CD-1')
  await toast('该物品属于充电箱')
  await type('XX')
  await toast('该物品不属于此工单')
  await number(1).click()
  await type('DC-2')
  await expect.element(panel('电池')).toHaveTextContent('(2)')
  // DC-1 was given three times, by Enter, by leaving the field and by Enter again, but was asked
  // about once. A number that was refused is not asked about again on leaving the field either.
  expect((await sentTo('/installOrder/handOrScanSnCode')).map(({ query }) => query.snCode)).toEqual([
    'DC-1',
    'CD-1',
    'XX',
    'DC-2',
  ])

  // Typed as on a phone, one after the other, each takes the place of the last.
  await userEvent.keyboard('DC-3{Enter}')
  // Had DC-2 stayed in the field, the text would now read DC-2DC-3 and the count would remain at
  // 2.
  await expect.element(panel('电池')).toHaveTextContent('(3)')
  await button('移除DC-3').click()

  // What is taken out leaves its place to another.
  await button('移除DC-1').click()
  await expect.element(panel('电池')).toHaveTextContent('(1)')
  await type('DC-3')
  await expect.element(panel('电池')).toHaveTextContent('(2)')
  await button('移除KQ-1').click()

  // Batteries are entered but no charging box, so the question comes. 有返回 leads back to the form
  // instead of sending.
  await button('提交').click()
  await toast('请确认是否有返回的电池，充电箱！')
  await answer('有返回')
  // The last number is still on its way to the servers when the order is submitted.
  const path = '/installOrder/handOrScanSnCode'
  // For 300 ms the check of CD-9 is open while 提交 is pressed. The submission has to wait for it,
  // and the refusal then stops it before any dialog is shown.
  await trouble(path, { delay: 300 })
  await number(1).fill('CD-9')
  await button('提交').click()
  await toast('该物品不属于此工单')
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
  // With no answer at all the app cannot tell whether the number is right, so it names the number
  // and leaves the choice to the user.
  await trouble(path, { lost: true })
  await number(1).fill('CD-1')
  await button('提交').click()
  await toast('CD-1没有收到答复，请核对。确定仍要提交吗？')
  await answer('取消')
  await trouble(path)
  await type('CD-1', 1)
  await expect.element(panel('充电箱')).toHaveTextContent('(1)')
  await button('提交').click()
  await toast('您确定要进行提交吗？')
  await answer('确定')
  await toast('操作成功')
  await eventually(() => expect(pageStack.length).toBe(1))
  const [{ body }] = await sentTo('/installOrder/pickUpAndSubmit')
  // The details are split off because the rest is compared exactly, while the lines carry more
  // fields than are listed here.
  const { pickUpDetails, ...rest } = body as { pickUpDetails: ReturnLine[] }
  expect(rest).toEqual({
    id: String(order.id),
    installOrderNo: order.installOrderNo,
    memo: '',
    orderToExpressInput: { sendMode: 1, logisticsId: '', logisticsName: '', logisticsOrderNo: '', fileList: [] },
  })
  // DC-3 stands before DC-2 because it went into the first battery place, which DC-1 had left.
  // KQ-1 is gone, and the brackets are sent even with a count of 0.
  expect(pickUpDetails).toMatchObject([
    { snCode: 'KQ-2', unknownToTheApp: 'KQ-2' },
    { snCode: 'DC-3', returnCount: 1 },
    { snCode: 'DC-2', returnCount: 1 },
    { snCode: 'CD-1', returnCount: 1 },
    { materielFullName: '其他', returnCount: 0 },
  ])
})

test('devices found by a part of their number are taken out only when that is confirmed', async () => {
  await end('有装机物品返回')
  await type('DC-1')
  await text('搜索设备SN号').click()
  const find = async (word: string) => {
    await page.top().getByRole('searchbox').fill(word)
    await userEvent.keyboard('{Enter}')
  }
  // Case matters: kq finds nothing although KQ-1 is there. The part -1 finds KQ-1 and DC-1, but
  // not CD-1, whose number has not been entered.
  await find('kq')
  await expect.element(text('共有0条记录')).toBeVisible()
  await find('-1')
  await text('共有2条记录').click()
  await expect.element(text('共有2条记录')).not.toBeInTheDocument()
  await button('移除KQ-1').click()
  // Going back without 确定 drops the removal, so the panel still counts 2.
  await page.top().getByLabelText('返回').click()
  await expect.element(panel('智慧空气检测器')).toHaveTextContent('(2)')

  // The code must be held ready before the scan button is pressed. The search page then opens with
  // it as the keyword.
  await holdCode('KQ-1')
  await button('扫码').first().click()
  await eventually(() => expect(pageStack.at(-1)?.query.keyword).toBe('KQ-1'))
  await button('移除KQ-1').click()
  await expect.element(text('暂无数据')).toBeVisible()
  await find('DC')
  await button('移除DC-1').click()
  await button('确定').click()
  await expect.element(panel('智慧空气检测器')).toHaveTextContent('(1)')
  await expect.element(panel('电池')).toHaveTextContent('(0)')
})

test('a courier needs a name and a number', async () => {
  await end('有装机物品返回')
  await text('第三方取回').click()
  await button('提交').click()
  await toast('请选择快递公司')
  await text('快递公司').click()
  await button('中通快递').click()
  await button('提交').click()
  await toast('请输入快递单号')
  await page.top().getByPlaceholder('请输入快递单号').fill('ZT1')
  // Six went out, so 9 is refused and 6, the upper limit itself, is accepted.
  await page.top().getByPlaceholder('输入数量').fill('9')
  await button('提交').click()
  await toast('数量应为0-6的整数')
  await page.top().getByPlaceholder('输入数量').fill('6')
  await button('提交').click()
  await answer('无返回')
  await eventually(() => expect(pageStack.length).toBe(1))
  const [{ body }] = await sentTo('/installOrder/pickUpAndSubmit')
  expect(body).toMatchObject({
    orderToExpressInput: { sendMode: 0, logisticsId: 2, logisticsName: '中通快递', logisticsOrderNo: 'ZT1' },
    // No battery.
    pickUpDetails: [{ snCode: 'KQ-1' }, { snCode: 'KQ-2' }, { returnCount: 6 }],
  })
})

test('without the list of what went out, nothing can be sent', async () => {
  const path = '/installOrder/getBackDetails'
  // The fault is set before the page opens, since the goods are asked for on opening. 提交 is
  // missing, not just disabled, until they have arrived.
  await trouble(path, { body: { code: 1, err: '系统繁忙' } })
  await end('有装机物品返回')
  await toast('系统繁忙')
  await expect.element(button('提交')).not.toBeInTheDocument()
  await trouble(path)
  await button('重新加载').click()
  await expect.element(button('提交')).toBeVisible()
})

test('a sort of which nothing went out does not hide the others', async () => {
  const other = { productSort: '其他', details: [{ materielFullName: '支架', outCount: 6 }] }
  // A sort may come with null in place of a list; the brackets after it must still be drawn.
  const data = [{ productSort: '电池', details: null }, other]
  await trouble('/installOrder/getBackDetails', { body: { code: 0, data } })
  await end('有装机物品返回')
  await expect.element(text('支架')).toBeVisible()
})

test('a count that is too large stays so when the line above it is taken out', async () => {
  const details = ['支架', '螺丝'].map(materielFullName => ({ materielFullName, outCount: 6, returnCount: 0 }))
  await trouble('/installOrder/getBackDetails', { body: { code: 0, data: [{ productSort: '其他', details }] } })
  await end('有装机物品返回')
  // The 7 belongs to 螺丝, the second line. When 支架 goes, that line moves up, and its wrong number
  // has to move with it instead of staying behind with the old position.
  await page.top().getByRole('spinbutton').last().fill('7')
  await button('移除支架').click()
  await button('提交').click()
  await toast('数量应为0-6的整数')
})

test('an order for which nothing comes back ends with a memo and pictures', async () => {
  const { id, installOrderNo } = await end('无装机物品返回')
  await expect.element(page.top().getByText(installOrderNo)).toBeVisible()
  await page.top().getByPlaceholder('请输入备注').fill('运行正常')
  pickFiles(await pictureOf('现场'))
  // Each picture must be visible before the next is added. The first is found at index 0, the
  // second at index 1.
  for (const pictures of [1, 2]) {
    await button('添加照片').click()
    await page.getByText('从手机相册选择').click()
    await expect
      .element(
        page
          .top()
          .getByAltText('照片')
          .nth(pictures - 1),
      )
      .toBeVisible()
  }
  await button('删除照片').first().click()
  await toast('删除成功')
  await button('提交').click()
  await answer('确定')
  await eventually(() => expect(pageStack.length).toBe(1))
  const [{ body }] = await sentTo('/installOrder/finishAndSubmit')
  // Two pictures were added and one was deleted, so exactly one is sent.
  expect(body).toEqual({
    id: String(id),
    memo: '运行正常',
    fileList: [{ fileId: expect.any(Number), url: expect.any(String) }],
  })
})

test('a device is found by the label that it bears', async () => {
  await end('有装机物品返回')
  await holdCode('https://m.velmora.example/d2/30010001')
  await button('扫码').first().click()
  // What was read is a link, but the search gets the number of the device that the label stands
  // for.
  await eventually(() => expect(pageStack.at(-1)?.query.keyword).toBe('X1230100001'))
})

test('the code of a battery is its number as it reads', async () => {
  await end('有装机物品返回')
  // The slash shows that nothing is cut off or looked up for a battery: the servers get DC/1
  // exactly as it was read.
  await holdCode('DC/1')
  await button('扫码').nth(1).click()
  await toast('该物品不属于此工单')
  expect((await sentTo('/installOrder/handOrScanSnCode'))[0].query.snCode).toBe('DC/1')
})
