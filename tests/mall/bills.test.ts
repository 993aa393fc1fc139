/*
 * Follows monthly bills from the holder's overview through confirming and paying to the agent's
 * view of customers. Bills are not written directly: the tests turn orders of user 2 into orders
 * on account, and the sandbox servers derive the bills and repayments from them. Orders therefore
 * have to be arranged before a bill's state can be set, and usually before the app opens. Many
 * cases hold back, refuse or lose an answer, to check that an old amount is not paid, a payment is
 * not repeated unasked and a late answer does not replace newer data.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { MallOrder } from '@/components/mall/orders/order'
import { openPage, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { monthAfter, monthText, stepOf } from '@/pages/common/bills/bill'
import { getDate } from '@/utils'
import { answered, atServers, eventually, holdAnswer, openApp, page, said, sentTo, trouble } from '../support/app'
import { answerDoubt } from '../support/lostAnswer'

// Gives window.fetch back after the tests that hold a payment, so that the next test pays in the
// usual way.
afterEach(() => vi.restoreAllMocks())

const myBills = '/pages/common/bills/myBills'
/**
 * Months are counted from today, so the cases do not depend on when they run. The first seven
 * characters are year and month, as in 2026-03.
 */
const thisMonth = getDate(Date.now(), 'date').slice(0, 7)
const lastMonth = monthAfter(thisMonth, -1)
const nameOf = (month: string) => month.replace('-', '年') + '月'

const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
/**
 * Searches the whole page, including sheets and dialogs, whereas text() looks in the top page
 * alone. Where a page beneath may show the same button, the tests go through page.top().
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const shows = (words: string | RegExp) => expect.element(text(words)).toBeVisible()
const answer = (words: string) => page.getByRole('alertdialog').getByText(words, { exact: true }).click()

/** All that the property company has ordered on account: one order for each of these months, costing 30, 60 … */
const owes = (...months: string[]) =>
  atServers((world, months) => {
    // Existing orders are reused, so user 2 must have at least as many as there are months given.
    const own = world
      .of<MallOrder[]>('mallOrders')
      .filter(({ userId }: MallOrder & { userId?: number }) => userId === 2)
    // Takes every order off the account first. A second call thus replaces what the first one
    // arranged, and a call without months leaves nothing owed.
    for (const order of own) order.paymentType = 1
    return months.map((month, nth) => {
      const [line] = own[nth].orderDetailOutput
      const payMoney = 30 * (nth + 1)
      const orderTime = new Date(`${month}-01T00:00`).getTime()
      // The line adds up to the order's price: for the second month 7.5 × 8 = 60, the same as
      // payMoney. Naming a month twice puts 30 + 60 = 90 on one bill.
      const orderDetailOutput = [{ ...line, skuLable: '三层', price: 7.5, count: 4 * (nth + 1) }]
      Object.assign(own[nth], { paymentType: 3, orderState: 5, orderTime, payMoney, orderDetailOutput })
      return own[nth].orderNo
    })
  }, months)
const setState = (month: string, state: number) =>
  atServers(
    (world, { month, state }, { bills }) => {
      // The servers write the period without a hyphen, 202603 for 2026-03. The bill has to exist
      // already, so owes() must have run for that month.
      const bill = bills(world).find(({ userId, billPeriod }) => userId === 2 && billPeriod === month.replace('-', ''))!
      bill.billState = state
    },
    { month, state },
  )
const repaid = () =>
  atServers((world, _, { bills, repaymentsOf }) =>
    bills(world)
      .filter(({ userId }) => userId === 2)
      .flatMap(repaymentsOf)
      .map(({ payMoney, payType, payState }) => ({ payMoney, payType, payState })),
  )

// In states 0 and 3 the amount decides: with nothing left to pay there is no step. States 1 and 4
// have a label that rests, and a bill without a state has no step at all.
test.for<[state: number | null, unpaid: number, label?: string, rests?: true]>([
  [0, 7, '提前还款'],
  [0, 0],
  [1, 0, '出账中', true],
  [2, 0, '账单确认无误'],
  [3, 7, '去付款'],
  [3, 0],
  [4, 0, '已结清', true],
  [null, 0],
])('the holder of a bill in state %s with %d to pay finds "%s"', ([billState, unPaidMoney, label, rests]) => {
  const step = stepOf({ billState, unPaidMoney })
  expect([step?.label, step?.rests]).toEqual([label, rests])
})

