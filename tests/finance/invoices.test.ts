// An invoice on its way from what a customer owes to the file, past everybody who has a say in it.
import { afterEach, expect, test, vi } from 'vitest'
import { goBack, pageStack, topPage, userGoesBack } from '@/framework/pages'
import { pinia } from '@/store'
import { useAccountReceivableStore } from '@/store/modules/accountReceivable'
import {
  atServers,
  eventually,
  holdAnswer,
  openApp,
  page,
  people,
  reloadApp,
  said,
  sentTo,
  trouble,
} from '../support/app'
import type { Sale } from '../../sandbox/finance/sales'
import { answerDoubt, lose } from '../support/lostAnswer'

afterEach(() => void vi.restoreAllMocks())

const folder = '/pages/common/paymentManage'
const finance = 10
const saler = 18
const text = (words: string | RegExp) => page.top().getByText(words, { exact: true })
const button = (name: string | RegExp) => page.top().getByRole('button', { name, exact: true })
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
/**
 * Counts the checkboxes of whatever page is on top, so on the details of a receivable it means a
 * line instead of a receivable.
 */
const receivable = (nth: number) => page.top().getByRole('checkbox').nth(nth)
const closed = (depth: number) => eventually(() => expect(pageStack).toHaveLength(depth))
const choose = (name: string) => page.top().getByRole('radio', { name, exact: true }).click()

/**
 * Reduces the application at index 0, the newest, to what the steps below change: its state, its
 * memo, the themes of its history in order, and how many lines it has.
 */
const latest = () =>
  atServers(world => {
    const [{ applyState, processOut, details, memo }] = world.of<
      {
        applyState: number
        processOut: { operationTheme: number }[]
        details: { taxTotalPrice: number }[]
        memo: string
      }[]
    >('applications')
    return { applyState, memo, themes: processOut.map(({ operationTheme }) => operationTheme), lines: details.length }
  })

/** Everything that a form asks for, with the customer's usual title. */
async function fillIn() {
  await fillHead()
  await nameLines()
}
/**
 * Choosing the category is what brings the customer's usual title into the form. Waiting for it
 * here keeps the next steps from overtaking the answer.
 */
async function fillHead() {
  await text('请选择发票日期').click()
  await page.getByRole('button', { name: '确认' }).click()
  await choose('销售增值税专用发票')
  await expect.element(text('武林广场地铁站运营管理有限公司')).toBeVisible()
}
async function nameLines() {
  // Goes from the last line to the first: with three lines the indexes are 2, 1 and 0.
  for (let lines = text('开票物品名称').elements().length; lines--;) {
    await text('开票物品名称').nth(lines).click()
    await text('卫生用纸').click()
    // Picking a name leads back to the form. The next round looks for its label in the top page,
    // so it has to wait until that is the form again.
    await eventually(() => expect(topPage.value!.path).toMatch(/invoiceOtherInfo$/))
  }
}

/**
 * Takes one step of an application as the given person. First it has to open from the inbox with
 * its history; then the list is opened afresh, so the form is the second page and closed(1) tells
 * that it was sent. A reason is filled in only if one is given.
 */
async function decide(who: keyof typeof people | number, action: string, decision: string, reason?: string) {
  await openApp('/pages/common/handle/handle', who)
  await page
    .top()
    .getByRole('button', { name: /^开票申请 - 武林广场/ })
    .click()
  await expect.element(text('操作记录')).toBeVisible()
  await openApp(`${folder}/invoiceManage`, who)
  await button(action).first().click()
  await choose(decision)
  if (reason) await page.top().getByRole('textbox').fill(reason)
  await button('提交').click()
  await confirm()
  await said('操作成功')
  await closed(1)
}

