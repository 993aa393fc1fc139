// Contracts with property companies: written, audited, renewed and stopped.
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { openPage, topPage } from '@/framework/pages'
import { rightsOf } from '@/pages/common/contract/contract'
import {
  missingIn,
  newContract,
  recordOf,
  renewedDates,
  type ContractForm,
} from '@/pages/common/contract/form/contractForm'
import { extensionOf, typeOf } from '@/pages/common/contract/showFile'
import { ownValue } from '@/platform/storage'
import { eventually, openApp, page, said, sentTo, trouble } from '../support/app'
import { pickFiles } from '../support/codes'
import { answerDoubt, lose } from '../support/lostAnswer'

/**
 * The leading slash is part of the address that openApp takes. The path in topPage lacks it, so
 * atList puts one in front before it compares.
 */
const list = '/pages/common/contract/index'
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
/**
 * The filter matches any part of a card's text, and contracts may share a name, as they do after a
 * renewal. A click on several matches would throw, so the first one stands for them.
 */
const card = (name: string) => top().getByRole('article').filter({ hasText: name }).first()
/**
 * Buttons named 确定 also stand in the pages themselves, so this one is looked up inside the alert
 * dialog.
 */
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const atList = () => eventually(() => expect(`/${topPage.value?.path}`).toBe(list))
/**
 * The ending is in capitals, so an upload of this file also shows that the check of endings
 * ignores case.
 */
const pdf = (size: number) => new File([new Uint8Array(size)], '盖章件.PDF', { type: 'application/pdf' })

/**
 * Takes whatever day the opened picker offers, so the tests depend on no particular date.
 */
async function pickDay(title: string) {
  await text(title).click()
  await top().getByRole('button', { name: '确认' }).click()
}

// The steps build on each other: the contract written by the agent is found by the auditor, and
// the rejection is mended by the agent, so no part can run alone.
test('a contract is written, rejected, mended and passed', async () => {
  await openApp(list, 'agent')
  await text('+ 新增合同').click()
  await text('提交').click()
  await said('请选择所属公司')
  await text('所属公司').click()
  await top().getByRole('button', { name: '浙江洁云设备服务有限公司' }).click()
  await text('所属物业').click()
  await top()
    .getByRole('button', { name: /绿城服务/ })
    .click()
  await top().getByRole('button', { name: '确定' }).click()
  // The same company again has the same properties.
  await text('所属公司').first().click()
  // A name may match more than one element once a choice has been made, and a locator with several
  // matches refuses the click, hence first() and last().
  await top().getByRole('button', { name: '浙江洁云设备服务有限公司' }).last().click()
  await text('合同类型').click()
  await top().getByRole('button', { name: '租赁' }).click()
  // In tests the kit names all of them after the first.
  const fields = top().getByRole('textbox', { name: '合同名称' })
  // Because the fields share one name they are told apart by position: 0 is the contract's name, 1
  // the amount and 3 the days of the reminder.
  await fields.first().fill('新站点合同')
  for (const [nth, typed, told] of [
    [1, '12,5万', '合同金额应为不小于0的数字，最多2位小数'],
    [3, '0', '提醒日期(天)应为不小于1的整数'],
  ] as const) {
    const cell = fields.nth(nth)
    await cell.fill(typed)
    await text('提交').click()
    await said(told)
    // 30 is valid both as an amount and as days, so the next submit gets past this field to the
    // next complaint. Left at '12,5万', the amount would still be in the way when the days are
    // tried.
    await cell.fill('30')
  }
  await pickDay('合同日期')
  await pickDay('至')
  await text('提交').click()
  await said('请上传附件')
  // The file is laid ready before the click that asks for it; the helper add() further down keeps
  // the same order.
  pickFiles(pdf(10))
  await top()
    .getByText(/点击上传/)
    .click()
  await expect.element(text('盖章件.PDF')).toBeVisible()
  await text('提交').click()
  await confirm()
  await atList()
  await expect.element(card('新站点合同')).toHaveTextContent(/待审核/)

  await openApp(list, 'auditor')
  await card('新站点合同').getByText('审核', { exact: true }).click()
  await text('审核驳回').click()
  await text('提交').click()
  await said('请输入驳回原因')
  await top().getByPlaceholder('请输入驳回原因（必填）').fill('缺少盖章页')
  await text('提交').click()
  await confirm()
  await expect.element(card('新站点合同')).toHaveTextContent(/已驳回/)

  await openApp(list, 'agent')
  await card('新站点合同').getByText('修改再提交').click()
  // The reason must be in sight when the page opens, without scrolling. It may stand there more
  // than once, so the first is taken.
  await expect.element(text('缺少盖章页').first()).toBeInViewport()
  await expect.element(text('盖章件.PDF')).toBeVisible()
  await text('提交').click()
  await confirm()
  await atList()
  await expect.element(card('新站点合同')).toHaveTextContent(/待审核/)
  const [{ body }] = await sentTo('/contract/update')
  // Nothing was uploaded this time: the file from the first attempt goes along by its id. The type
  // picked as 租赁 travels as 0, which must not get lost as an empty value.
  expect(body).toMatchObject({ contractType: 0, contractName: '新站点合同', fileIds: [expect.any(Number)] })
})