// Both rows cross the turn of a year, where the year has to change along with the month.
test.for([
  ['2023-01', -1, '2022-12'],
  ['2023-12', 1, '2024-01'],
] as const)('%s and %d months are %s', ([month, by, then]) => expect(monthAfter(month, by)).toBe(then))

test('a month may come as a number', () => expect(monthText(202603)).toBe('2026年03月'))

// A bill of last month that waits for confirmation comes first. If it is settled or absent, the
// page opens with this month.
test.for([
  ['still to be confirmed', 2, lastMonth],
  ['settled', 4, thisMonth],
  ['absent', undefined, thisMonth],
] as const)('with last month’s bill %s, bills open with the month that matters', async ([, state, month]) => {
  // Without a state no month is passed, which leaves user 2 without any bill.
  await owes(...(state ? [lastMonth] : []))
  if (state) await setState(lastMonth, state)
  await openApp(myBills, 'property')
  await shows(nameOf(month))
  if (state === 2) await shows('账单确认无误')
  else {
    await shows('本期账单无需还款')
    // The month buttons carry no leading zero, so 03 is turned into 3月.
    await page
      .top()
      .getByRole('button', { name: `${Number(lastMonth.slice(5))}月`, exact: true })
      .click()
    await shows(state ? '已结清' : '本期账单无需还款')
  }
})

// Both ways bring the open amount to 0, but the repayment is recorded with payState 0 for Alipay
// and 1 for a transfer.
test.for([
  ['支付宝', '立即付款', 0],
  ['线下付款', '确定', 1],
] as const)('a bill is confirmed and then paid once, by %s', async ([way, pay, payState]) => {
  await owes(lastMonth)
  await openApp(myBills, 'property')
  await button('账单确认无误').click()
  await answer('确认')
  await said('确认成功')
  await button('去付款').click()
  // Pressed before a way to pay is chosen, which must be refused and leave the sheet open.
  await button('立即付款').click()
  await said('请选择支付方式')
  await page.getByRole('radio', { name: way }).click()
  // The amount on the page is old until the servers have answered: nobody can pay it twice.
  const release = holdAnswer('post', '/myBill/queryBill')
  await button(pay).click()
  if (way === '支付宝') await button('确认付款').click()
  else await button('我知道了').click()
  // The answer with the new amount is still held, so the button has to vanish on the strength of
  // the payment alone.
  await expect.element(button('去付款')).not.toBeInTheDocument()
  await release()
  await expect.element(page.top().getByRole('region', { name: '我的账单' })).toHaveTextContent('我的当前待还（元）0')
  if (!payState) await shows('已结清')
  expect(await repaid()).toEqual([{ payMoney: 30, payType: 1, payState }])

  await page
    .top()
    .getByText(/还款中/)
    .click()
  await shows(payState ? /到期还款— 还款中/ : /到期还款— 已还款/)
  // The details of the receiving account belong to a transfer, so the Alipay case ends here,
  // having checked that they are not offered.
  if (!payState) return expect(text(/查看收款账号信息/).query()).toBeNull()
  await text('查看收款账号信息 >').click()
  await expect.element(page.getByText('付汇识别号(账单)：')).toBeVisible()
})