test('an invoice is asked for, refused, mended, passed by all and issued; each finds it in their inbox', async () => {
  await openApp(`${folder}/invoiceApplication`, saler)
  await button('去开票').first().click()
  await receivable(0).click()
  await receivable(1).click()
  await button('下一步').click()
  await fillIn()
  await button('提交').click()
  await confirm()
  await closed(1)
  // Two receivables were chosen, and together they have three lines, each of which goes into the
  // application.
  expect(await latest()).toMatchObject({ applyState: 0, themes: [0], lines: 3 })

  await decide('auditor', '去审核', '审核驳回', '请补充备注')

  await openApp('/pages/common/handle/handle', saler)
  // The entry in the applicant's inbox also tells how often the application was refused, once so
  // far.
  await expect.element(button(/^开票申请 - 武林广场.*1次审核不通过$/)).toBeVisible()
  await openApp(`${folder}/invoiceManage`, saler)
  await button('修改再提交').first().click()
  await expect.element(text('请补充备注')).toBeVisible()
  await expect.element(text('武林广场地铁站运营管理有限公司')).toBeVisible()
  await page.top().getByPlaceholder('请输入备注信息').fill('随货寄出')
  await button('修改并提交').click()
  await confirm()
  await said('操作成功')
  await closed(1)
  // The same application went on: the refusal and the second sending were added to its history,
  // and nothing of the first attempt was dropped.
  expect(await latest()).toMatchObject({ applyState: 0, memo: '随货寄出', themes: [0, 5, 7] })

  await decide('auditor', '去审核', '审核通过')
  await decide(finance, '开票确认', '确认办理')
  // The invoice is issued outside the app, so this step is made to happen at the servers. It has
  // to concern one application, the one confirmed above.
  expect(await atServers(world => world.happen('the office issues invoices'))).toBe(1)
  expect(await latest()).toMatchObject({ applyState: 3, themes: [0, 5, 7, 1, 2, 8, 3] })

  // The agent has decided nothing here and finds the application under the tab for copies,
  // together with the file of the invoice.
  await openApp('/pages/common/handle/handle', 'agent')
  await page
    .top()
    .getByRole('tab', { name: /抄送我/ })
    .click()
  await page
    .top()
    .getByRole('button', { name: /^开票申请 - 武林广场/ })
    .click()
  await expect.element(button(/^电子发票.*pdf$/)).toBeVisible()
  expect(topPage.value!.query.state).toBe('2')
})

test('an application whose answer was lost is not sent again unasked', async () => {
  await openApp(`${folder}/invoiceApplication`, saler)
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  await fillIn()
  async function send() {
    await button('提交').click()
    await confirm()
  }
  // The first attempt reaches the servers and only its answer is lost. The second one has to ask
  // before it sends anything.
  await lose('/invoice/addOrUpDate', send)
  await send()
  await answerDoubt('先核对')
  await expect.element(page.top().getByRole('article').first()).toHaveTextContent('武林广场地铁站运营管理有限公司')
  expect(topPage.value!.path).toMatch(/invoiceManage$/)
  // Still one request after two attempts, so the customer is not invoiced twice.
  expect(await sentTo('/invoice/addOrUpDate')).toHaveLength(1)
})

test('amounts are exact on the way from the line to the servers', async () => {
  // Replaces the lines of an order before the app is opened, so the page gets them with its first
  // answer. Sums with 0.1 easily show rounding errors, as it has no exact binary form; 1234.56 +
  // 0.1 must reach the servers as 1234.66.
  await atServers(world => {
    const order = world
      .of<{ districtId: number; orderState: number; orderDetailOutput: { price: number; count: number }[] }[]>(
        'mallOrders',
      )
      .find(({ districtId, orderState }) => districtId === 101 && orderState === 5)!
    const [line] = order.orderDetailOutput
    order.orderDetailOutput = [
      { ...line, price: 1234.56, count: 1 },
      { ...line, price: 0.1, count: 1 },
    ]
  })
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await page.top().getByText('1,234.66').first().click()
  await expect.element(text('￥1,234.66')).toBeVisible()
  await button('下一步').click()
  await fillIn()
  await button('提交').click()
  await confirm()
  await closed(1)
  const [{ body }] = await sentTo('/invoice/addOrUpDate')
  expect(body).toMatchObject({ invoiceMoney: 1234.66, invoiceCount: 2 })
})

