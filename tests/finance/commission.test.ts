// Commission on its way from the terms that are agreed on for a customer to the payment, past everybody who has a say in it.
import { afterEach, expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import type { Sale } from '../../sandbox/finance/sales'
import { goBack, openPage, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { addPicture, fillAlbum } from '../support/album'
import { answerDoubt, lose } from '../support/lostAnswer'
import {
  answered,
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  people,
  said,
  sentTo,
  trouble,
} from '../support/app'

/**
 * Every page opened here lies below this path. It starts with a slash, as openApp and openPage are
 * given it; topPage holds paths without one.
 */
const folder = '/pages/common/marketingExpenses'
const finance = 10
// Takes back what was spied on or replaced during a test, also when that test failed halfway, so
// that the next one starts with the real functions.
afterEach(() => vi.restoreAllMocks())

/**
 * Searches the top page alone, since the pages below it stay on the stack and may hold the same
 * words. The locator is bound to the page that is on top when this is called, so call it anew
 * after each change of page instead of keeping the result.
 */
const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
/**
 * The dialog is looked for in the whole document, not in the top page as the other helpers do.
 */
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
/**
 * Waits until that many pages are left on the stack. openApp starts with one, so closed(1) after a
 * form was sent means that the form has gone and the list is back.
 */
const closed = (depth: number) => eventually(() => expect(pageStack).toHaveLength(depth))
/**
 * Cuts off the leading slash before comparing: 'expenses/addexpenses' is awaited as
 * 'pages/common/marketingExpenses/expenses/addexpenses'.
 */
const at = (path: string) => eventually(() => expect(topPage.value!.path).toBe(`${folder}/${path}`.slice(1)))
const choose = (name: string) => page.top().getByRole('radio', { name, exact: true }).click()

/** What stands beside a label, wherever the page has it. */
const valuesOf = (label: string) =>
  text(label)
    .elements()
    .map(name => name.nextElementSibling!.textContent)

/**
 * Names just those fields of a bill that are read here. The interface checks nothing while the
 * tests run: a field that the servers call otherwise is simply undefined.
 */
interface Bill {
  orderState: number
  marketingNo: string
  customList: { customActualAmount: number; mallOrderList: object[] }[]
  userAccount: { theoryAmount: number; actualAmount: number }
  paymentList: { paymentAmount: number }[]
  processList: { operationTheme: number; picS?: object[] }[]
}
/**
 * Takes the entry at index 0, so it relies on the newest bill standing first at the servers.
 */
const latestBill = () => atServers(world => world.of<Bill[]>('marketingBills')[0])

/**
 * Takes one step of a bill or an application for customers as the given person, starting afresh
 * from the list. The first row that offers the action is used, so the record that is meant has to
 * be the first one waiting for it. `more` runs between the choice and the sending, for what a
 * decision asks in addition, such as a reason or a picture. At the end the form is closed, and the
 * next step can follow directly.
 */
async function decide(
  who: keyof typeof people | number,
  list: string,
  action: string,
  decision: string,
  more?: () => Promise<unknown>,
) {
  await openApp(`${folder}/${list}`, who)
  await button(action).first().click()
  await choose(decision)
  await more?.()
  await button('提交').click()
  await confirm()
  await said('操作成功')
  await closed(1)
}
/**
 * Shows that the person finds the record in the inbox and that it opens with its history. Nothing
 * is decided here; the record stays open until the next openApp.
 */
async function openFromInbox(who: keyof typeof people | number, name: RegExp) {
  await openApp('/pages/common/handle/handle', who)
  await button(name).first().click()
  await expect.element(text('操作记录')).toBeVisible()
}

/** Claims commission for the first lines of a site's orders for which that can be done. */
async function pickClaim(site: string, lines: number) {
  // The customer comes first, then the orders: the lines offered afterwards are those of the terms
  // picked here. It expects the form on top and leaves it there, for a new bill as well as for one
  // that is mended.
  await text('客户').click()
  const terms = page.top().getByText(site, { exact: true }).first()
  await expect.element(terms).toBeVisible()
  // The name of the site and the radio are separate elements of one card. So the way goes from the
  // name up to its card and down again to the radio, which keeps the neighbouring cards out of it.
  await page.elementLocator(terms.element().closest('.card')!).getByRole('radio').last().click()
  await button('确定').click()
  await text('点击此处添加订单信息~').click()
  // Ticks the checkboxes from the top: with 3 lines those at 0, 1 and 2. They have to be unticked
  // before, as a click on a ticked one would take it away.
  for (let nth = 0; nth < lines; nth++) await page.top().getByRole('checkbox').nth(nth).click()
  await button('确定').click()
}
/**
 * Begins at the list instead of the form, so that two pages are on the stack and closed(1) can
 * tell that the bill was sent.
 */
async function claim(site: string, lines: number) {
  await openApp(`${folder}/expenses`, 'agent')
  await button('+单据').click()
  await pickClaim(site, lines)
  await at('expenses/addexpenses')
}
/**
 * A click on the radio is enough to take the payee over; unlike the companies' page there is
 * nothing to send here.
 */
async function addPayee() {
  await button('添加个人收款信息').click()
  await page.top().getByRole('radio').first().click()
}
/**
 * Adds the nth pair of paying and receiving company, and returns only when the amounts have been
 * calculated again. Without a payee no payments are worked out, so call addPayee first where they
 * matter.
 */
async function addLeg(nth: number) {
  await button('添加公司方收付款信息').click()
  await page.top().getByRole('radio').nth(nth).click()
  await button('提交').click()
  await at('expenses/addexpenses')
  // Nothing is sent with amounts of before.
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
}

test('terms for a site are proposed, refused, mended and confirmed; then commission can be claimed on them', async () => {
  await openApp(`${folder}/customers`, 'agent')
  await button('+客户').click()
  await text('站点名称').click()
  await page
    .top()
    .getByRole('checkbox', { name: /湖滨银泰/ })
    .click()
  await page
    .top()
    .getByRole('checkbox', { name: /武林广场地铁站/ })
    .click()
  // Looking again changes neither the mark nor what is handed over.
  await userEvent.click(page.top().getByRole('searchbox'))
  // Leaves the search box, so that the list has both gained and lost the focus of the search
  // before the mark is looked at.
  await userEvent.tab()
  // Two sites were clicked one after the other, and the second click has replaced the first mark.
  // The click that follows returns to 湖滨银泰, which is the site found at the servers in the end.
  await expect.element(page.top().getByRole('checkbox', { checked: true })).toHaveTextContent('武林广场地铁站')
  await page
    .top()
    .getByRole('checkbox', { name: /湖滨银泰/ })
    .click()
  await button('确定').click()
  await text('方式').click()
  await text('单箱/单台').click()
  await text('扣除方式').click()
  await text('扣除费率').click()
  await page.top().getByPlaceholder('请输入费率').fill('6')
  await text('点击此处设置商品~').click()
  await page
    .top()
    .getByRole('checkbox', { name: /抽取式擦手纸/ })
    .click()
  await page
    .top()
    .getByRole('checkbox', { name: /大盘卷纸/ })
    .click()
  await button('已选商品').click()
  await button('移除抽取式擦手纸').click()
  // Not awaited here; the expectation below repeats until the list of goods is back on top. There
  // the removed article must have lost its mark, too.
  void userGoesBack()
  await expect.element(page.top().getByRole('checkbox', { name: /抽取式擦手纸/ })).not.toBeChecked()
  await button('保存').click()
  await button('提交').click()
  await said('【大盘卷纸】提成不能为空')
  // Zero is told the same as an empty field, while a negative number gets the message about the
  // range. Both are typed into the same field, so each round also shows that the message before
  // did not block the form.
  for (const [typed, told] of [
    ['0', '【大盘卷纸】提成不能为空'],
    ['-3', '大盘卷纸提成应为不小于0的数字，最多2位小数'],
  ]) {
    await page.top().getByPlaceholder('请输入提成').fill(typed)
    await button('提交').click()
    await said(told)
  }
  await page.top().getByPlaceholder('请输入提成').fill('2.5')
  // What was meant in yuan is no rate.
  await text('扣除方式').first().click()
  await text('扣除金额').click()
  await page.top().getByPlaceholder('请输入金额').fill('500')
  // Switching back to a rate keeps the 500 from the amount in the field. It has to be checked
  // against the new meaning, or a deduction of 500% would go out.
  await text('扣除方式').first().click()
  await text('扣除费率').click()
  await button('提交').click()
  await said('扣除费率不能大于100%')
  await page.top().getByPlaceholder('请输入费率').fill('6')
  await button('提交').click()
  await confirm()
  await closed(1)

  await openFromInbox('auditor', /^提成客户 - 湖滨银泰/)
  // The reason typed here is what the agent has to see when the form is opened again below.
  await decide('auditor', 'customers', '审核', '审核驳回', () => page.top().getByRole('textbox').fill('费率过高'))
  // A commission of nothing was never meant, also when it comes from the servers.
  await atServers(world => {
    // Changes the stored record itself, and to the number 0, whereas the form sends strings. The
    // form has to treat both alike when it loads the record.
    const [{ customers }] = world.of<{ customers: { spuDetails: { moneyOrRate: unknown }[] }[] }[]>('customerOrders')
    customers[0].spuDetails[0].moneyOrRate = 0
  })
  await openApp(`${folder}/customers`, 'agent')
  await button('修改再提交').first().click()
  await expect.element(text('费率过高')).toBeVisible()
  await button('提交').click()
  await said('【大盘卷纸】提成不能为空')
  await page.top().getByPlaceholder('请输入提成').fill('2.5')
  // Another rate than the 6 of the first attempt, so that the record at the end shows whether the
  // mended one has arrived.
  await page.top().getByPlaceholder('请输入费率').fill('5')
  await button('提交').click()
  await confirm()
  await closed(1)
  // Two people have to agree, in this order: finance gets its button 确认 on what the auditor has
  // passed.
  await decide('auditor', 'customers', '审核', '审核通过')
  await decide(finance, 'customers', '确认', '确认通过')

  await openApp(`${folder}/expenses/siteList`, 'agent')
  await expect.element(text('湖滨银泰').first()).toBeVisible()
  const [order] = await atServers(world => world.of<{ customers: object[] }[]>('customerOrders'))
  // Objects may hold more than is named here, but the arrays must have just as many entries. So
  // the single entry in spuDetails also proves that the article removed above was not sent.
  expect(order).toMatchObject({
    orderState: 3,
    customers: [{ districtId: 103, deductProportion: '5', spuDetails: [{ spuNo: 'SPU1', moneyOrRate: '2.5' }] }],
  })
})

test('commission is claimed on orders, refused, mended, confirmed and paid with vouchers, to the cent', async () => {
  await claim('武林广场地铁站', 3)
  await addPayee()
  await addLeg(0)
  await addLeg(1)
  await button('提交').click()
  await confirm()
  await said('操作成功')
  await closed(1)

  await openFromInbox('auditor', /^提成单据 - 武林广场地铁站/)
  await decide('auditor', 'expenses', '审核', '审核驳回', () => page.top().getByRole('textbox').fill('订单有误'))
  const { marketingNo } = await latestBill()
  // The request carries the number of the bill under the name orderNo.
  expect((await sentTo('/marketingOrder/auditMarketingOrder'))[0].body).toMatchObject({ orderNo: marketingNo })

  await openApp(`${folder}/expenses`, 'agent')
  await button('修改再提交').first().click()
  // One of the three lines goes, which leaves two, and the amounts are calculated anew. They may
  // be read only after the mark for outdated ones has gone.
  await button(/^移除XS/)
    .first()
    .click()
  await expect.element(text('明细（2）')).toBeVisible()
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
  // The label stands twice: first at the customer's part, then at the sum of the bill. Both are
  // read before sending, because the form closes afterwards.
  const [own, whole] = valuesOf('实际提成(元)')
  const paid = valuesOf('付款金额')
  await button('提交').click()
  await confirm()
  await said('操作成功')
  await closed(1)
  const { customList, userAccount, paymentList } = await latestBill()
  // What was shown is compared as text with the stored numbers, so even a rounding in the display
  // would be noticed. With a single customer its part and the whole have to be the same.
  expect([own, whole]).toEqual([String(customList[0].customActualAmount), String(userAccount.actualAmount)])
  expect(own).toBe(whole)
  expect(paid).toEqual(paymentList.map(({ paymentAmount }) => String(paymentAmount)))

  await decide('auditor', 'expenses', '审核', '审核通过')
  await decide(finance, 'expenses', '确认', '确认办理')
  fillAlbum()
  await decide(finance, 'expenses', '付款', '付款确认', async () => {
    await addPicture()
    await expect.element(button('删除照片')).toBeVisible()
  })
  const bill = await latestBill()
  // One entry for each step, oldest first: claimed, refused, sent again, passed by the auditor,
  // confirmed by finance, paid. The bill keeps its history when it is mended; a new bill in its
  // place would start with a single entry.
  expect(bill.processList.map(({ operationTheme }) => operationTheme)).toEqual([0, 4, 0, 1, 2, 3])
  expect(bill.processList.at(-1)!.picS).toHaveLength(1)
})

test('who has lost the answer to a claim finds it among the others', async () => {
  const claims = () => atServers(world => world.of<Bill[]>('marketingBills').length)
  // Counted before anything is claimed, so the check at the end does not depend on how many bills
  // the sandbox starts with.
  const before = await claims()
  await claim('武林广场地铁站', 1)
  await addPayee()
  await addLeg(0)
  // Used twice: lose runs it for the attempt whose answer goes missing, and then it is run again
  // as somebody would who believes that nothing was sent.
  const submit = async () => {
    await button('提交').click()
    await confirm()
  }
  await lose('/marketingOrder/marketingOrderSubmit', submit)
  await submit()
  await answerDoubt('先核对')
  await at('expenses')
  // One more, neither none nor two: the first attempt did reach the servers, and choosing to check
  // first kept the second from being sent.
  expect(await claims()).toBe(before + 1)
})

test('a bill that came back is no new one where the servers tell its number alone', async () => {
  const bill = await atServers(world => world.of<Bill[]>('marketingBills').find(({ orderState }) => orderState === -1)!)
  // The record arrives without its id, so marketingNo is all the form has to recognise a stored
  // bill by.
  await trouble('/marketingOrder/marketingOrderScan', { body: { code: 0, data: { ...bill, id: undefined } } })
  await openApp(`${folder}/expenses`, 'agent')
  const path = '/marketingOrder/marketingOrderSubmit'
  openPage(`${folder}/expenses/editExpensess`, { marketingNo: bill.marketingNo })
  await trouble(path, { lost: true })
  // A bill that exists already can be sent twice without becoming two. So, other than with a new
  // claim, the second attempt goes out without a question about the lost answer: the requests grow
  // from 1 to 2.
  for (let times = 1; times <= 2; times++) {
    await button('提交').click()
    await confirm()
    // The request has to be counted and its failure dealt with before the next round, or the
    // second click could fall into the first attempt.
    await eventually(async () => expect(await sentTo(path)).toHaveLength(times))
    await answered()
  }
})

test('what a colleague has claimed meanwhile is named and no longer chosen, unless the bill had it before', async () => {
  const marketingNo = await atServers(
    world => world.of<Bill[]>('marketingBills').find(({ orderState }) => orderState === -1)!.marketingNo,
  )
  await openApp(`${folder}/expenses/editExpensess?marketingNo=${marketingNo}`, 'agent')
  const pick = text('点击此处添加订单信息~')
  await pick.click()
  const chosen = button('已选择销售订单')
  // Waits for a number above zero. The text is read once on the next line, without repeating, and
  // would otherwise be that of a page still loading.
  await expect.element(chosen).toHaveTextContent(/[1-9]/)
  const own = chosen.element().textContent!
  // Adds one line to those of the bill: if 2 were chosen, 3 have to be shown when the page is
  // opened again.
  await page.top().getByRole('checkbox', { checked: false }).first().click()
  await button('确定').click()
  // What was chosen the last time is not the bill's yet.
  await at('expenses/editExpensess')
  await pick.click()
  await expect.element(chosen).toHaveTextContent(String(Number(own) + 1))
  // Puts a colleague's bill on the servers that holds every line in the books, those of the open
  // bill included. So all chosen lines are taken now, and what keeps some of them is that they
  // belonged to this bill before.
  await atServers(world => {
    const sold = [...world.of<Map<string, Sale>>('books').values()]
    const mallOrderList = sold.map(({ lines }) => ({ orderDetailOutputList: lines }))
    world.of<object[]>('marketingBills').push({ orderState: 1, customList: [{ mallOrderList }] })
  })
  await button('确定').click()
  // The pattern allows no 、 between the words, so exactly one order may be named. A longer list
  // would mean that the bill's own orders were counted as taken.
  await expect.element(page.getByText(/^订单[^、]+不可申请提成，已取消选择$/)).toBeVisible()
  await confirm()
  // Back to the number from the start: the line added above is gone, the bill's own ones are still
  // chosen.
  await expect.element(chosen).toHaveTextContent(own)
})

test('late and missing amounts bring nothing back that was removed, and a bill is sent only with its own', async () => {
  await claim('武林广场地铁站', 2)
  await addPayee()
  for (const nth of [0, 1, 2]) await addLeg(nth)
  await expect.element(text('付款金额').nth(2)).toBeVisible()
  const asked = async () => (await sentTo('/marketingOrder/getPaymentByActualAmount')).length
  const before = await asked()
  // Holds back the answer to the next calculation. It will belong to the bill with two companies
  // left, and is let through when there is only one.
  const arrive = holdAnswer('post', '/marketingOrder/getPaymentByActualAmount')
  await button('移除浙江洁云设备服务有限公司').click()
  await expect.element(text('（待更新）').first()).toBeVisible()
  // The held request must be on its way before the second company is removed. Otherwise both
  // removals could end in one request, and no late answer would be there to test.
  await eventually(async () => expect(await asked()).toBe(before + 1))
  await button('移除杭州云聘人力资源有限公司').click()
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
  await arrive()
  // The late answer still lists the company removed second. Had it been taken over, two payers
  // would be shown here.
  expect(valuesOf('付款方')).toEqual(['上海灵工信息科技有限公司'])

  const url = '/marketingOrder/getTheoryAmountByMarketingGoodsDetails'
  await trouble(url, { body: { code: 1, err: '系统繁忙' } })
  await button(/^移除XS/)
    .first()
    .click()
  await said('系统繁忙')
  // The line is gone although its amounts could not be calculated: a failure does not undo the
  // removal, it merely leaves the amounts outdated, and sending is refused until they are renewed.
  await expect.element(text('明细（1）')).toBeVisible()
  await button('提交').click()
  await said('提成金额尚未更新，请重新计算')
  // An answer that claims success but brings no amounts has to count as a failure, too.
  await trouble(url, { body: { code: 0, data: null } })
  await button('重新加载').click()
  await said('提成金额计算失败')
  // Ends the trouble for this address. The callback gets the address as an argument instead of
  // reaching for the variable outside.
  await atServers((world, url) => void delete world.trouble[url], url)
  await button('重新加载').click()
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
  await button('提交').click()
  await confirm()
  await said('操作成功')
  const { customList, userAccount } = await latestBill()
  expect(customList[0].mallOrderList).toHaveLength(1)
  expect(userAccount.actualAmount).toBe(customList[0].customActualAmount)
})

test('terms and companies count once in a bill; who gets the money can be entered on the way', async () => {
  await claim('武林广场地铁站', 1)
  await text('客户').click()
  await expect.element(page.top().getByRole('radio', { checked: true })).toBeVisible()
  await button('确定').click()
  await said('此客户数据已被选择使用')
  await addLeg(0)
  // The same pair once more: the form comes back, but the pair is refused, and one payer remains.
  await addLeg(0)
  await said('不可重复添加相同收付款信息')
  expect(valuesOf('付款方')).toHaveLength(1)

  await button('添加个人收款信息').click()
  await button('添加收款信息').click()
  await page.top().getByRole('textbox').nth(0).fill('何经理')
  await page.top().getByRole('textbox').nth(1).fill('杭州银行')
  // The account number is still missing, so this is refused and the page stays open with what was
  // typed.
  await button('确定').click()
  await said('请输入银行账号')
  await page.top().getByRole('textbox').nth(2).fill('6214 01')
  await button('确定').click()
  await said('操作成功')
  // A new account is not picked by itself; it takes the click below to bring it into the bill.
  await expect.element(page.top().getByRole('radio', { name: /杭州银行/ })).not.toBeChecked()
  await button('移除李代理').click()
  await confirm()
  await said('操作成功')
  await expect.element(text('李代理')).not.toBeInTheDocument()
  await page
    .top()
    .getByRole('radio', { name: /杭州银行/ })
    .click()
  await expect.element(text('6214 01')).toBeVisible()
  await button('添加个人收款信息').click()
  await button('移除何经理').first().click()
  // An account can be deleted while the bill does not use it, as 李代理 above, but not after it was
  // picked.
  await said('当前单据正在使用此账户，无法删除')
  goBack()
  // Only now is there somebody for whom the companies pay.
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
  // Index 0 is the first company's payment, index 1 the commission of the whole bill. The company
  // pays more than the payee receives.
  expect(Number(valuesOf('付款金额')[0])).toBeGreaterThan(Number(valuesOf('实际提成(元)')[1]))
})

test('a bill without orders has no amounts yet, and nothing of a claim outlives its terms', async () => {
  const totals = '/marketingOrder/getTotalTheoryAmount'
  await trouble(totals, { body: { code: 0, data: { theoryAmount: null, actualAmount: null } } })
  await openApp(`${folder}/expenses/addexpenses`, 'agent')
  await addPayee()
  // Without orders there is no customer's part, so the label stands once, and missing amounts are
  // shown as nothing instead of 0 or null.
  await eventually(() => expect(valuesOf('实际提成(元)')).toEqual(['']))
  await expect.element(text('（待更新）')).not.toBeInTheDocument()

  const marketingNo = await atServers((world, url) => {
    delete world.trouble[url]
    const bill = world.of<Bill[]>('marketingBills').find(({ orderState }) => orderState === -1)!
    // Marks the claim that is in the bill now, to recognise it if anything of it is sent along
    // after the terms are changed.
    Object.assign(bill.customList[0], { rowNo: 'A' })
    return bill.marketingNo
  }, totals)
  await openApp(`${folder}/expenses/editExpensess?marketingNo=${marketingNo}`, 'agent')
  await pickClaim('武林广场地铁站', 1)
  await expect.element(text('（待更新）')).not.toBeInTheDocument()
  // Takes the last request, the one made after the new terms and their order were chosen. Exactly
  // one claim may be in it, and without the mark.
  const [{ body }] = (await sentTo<{ marketingAmountOutputList: object[] }>(totals)).slice(-1)
  expect(body.marketingAmountOutputList).toEqual([expect.not.objectContaining({ rowNo: 'A' })])

  // What is added to a folded section comes into sight.
  await button('收起').first().click()
  await button('添加提成信息').click()
  await expect.element(text('客户').nth(1)).toBeInViewport()
})

// Both forms fetch the record they are to change. Were one shown empty after a failure, sending it
// could overwrite the stored record. The address below carries the keys of both, so one line opens
// either form.
test.each([
  ['customers/editCustomers', '/marketingCustermer/lookDetails'],
  ['expenses/editExpensess', '/marketingOrder/marketingOrderScan'],
])('%s sends nothing in place of a record that has not arrived', async (path, url) => {
  await trouble(url, { body: { code: 1, err: '系统繁忙' } })
  await openApp(`${folder}/${path}?id=1&orderNo=A&marketingNo=A`, 'agent')
  await expect.element(text('重新加载')).toBeVisible()
  // Checked after the offer to load again has appeared; before that the button would be missing in
  // any case.
  await expect.element(button('提交')).not.toBeInTheDocument()
})

test('the sums by site belong to the rows below them, whatever is asked for meanwhile', async () => {
  // The sums for the unfiltered list are held back and arrive after the filter was set. They must
  // not be shown above the filtered rows.
  const arrive = holdAnswer('post', '/marketingBill/summary')
  await openApp(`${folder}/total`, 'agent')
  await button('筛选').click()
  await page.getByRole('checkbox', { name: '付款中' }).click()
  await page.getByRole('checkbox', { name: '待审核' }).click()
  await page.getByRole('textbox', { name: /最小金额/ }).fill('66')
  await page.getByRole('button', { name: '确定' }).click()
  await arrive()
  // Here the number stands before its label, the other way round than in valuesOf.
  const total = () => text('合计').element().previousElementSibling!.textContent
  await eventually(() => {
    // Adds whole cents, as sums of fractions drift: 0.1 + 0.2 gives 0.30000000000000004, but 10 +
    // 20 cents give 30.
    const cents = valuesOf('累计提成(元)：').reduce((sum, amount) => sum + Math.round(Number(amount) * 100), 0)
    // Without any rows the sums would agree at 0 and prove nothing.
    expect(cents).toBeGreaterThan(0)
    expect(Math.round(Number(total()) * 100)).toBe(cents)
  })
  const [{ body }] = (await sentTo('/marketingBill/pageList')).slice(-1)
  // The upper limit was left empty and is sent as an empty string; the lower one is sent as a
  // number although it was typed as text.
  expect(body).toMatchObject({ costMin: 66, costMax: '', orderStateS: [3, 0], name: '', page: 1, rows: 10 })
})