test('who has repaid early is not asked again, not even on a page that is loaded anew', async () => {
  await owes(thisMonth)
  await openApp(myBills, 'property')
  await text('账单详情').click()
  await shows(/账单合计：￥30/)
  // Taken before paying, because this address carries the old amount and is opened again at the
  // end.
  const { address } = topPage.value!
  await button('提前还款').click()
  await page.getByRole('radio', { name: '支付宝' }).click()
  await button('立即付款').click()
  // A cancelled payment is known not to have happened, so the next press leads to Alipay again
  // without a question.
  await button('取消付款').click()
  await said('支付失败')
  await button('立即付款').click()
  await button('确认付款').click()
  await shows(/账单合计：￥0/)
  await page.top().getByRole('tab', { name: '已还' }).click()
  await expect
    .element(
      page
        .top()
        .getByText(/^订单号:/)
        .last(),
    )
    .toBeVisible()

  // It still names the old amount.
  await openApp(`/${address}`, 'property')
  await shows(/账单合计：￥0/)
  expect(button('提前还款').query()).toBeNull()
  // Two attempts, one of them cancelled, leave one repayment. Its payType is 0, where paying a
  // confirmed bill gives 1.
  expect(await repaid()).toEqual([{ payMoney: 30, payType: 0, payState: 0 }])
})

/** The mall hears of a payment when the test says so. */
function holdPayment() {
  // Keeps the real fetch, which the replacement needs both for other requests and for the delayed
  // notice.
  const { fetch } = window
  let tellMall = () => {}
  vi.spyOn(window, 'fetch').mockImplementation((address, ...more) => {
    // Other requests pass through untouched. The notice of payment is put aside, and its sender
    // gets an empty success at once, so the app goes on as if the mall had been told.
    if (!String(address).includes('/alipay/notify')) return fetch(address, ...more)
    tellMall = () => void fetch(address, ...more)
    return Promise.resolve(new Response())
  })
  // Returns a wrapper and not tellMall itself, which at this moment still does nothing and is
  // replaced when the notice is sent.
  return () => tellMall()
}

test('a paid bill is looked at again only after the former answer, however long that takes', async () => {
  await owes(thisMonth)
  // Intervals alone are faked, and before the app opens, so its repeated looking moves when the
  // test advances the time. Other timers keep running.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  await openApp(myBills, 'property')
  const tellMall = holdPayment()
  await button('提前还款').click()
  await page.getByRole('radio', { name: '支付宝' }).click()
  await button('立即付款').click()
  await button('确认付款').click()
  await expect.element(button('支付结果待确认')).toBeVisible()
  // Lets the requests under way finish, so that the count taken below is not raised by one of
  // them.
  await answered()
  tellMall()
  await eventually(async () => expect(await repaid()).toHaveLength(1))
  const before = (await sentTo('/myBill/queryBill')).length
  const release = holdAnswer('post', '/myBill/queryBill')
  vi.advanceTimersByTime(3000)
  // Waits until the held request has really gone out. The trouble set next is then meant for a
  // further request.
  await eventually(async () => expect((await sentTo('/myBill/queryBill')).length).toBeGreaterThan(before))
  await trouble('/myBill/queryBill', { silent: true })
  // Another interval passes while the first answer is outstanding. It must not start a new look,
  // and the held answer must still be used when it comes and show the 30 paid.
  vi.advanceTimersByTime(3000)
  await release()
  await shows('30元')
})

test('who has paid a bill is asked before paying again while the servers have not heard of it', async () => {
  await owes(thisMonth)
  await openApp(myBills, 'property')
  const tellMall = holdPayment()
  await button('提前还款').click()
  await page.getByRole('radio', { name: '支付宝' }).click()
  // Counted before paying, so that the wait below ends with a look made after the payment, when
  // the servers still know nothing of it.
  const before = (await sentTo('/myBill/queryBill')).length
  await button('立即付款').click()
  await button('确认付款').click()
  await eventually(async () => expect((await sentTo('/myBill/queryBill')).length).toBeGreaterThan(before))
  await button('支付结果待确认').click()
  await page.getByRole('radio', { name: '支付宝' }).click()
  await button('立即付款').click()
  // Choosing to check first leads to the page of repayments. Going back from there returns to the
  // sheet, where another way to pay can be chosen.
  await answerDoubt('先核对')
  await eventually(() => expect(topPage.value?.path).toBe('pages/common/bills/repayment'))
  history.back()

  // It hears of the money while the question stands.
  await page.getByRole('radio', { name: '线下付款' }).click()
  await button('确定').click()
  await expect.element(button('再次提交')).toBeVisible()
  // The notice arrives after the question was put and before it is answered. Insisting must
  // therefore compare the amount again, and no offline payment may be sent.
  tellMall()
  await eventually(async () => expect(await repaid()).toHaveLength(1))
  await answerDoubt('再次提交')
  await said('账单金额有变动，请核对')
  await shows('30元')
  expect(await sentTo('/myBill/offlinePay')).toEqual([])
})