test('a renewal whose answer was lost is sent again only on the word of the user', async () => {
  await openApp(list, 'agent')
  await card('年度耗材供应合同').getByText('续签').click()
  async function send() {
    await text('提交').click()
    await confirm()
  }
  // The first renewal is sent while its answer gets lost, so the app can't know whether it took
  // effect.
  await lose('/contract/renew', send)
  await send()
  // The second attempt stops at a question. 先核对 means to check first, so nothing more goes out and
  // the count stays at one.
  await answerDoubt('先核对')
  expect(await sentTo('/contract/renew')).toHaveLength(1)
})

test('a contract is renewed from the day after its end, and stopped with a reason', async () => {
  await openApp(list, 'agent')
  await card('年度耗材供应合同').getByText('续签').click()
  await expect.element(text('操作记录')).toBeVisible()
  await text('提交').click()
  await confirm()
  await atList()
  await expect.element(card('年度耗材供应合同')).toHaveTextContent(/待审核/)
  // Two cards now bear the same name, and the first is the renewal that waits for its audit. The
  // old contract is therefore found by its state.
  const old = top().getByRole('article').filter({ hasText: '正常' }).first()
  // A contract that has been renewed can't be renewed again but can still be stopped, like the
  // case with renewed: 1 in the table of rights below.
  await expect.element(old.getByText('续签')).not.toBeInTheDocument()
  await old.getByText('终止', { exact: true }).click()
  await expect.element(top().getByPlaceholder('请输入详细原因（必填）')).toBeVisible()
  // Picking a kind of reason is not enough; the text is required as well.
  await text('站点撤机').click()
  await text('提交').click()
  await said('请输入终止原因')
  await top().getByPlaceholder('请输入详细原因（必填）').fill('商场停业')
  await text('提交').click()
  await confirm()
  await expect.element(top().getByRole('article').filter({ hasText: '已终止' }).first()).toBeVisible()
})

test('a large file goes up by itself, a refused or unknown one not at all', async () => {
  await openApp('/pages/common/contract/children/addContract', 'agent')
  const add = async (file: File) => {
    pickFiles(file)
    await top()
      .getByText(/点击上传/)
      .click()
  }
  await add(new File(['x'], 'setup.exe'))
  await said('请上传jpg、jpeg、png、doc、docx、pdf、xls、xlsx、csv格式的文件！')
  // Only this address is made to fail. The smaller file below gets through while the failure is
  // still set, which shows that it takes the other way.
  await trouble('/contract/uploadFile', { body: { code: 1, err: '文件过大' } })
  // The limit is 5 * 1024 * 1024 = 5,242,880 bytes. One byte more goes to uploadFile, exactly the
  // limit still goes to uploadFileBase64. The .exe reached neither, so each address counts one
  // request.
  await add(pdf(5_242_881))
  await said('文件过大')
  await add(pdf(5_242_880))
  await expect.element(text('盖章件.PDF')).toBeVisible()
  expect(await sentTo('/contract/uploadFile')).toHaveLength(1)
  expect(await sentTo('/contract/uploadFileBase64')).toHaveLength(1)
  // An uploaded file alone counts as something entered, although no field was filled.
  history.back()
  await expect.element(page.getByText('已填写的内容尚未提交，确定要离开吗？')).toBeVisible()
})

test('a file opens by its address or its name, whichever says what it is', async () => {
  const fileUrl = 'http://files.example/contracts/7'
  // The first file tells its type only by its address and has no name, so its button reads 附件. The
  // second has an address without an ending and tells its type only by its name.
  const files = [
    { fileId: 1, fileUrl: `${fileUrl}.png` },
    { fileId: 2, fileUrl, fileName: '盖章件.PNG' },
  ]
  await trouble('/contract/detail', { body: { code: 0, data: { id: 1, contractStatus: 1, files } } })
  for (const name of ['children/contractDetail', 'children/updateResubmit']) {
    await openApp(`/pages/common/contract/${name}?id=1`, 'agent')
    for (const file of ['附件', '盖章件.PNG']) {
      await top().getByRole('button', { name: file, exact: true }).click()
      await eventually(() => expect(document.querySelector('.van-image-preview')).not.toBeNull())
      // "Back" closes the preview and leaves the page open; otherwise the button of the next file
      // would not be found.
      history.back()
      await eventually(() => expect(document.querySelector('.van-image-preview')).toBeNull())
    }
  }
})