test('of a receivable single lines can be taken, and what is chosen can be looked through', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('应收单详情').first().click()
  // This is a line of the receivable now. All were chosen together with the receivable, so the
  // click takes one away, and the receivable is left partly chosen.
  await receivable(0).click()
  await button('确定').click()
  await closed(2)
  await expect.element(receivable(0)).toHaveAttribute('aria-checked', 'mixed')
  // A click on a receivable that is partly chosen completes it instead of clearing it.
  await receivable(0).click()
  await expect.element(receivable(0)).toHaveAttribute('aria-checked', 'true')
  await receivable(1).click()
  await button('已选应收单').click()
  await closed(3)
  await receivable(0).click()
  await confirm()
  await expect.element(page.top().getByRole('checkbox')).toHaveLength(1)
  // When nothing is left, the page closes by itself, and without a receivable there is no way on.
  await page.top().getByRole('button', { name: '清空' }).click()
  await confirm()
  await closed(2)
  await expect.element(button('下一步')).toBeDisabled()
})

test('a reload before the last step leads back to what can be chosen', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  await closed(3)
  // Empties what was chosen before the app starts again, so that the last step has nothing to work
  // with and must lead back to the choice.
  useAccountReceivableStore(pinia).$reset()
  reloadApp()
  await receivable(0).click()
  await button('下一步').click()
  await expect.element(text('请选择发票日期')).toBeVisible()
})

test('what a colleague has applied for meanwhile is named and no longer chosen; the rest stays, listed or not', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  for (const nth of [0, 1, 2]) await receivable(nth).click()
  const chosen = useAccountReceivableStore(pinia)
  // Names the three in the order they were clicked, by what will happen to each: wholly applied
  // for, left alone, applied for in one line.
  const [taken, kept, partly] = chosen.checkReceivables.map(({ receivableNo }) => receivableNo)
  await button('下一步').click()
  await closed(3)
  await atServers(
    (world, [taken, kept, partly]) => {
      const books = [...world.of<Map<string, Sale>>('books').values()]
      for (const line of books.find(sale => sale.receivableNo === taken)!.lines) line.applied = 1
      books.find(sale => sale.receivableNo === partly)!.lines[0].applied = 1
      // Only the search still finds this one.
      books.find(sale => sale.receivableNo === kept)!.transferred = true
    },
    [taken, kept, partly],
  )
  userGoesBack()
  await button('下一步').click()
  // A receivable of which a single line was taken is named as well, and it is dropped whole, not
  // just by that line.
  await expect.element(page.getByText(`应收单${taken}、${partly}已有变动，请重新选择`)).toBeVisible()
  // The third one is no longer in the list but still open, so missing there must not count as
  // taken.
  expect(chosen.checkReceivables.map(({ receivableNo }) => receivableNo)).toEqual([kept])
  await page.getByRole('button', { name: '确定' }).click()
  await button('下一步').click()
  await closed(3)
})

test('another name on the invoice needs an entry in the books first', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  await fillIn()
  await text('武林广场地铁站运营管理有限公司').click()
  await page.top().getByText('杭州城市服务集团有限公司').click()
  // The same category again changes nothing.
  await choose('销售增值税专用发票')
  await button('提交').click()
  await expect.element(page.getByText(/应收转销后再进行提交/)).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()
  // The message alone would not do: nothing may have reached the servers before the receivable is
  // in the other name.
  expect(await sentTo('/invoice/addOrUpDate')).toEqual([])
  // Once the books have been changed, the same form can be sent without filling in anything again.
  await atServers(world => void world.happen('the bookkeepers transfer receivables'))
  await button('提交').click()
  await confirm()
  await closed(1)
  expect((await sentTo('/invoice/addOrUpDate'))[0].body).toMatchObject({ invoiceName: '杭州城市服务集团有限公司' })
})