test('who closes the sheet before the payment is prepared is not taken to Alipay', async () => {
  await owes(thisMonth)
  await openApp(myBills, 'property')
  await button('提前还款').click()
  await page.getByRole('radio', { name: '支付宝' }).click()
  // Holds the answer that would lead on to Alipay, so the sheet can be closed while the payment is
  // being prepared.
  const release = holdAnswer('post', '/myBill/alipay')
  await button('立即付款').click()
  userGoesBack()
  await release()
  expect(page.getByText('确认付款').query()).toBeNull()
  await expect.element(button('提前还款')).toBeVisible()
})

// The servers may send no data at all, or an object with both bills null. Both must give an empty
// month and not an error.
test.for([null, { myBill: null, otherBill: null }])('where the servers have %o there is nothing to pay', async data => {
  await trouble('/myBill/queryBill', { body: { code: 0, data } })
  await openApp(myBills, 'property')
  await shows(nameOf(thisMonth))
  await shows('本期账单无需还款')
  await shows('0笔订单')
})

test('a bill whose state could not be read can be asked for again', async () => {
  await owes(lastMonth)
  await openApp(myBills, 'property')
  // Set after the overview has loaded, so the failure meets the page of details.
  await trouble('/myBill/queryBillState', { body: { code: 1, err: '系统繁忙' } })
  await text('账单详情').click()
  await said('系统繁忙')
  await trouble('/myBill/queryBillState')
  await page.top().getByRole('button', { name: '重新加载' }).click()
  await expect.element(page.top().getByRole('button', { name: '账单确认无误' })).toBeVisible()
})

test('a bill is confirmed also where the servers refuse its month', async () => {
  await owes(lastMonth)
  await openApp(myBills, 'property')
  await text('账单详情').click()
  // The bill stays refused to the end, also after the page is opened anew from its address.
  // Confirming and the step that follows must therefore manage without its contents.
  await trouble('/myBill/queryBill', { body: { code: 1, err: '系统繁忙' } })
  const { address } = topPage.value!
  await openApp(`/${address}`, 'property')
  await page.top().getByRole('button', { name: '账单确认无误' }).click()
  await answer('确认')
  await said('确认成功')
  await expect.element(page.top().getByRole('button', { name: '去付款' })).toBeVisible()
})

test('an amount that has changed meanwhile is not paid, and is shown as it is now', async () => {
  await owes(thisMonth)
  await openApp(myBills, 'property')
  await button('提前还款').click()
  await page.getByRole('radio', { name: '线下付款' }).click()
  // The sheet was opened with 30. This puts two orders on the bill, 30 + 60, so submitting the old
  // amount is refused and the sheet then shows 90.
  await owes(thisMonth, thisMonth)
  await button('确定').click()
  await said('账单金额已更新，请刷新后重试')
  await expect.element(page.getByText('￥90')).toBeVisible()
  expect(await repaid()).toEqual([])
})

test('an order that is cancelled leaves its bill', async () => {
  const [orderNo] = await owes(thisMonth, thisMonth)
  await atServers((world, orderNo) => {
    // Puts the first order, of 30, into a state in which its page offers to cancel it. What
    // remains on the bill is the second one, of 60.
    world.of<MallOrder[]>('mallOrders').find(order => order.orderNo === orderNo)!.orderState = 1
  }, orderNo)
  await openApp(myBills, 'property')
  await text('账单详情').click()
  await text(`订单号:${orderNo}`).click()
  await button('取消订单').click()
  await answer('确认')
  await said('取消成功')
  userGoesBack()
  await shows(/账单合计：￥60/)
  await expect.element(text(`订单号:${orderNo}`)).not.toBeInTheDocument()
})