test('contracts are found by a word, and the latest twenty words are kept', async () => {
  const words = Array.from({ length: 20 }, (_, nth) => `词${nth}`)
  // The app starts on an unrelated page, so the history is in place before the search page reads
  // it.
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  ownValue('contractSearchHistory').write(words)
  openPage('/pages/common/contract/children/searchContract')
  const field = top().getByRole('searchbox')
  await field.click()
  await userEvent.keyboard('{Enter}')
  await said('请输入搜索内容')
  await field.fill('采购')
  await userEvent.keyboard('{Enter}')
  await expect.element(card('厕纸机采购合同')).toBeVisible()
  // The new word goes to the front and 词0 to 词18 follow, which makes twenty; 词19 drops out.
  expect(ownValue('contractSearchHistory').read()).toEqual(['采购', ...words.slice(0, 19)])
  // One request in all: the empty search only brought up the message.
  expect(await sentTo('/contract/pageList')).toHaveLength(1)
})

// The start is the day after the old end. The new end is the old end a year later, not the start
// plus a year: 2023-02-28 gives 2024-02-28 although that February has 29 days, and 2024-02-29
// falls back to 2025-02-28. No end gives no dates.
test.for([
  ['2024-12-31', '2025-01-01', '2025-12-31'],
  ['2024-02-29', '2024-03-01', '2025-02-28'],
  ['2023-02-28', '2023-03-01', '2024-02-28'],
  ['', '', ''],
])('a contract that ends on "%s" is renewed from "%s" to "%s"', ([end, startDate, endDate]) =>
  expect(renewedDates(end)).toEqual({ startDate, endDate }),
)

// The first value switches the reminder on (1) or off (0). When it is off, days that make sense
// are kept as typed, while '-5' and '' are replaced by the number 30.
test.for([
  [1, '15', '15'],
  [0, '15', '15'],
  [0, '-5', 30],
  [0, '', 30],
])('with a reminder (%s) %s days before, the servers get %s', ([expireRemind, remindDays, sent]) =>
  expect(recordOf({ ...newContract, expireRemind, remindDays } as ContractForm).remindDays).toBe(sent),
)
// With the reminder off, recordOf quietly replaced '-5'. Here missingIn reports the same value, so
// the user has to mend it.
test('a reminder that was turned off and on again still needs days that make sense', () =>
  expect(missingIn({ ...newContract, remindDays: '-5' })).toContainEqual(['remindDays', '请输入提醒日期(天)']))

// A key left out of a case reaches rightsOf as undefined. The last case is a stranger to the
// contract: the state that lets a party renew, stop and remove gives no rights without one.
test.for([
  { state: 0, todo: 1, can: ['audit'] },
  { state: 1, todo: 1, can: ['update'] },
  { state: 2, party: true, can: ['renew', 'stop', 'remove'] },
  { state: 3, party: true, renewed: 1, can: ['stop', 'remove'] },
  { state: 4, party: true, can: ['remove'] },
  { state: 2, can: [] },
])('what may be done with $state', ({ state, todo, party, renewed, can }) => {
  // The user is 7, while a party's createId is the text '7': ids must match whether they come as
  // text or as numbers.
  const contract = { id: 1, contractStatus: state, todoFlag: todo, renewed, createId: party ? '7' : 8, saleId: 9 }
  // The comparison minds order, so each list in the table names the rights in the order in which
  // rightsOf returns them.
  expect(Object.entries(rightsOf(contract, 7)).flatMap(([name, may]) => (may ? name : []))).toEqual(can)
})

// typeOf reads an address: neither the dot in the folder a.b nor the one in sign=1.2 may be taken
// for the ending. extensionOf reads a plain file name, where # is an ordinary character. Without a
// dot the ending is empty.
test.for([
  [typeOf, 'http://x/a.b/c.PNG?sign=1.2', 'png'],
  [extensionOf, '合同#3.pdf', 'pdf'],
  [extensionOf, '合同', ''],
] as const)('%o: %s ends in "%s"', ([read, name, end]) => expect(read(name)).toBe(end))