test('every line needs a name, and keeps it when it is deleted from the list', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  // Leaves the names of the lines out on purpose; the rest is complete, so the message can only be
  // about them.
  await fillHead()
  await button('提交').click()
  await said('开票明细中的开票物品名称不能为空')
  await nameLines()
  await text('开票物品名称').first().click()
  await button('移除卫生用纸').click()
  await confirm()
  await expect.element(button('移除卫生用纸')).not.toBeInTheDocument()
  goBack()
  await button('提交').click()
  await confirm()
  await closed(1)
  const [{ body }] = await sentTo<{ details: object[] }>('/invoice/addOrUpDate')
  // The line carries the name itself, so deleting the entry it was picked from takes nothing away
  // from it.
  expect(body.details[0]).toMatchObject({ makeInvoiceName: '卫生用纸' })
})

test('who owes more than a page holds is told how to find the rest', async () => {
  const rows = [{ id: 1, receivableNo: 'YS1', orderNo: 'DD1', orderDetails: [] }]
  // The servers count 21 but deliver one row. The hint has to name the rows that are shown, 1, not
  // the total.
  await trouble('/invoice/receivableOrderPage', { body: { code: 0, data: { page: 1, records: 21, rows } } })
  await openApp(`${folder}/invoiceApplication/chooseAccountsReceivable`, 'agent')
  await expect.element(text('仅显示前1条，其余应收单请通过搜索查找')).toBeVisible()
})

test('a title that comes late does not replace the one that was picked meanwhile', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  // Has to begin before the category is chosen, because that is when the usual title is asked for.
  // Its answer then arrives after another title was picked.
  const arrive = holdAnswer('post', '/invoice/invocieList')
  await choose('销售普通发票')
  await text('请选择开票信息').click()
  await page.top().getByText('杭州城市服务集团有限公司').click()
  await expect.element(text('杭州城市服务集团有限公司')).toBeVisible()
  await arrive()
  await expect.element(text('杭州城市服务集团有限公司')).toBeVisible()
})

test('a title that is corrected on the way is corrected in the form, too', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  await choose('销售增值税专用发票')
  await text('武林广场地铁站运营管理有限公司').click()
  await expect.element(button('编辑').first()).toBeVisible()
  // Another title has become the default meanwhile, and stays it.
  await atServers(world => void (world.of<{ defaultFlag: number }[]>('titles')[0].defaultFlag = 0))
  await button('编辑').first().click()
  await page.top().getByPlaceholder('请输入开票名称').fill('武林广场运营公司')
  // Holds the list that is fetched again after saving. Until it arrives, the former title must not
  // be offered from the old list.
  const arrive = holdAnswer('post', '/invoice/invocieList')
  await button('确定').click()
  await confirm()
  await closed(4)
  // The former one can't be picked any more.
  await expect.element(text('武林广场地铁站运营管理有限公司')).not.toBeInTheDocument()
  await arrive()
  // The form was opened with the title as it had been loaded, perhaps still as the default. Saving
  // a new name must not make it the default again.
  expect((await atServers(world => world.of<object[]>('titles')))[0]).toMatchObject({ defaultFlag: 0 })
  await expect.element(page.top().getByText('武林广场运营公司')).toBeVisible()
  goBack()
  // Nobody picked the title again; the form has to follow the correction by itself.
  await expect.element(text('武林广场运营公司')).toBeVisible()

  // Now the correction is stored, but its answer never comes. The user is told of a failure and
  // leaves the page, and still both the list and the form have to end up with the name that the
  // servers hold.
  await trouble('/invoiceInfo/addOrUpdate', { lost: true })
  await text('武林广场运营公司').click()
  await button('编辑').first().click()
  await page.top().getByPlaceholder('请输入开票名称').fill('武林广场管理公司')
  await button('确定').click()
  await confirm()
  await said('网络连接异常，请确保网络良好')
  userGoesBack()
  await page.getByRole('alertdialog').getByText('离开', { exact: true }).click()
  await expect.element(text('武林广场管理公司')).toBeVisible()
  userGoesBack()
  await closed(3)
  await expect.element(text('武林广场管理公司')).toBeVisible()
})