test('quick steps through the months end with the bill of the month that is shown', async () => {
  const before = monthAfter(lastMonth, -1)
  await owes(lastMonth, before)
  await openApp(myBills, 'property')
  await shows('30')
  // Holds the answer for the earlier month. The step back to last month overtakes it, and when it
  // arrives late the page must still show last month's 30 and not the 60 of the month before.
  const release = holdAnswer('post', '/myBill/queryBill')
  await page
    .top()
    .getByRole('button', { name: `${Number(before.slice(5))}月`, exact: true })
    .click()
  await page
    .top()
    .getByRole('button', { name: `${Number(lastMonth.slice(5))}月`, exact: true })
    .click()
  await shows('账单确认无误')
  await release()
  await shows(nameOf(lastMonth))
  await shows('30')
  expect(text('已结清').query()).toBeNull()
})

test('an administrator also pays for a colleague; an order that was deleted opens nothing', async () => {
  const [orderNo, others] = await owes(thisMonth, thisMonth)
  await atServers((world, others) => {
    // Hands the second order, of 60, to user 8, so the same company has two holders with a bill
    // each.
    Object.assign(
      world.of<MallOrder[]>('mallOrders').find(order => order.orderNo === others)!,
      { userId: 8 },
    )
  }, others)
  await openApp(myBills, 'property')
  const colleague = page.top().getByRole('region', { name: '郑主管的账单' })
  await expect.element(colleague).toHaveTextContent('郑主管的当前待还（元）60')
  await colleague.getByText('提前还款').click()
  await expect.element(page.getByText('￥60')).toBeVisible()
  userGoesBack()

  await page.top().getByRole('region', { name: '我的账单' }).getByText('账单详情').click()
  await expect.element(text(`订单号:${orderNo}`)).toBeVisible()
  // The order is deleted after the list was shown, so it can still be tapped. The app must tell
  // what happened and leave the stack at its two pages.
  await atServers((world, orderNo) => {
    world.of<MallOrder[]>('mallOrders').find(order => order.orderNo === orderNo)!.orderState = 7
  }, orderNo)
  await text(`订单号:${orderNo}`).click()
  await said('该订单已删除')
  expect(pageStack).toHaveLength(2)
})

test('an agent sees the bills of one customer, whatever answer comes late', async () => {
  await openApp('/pages/common/bills/billsCustomer', 'agent')
  const tab = (name: RegExp) => page.top().getByRole('tab', { name })
  await tab(/^待付款/).click()
  await expect.element(text('万家物业').first()).toBeVisible()
  const [all] = await sentTo('/customBill/billStatis')
  expect(all.body).toEqual({ propertyId: '' })

  // Holds the page of paid bills for all customers. By the time it is released, one customer and
  // the other tab are chosen, so its entries must not appear.
  const release = holdAnswer('post', '/customBill/propertyBillPage')
  await tab(/^已付款/).click()
  await text('全部客户').click()
  await page.top().getByRole('button', { name: '绿城服务' }).click()
  await tab(/^待付款/).click()
  await release()
  // A single match could be the chosen customer's name in the filter, so more than one is needed
  // to know that the list itself has arrived.
  await eventually(() => expect(page.top().getByText('绿城服务').elements().length).toBeGreaterThan(1))
  expect(text('万家物业').query()).toBeNull()
  await page
    .top()
    .getByRole('button', { name: /^绿城服务 ?待付款/ })
    .first()
    .click()
  await page
    .top()
    .getByRole('button', { name: /^订单号：/ })
    .first()
    .click()
  await eventually(() => expect(topPage.value?.query.type).toBe('customer'))
})

test('a bill that could not be loaded is asked for again', async () => {
  await owes(lastMonth)
  await trouble('/myBill/queryBill', { body: { code: 1, err: '系统繁忙' } })
  await openApp(myBills, 'property')
  await said('系统繁忙')
  openPage('/pages/common/bills/introduce')
  await shows('月结账单说明')
  // The failure is lifted while another page covers the bills. Coming back is then enough to load
  // them, without a button being pressed.
  await trouble('/myBill/queryBill')
  userGoesBack()
  await shows(nameOf(lastMonth))
  await shows('账单确认无误')
})