test('no invoice goes out in a name that was deleted', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').first().click()
  await receivable(0).click()
  await button('下一步').click()
  await choose('销售增值税专用发票')
  await text('武林广场地铁站运营管理有限公司').click()
  await button('编辑').first().click()
  await button('删除').click()
  await confirm()
  await closed(4)
  userGoesBack()
  // The deleted title was the one in the form. On the way back it is noticed and taken out, so the
  // form cannot be sent with it.
  await said('所选开票信息已不可用，请重新选择')
  await expect.element(text('请选择开票信息')).toBeVisible()
})

test('what could not be fetched cannot be sent', async () => {
  await trouble('/invoice/lookDetails', { body: { code: 1, err: '系统繁忙' } })
  await openApp(`${folder}/invoiceManage/invoiceEdit?id=1`, 'agent')
  await expect.element(page.top().getByText('加载失败')).toBeVisible()
  // Looked for after the failure is shown. An empty form that could be sent might replace the
  // stored application.
  await expect.element(button('修改并提交')).not.toBeInTheDocument()
})

test('a customer without a name in the books gets one, whatever signs it holds, before the first invoice', async () => {
  await openApp(`${folder}/invoiceApplication`, 'agent')
  await button('去开票').nth(2).click()
  await said('请录入客户名称')
  // They are looked up once more; without an answer to that, what the list knows will do.
  await trouble('/invoice/invoiceCustomerPageList', { body: { code: 1, err: '系统繁忙' } })
  await page.top().getByRole('button', { name: '客户名称：' }).nth(2).click()
  // The signs &, =, # and % have a meaning in addresses. Passed on as they are, '&id=7' would be
  // read as another id, and # would cut off the rest.
  await page.top().getByRole('textbox').fill('甲&id=7#乙%')
  // Called without an answer to give, this ends the trouble, so the list can be fetched again
  // after saving and show the new name.
  await trouble('/invoice/invoiceCustomerPageList')
  await button('提交').click()
  await confirm()
  await closed(1)
  await expect.element(page.top().getByText('甲&id=7#乙%')).toBeVisible()
  await button('去开票').nth(2).click()
  await closed(2)
  // The name comes through unchanged, and the id is still that of the customer, not the 7 inside
  // the name.
  expect(topPage.value!.query).toMatchObject({ id: '3103', jinideName: '甲&id=7#乙%' })
})

test('of the files of an invoice only web addresses can be opened, outside the app', async () => {
  // Keeps a window from really being opened, and records the address it would have been opened
  // with.
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const invoiceUrl = [
    { name: '发票.pdf', url: 'https://invoices.example/发票.pdf' },
    { name: '陷阱', url: 'javascript:alert(1)' },
  ]
  const processOut = [{ operationTheme: 3, userName: '冯财务', operationTime: 1_790_000_000_000, invoiceUrl }]
  await trouble('/invoice/lookDetails', { body: { code: 0, data: { customerId: 1, details: null, processOut } } })
  await openApp(`${folder}/invoiceManage/invoiceDetail?id=1`, 'agent')
  await button('发票.pdf').click()
  // The address arrives encoded: 发票 has become %E5%8F%91%E7%A5%A8.
  await eventually(() => expect(open.mock.lastCall?.[0]).toBe('https://invoices.example/%E5%8F%91%E7%A5%A8.pdf'))
  // The second entry is left out altogether, not just made unclickable. The first one has been
  // shown and clicked by now, so the list is not merely still loading.
  expect(text('陷阱').query()).toBeNull()
})
