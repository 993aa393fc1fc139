// Dealers file the projects that they pursue; these are handed out and decided on.
import { expect, onTestFinished, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { overlays } from '@/framework/dialogs'
import { openPage, topPage, userGoesBack } from '@/framework/pages'
import { store } from '@/platform/storage'
import { eventually, openApp, page, said, sentTo, trouble } from '../support/app'

const folder = '/pages/common/projectReport'
const top = () => page.top()
const text = (words: string) => top().getByText(words, { exact: true })
const card = (name: string) => top().getByRole('article').filter({ hasText: name }).first()
/**
 * topPage gives the path without a leading slash while folder has one, so it is added before
 * comparing.
 */
const at = (name: string) => eventually(() => expect(`/${topPage.value?.path}`).toBe(`${folder}/${name}`))
const confirm = () => page.getByRole('alertdialog').getByRole('button', { name: '确定' }).click()
const frame = () => top().getByTitle('项目报备申请')
/**
 * The form is a document of its own inside a frame, so its fields can't be found through top();
 * they are looked up within the frame by their labels.
 */
const field = (name: string) => page.frameLocator(frame()).getByLabelText(name)

/**
 * The characters &, # and % have a meaning in addresses. The name has to come through the form and
 * back into the list unchanged.
 */
const project = '湖滨 A&B #3 馆 100%'
/**
 * The keys are the labels of the form's fields, so the loop below can fill each field by its key.
 */
const answers = {
  终端客户项目完整名称: project,
  终端客户联系人及称谓: '何主任',
  终端客户联系手机: '13600001111',
  终端客户预计成交日期: '2027-01-05',
  预计项目成功比例: '80%',
  所在省份: '浙江省',
  所在城市: '杭州市',
  所在区县: '西湖区',
  项目所在地详细地址: '文三路1号',
  预计合作产品: '分纸机 20 台',
}

test('a project is filed in the outside form, handed out, refused with a reason, and tells its life', async () => {
  await openApp(`${folder}/index`, 'agent')
  await text('+项目报备申请').click()
  await field('申请者公司名称').fill('浙江洁云设备服务有限公司')
  await field('申请者姓名及称谓').fill('李经理')
  await field('申请者联系手机').fill('13800000003')
  for (const [name, answer] of Object.entries(answers)) await field(name).fill(answer)
  // Enter in the last field submits the form. The form then tells the app that it is done, and the
  // app returns to the list by itself.
  await userEvent.keyboard('{Enter}')
  await at('index')
  await expect.element(card(project)).toHaveTextContent(/待确认/)
  // A project that is still undecided has no time of completion, and the label must not stand
  // there without one.
  await expect.element(card(project).getByText('完成时间')).not.toBeInTheDocument()

  await openApp(`${folder}/index`, 'dispatcher')
  await card(project).getByText('分发').click()
  await text('提交').click()
  await said('请选择审核人员')
  await text('审核人员').click()
  await text('周调度').click()
  await text('孙审核').click()
  await text('提交').click()
  await at('reportConfirm')
  // The person chosen is pressed again to reopen the choice and see what is ticked.
  await text('孙审核').click()
  // The matcher needs exactly one ticked box. First one person and then another was pressed, so
  // the second choice has replaced the first.
  await expect.element(top().getByRole('checkbox', { checked: true })).toHaveTextContent(/孙审核/)
  await text('提交').click()
  await at('reportConfirm')
  await text('提交').click()
  await confirm()
  await at('index')
  await expect.element(card(project)).toHaveTextContent(/审核中/)
  // Only the person chosen last is sent, as the text '5'. An untouched remark goes out as an empty
  // text.
  expect((await sentTo('/districtReportPre/districtReportDistribution'))[0].body).toMatchObject({
    userIds: '5',
    memo: '',
  })

  await openApp(`${folder}/index`, 'auditor')
  await card(project).getByText('审核', { exact: true }).click()
  await text('审核未通过').click()
  await text('提交').click()
  await said('请输入未通过原因')
  await text('审核通过').click()
  // The remark is optional for a project that passes but required for one that doesn't. What is
  // typed here stays when the decision changes, so the next submit has its reason.
  await top().getByPlaceholder('请输入备注信息(选填)').fill('已有合作商报备')
  await text('审核未通过').click()
  await text('提交').click()
  await confirm()
  await at('index')
  await expect.element(card(project)).toHaveTextContent(/完成时间.*未通过/)

  await card(project).getByText('项目名称').click()
  await expect.element(text('浙江省-杭州市-西湖区')).toBeVisible()
  const log = top().getByRole('article')
  // The steps run from the oldest to the latest: filing, handing out and decision. The third
  // therefore carries the auditor's name and the reason.
  await expect.element(log.nth(2)).toHaveTextContent(/审核未通过.*孙审核.*已有合作商报备/)
  expect(log.elements()).toHaveLength(3)
})

test('"back" asks who has touched the outside form', async () => {
  await openApp(`${folder}/index`, 'agent')
  await text('+项目报备申请').click()
  // A click without typing is enough. The app can't read the fields of a frame from elsewhere, so
  // entering the frame already counts as a change.
  await field('申请者姓名及称谓').click()
  userGoesBack()
  await page.getByRole('alertdialog').getByRole('button', { name: '离开' }).click()
  await at('index')
})

test('only the form itself can end its page', async () => {
  await openApp(`${folder}/index`, 'agent')
  store('accountInfo', { agentName: '洁云&净界 #1', name: '50%' })
  openPage(`${folder}/addReport`)
  await expect.element(frame()).toBeVisible()
  const { contentWindow, src } = frame().element() as HTMLIFrameElement
  // If the account stood in the address unencoded, its & would cut the value short. The decoded
  // value must equal what was stored, with the user's id added to it.
  const account = new URLSearchParams(src.split('?')[1]).get('accountInfo')
  expect(JSON.parse(account!)).toEqual({ agentName: '洁云&净界 #1', name: '50%', userId: 3 })

  const { origin } = new URL(src)
  // Imitates a message from the frame. By default both the source and the origin are right, and
  // the second argument replaces one of them, so each check is tried by itself.
  const say = (data: unknown, from: MessageEventInit) =>
    dispatchEvent(new MessageEvent('message', { data, source: contentWindow, origin, ...from }))
  say([{ type: 'navBack' }], { origin: 'http://elsewhere.example' })
  say([{ type: 'navBack' }], { source: window })
  // None of these ends the page: in a list only the first entry counts, and null, an empty list or
  // plain text must neither match nor throw.
  for (const other of [[{ type: 'else' }, { type: 'navBack' }], [null], [], 'navBack', null]) say(other, {})
  // dispatchEvent runs the listeners before it returns, so the path can be checked at once without
  // waiting.
  expect(topPage.value?.path).toContain('addReport')
  say([{ type: 'navBack', text: '提交成功' }], {})
  expect(topPage.value?.path).not.toContain('addReport')
})

// The bare list is covered by the test above. These are the other shapes: the object itself, and
// the object or a list wrapped in data.
test.for([{ type: 'navBack' }, { data: { type: 'navBack' } }, { data: [{ type: 'navBack' }] }])(
  'the form may tell its end as %j',
  async data => {
    await openApp(`${folder}/index`, 'agent')
    openPage(`${folder}/addReport`)
    await expect.element(frame()).toBeVisible()
    const { contentWindow: source, src } = frame().element() as HTMLIFrameElement
    dispatchEvent(new MessageEvent('message', { data, source, origin: new URL(src).origin }))
    await at('index')
  },
)

// The browser reports a share that the user closed as an AbortError. That is no failure, so no
// message may appear, unlike with other errors.
test.for([
  { chat: () => Promise.resolve(), says: '分享成功' },
  { chat: () => Promise.reject(new Error('no app')), says: '未安装客户端' },
  { chat: () => Promise.reject(new DOMException('', 'AbortError')), says: undefined },
])('the form is shared as a link: $says', async ({ chat, says }) => {
  const share = vi.fn((_: ShareData) => chat())
  Object.defineProperty(navigator, 'share', { value: share, configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'share'))
  await openApp(`${folder}/addReport`, 'agent')
  await top().getByRole('button').last().click()
  await text('微信').click()
  await eventually(() => expect(share).toHaveBeenCalled())
  // The toast appears only after the promise of share has settled. The extra frame matters for the
  // case without a message, where an early look would pass for the wrong reason.
  await new Promise(requestAnimationFrame)
  expect(share.mock.lastCall![0].url).toMatch(/\/addReport\?timestamp=\d+$/)
  expect(overlays.toast?.text).toBe(says)
})

test('the list asks for a state and days, the search for a word', async () => {
  await openApp(`${folder}/index`, 'agent')
  await text('未通过').first().click()
  await top().getByRole('button', { name: '筛选' }).click()
  await top().getByRole('radiogroup', { name: '完成日期' }).getByText('今日').click()
  await text('确定').click()
  const url = '/districtReportPre/districtReportListByPage'
  // Three requests are due: opening the list, picking the state and confirming the days. They are
  // polled because the last one may still be on its way.
  await expect.poll(async () => (await sentTo(url)).length).toBe(3)
  const [all, refused, today] = (await sentTo(url)).map(({ body }) => body)
  expect(all).toEqual({ orderState: null, page: 1, rows: 10 })
  expect(refused).toEqual({ orderState: 3, page: 1, rows: 10 })
  // 今日 covers one day, so the start and the end are the same. The state picked before stays in
  // force next to the days.
  expect(today).toEqual({ ...refused, startModifyTime: expect.any(String), endModifyTime: today.startModifyTime })

  await top()
    .getByText(/申请单号搜索/)
    .click()
  await top().getByRole('searchbox').fill('西站')
  await userEvent.keyboard('{Enter}')
  await expect.element(card('西站枢纽商业二期')).toBeVisible()
  // The search sends the word alone, without state or days, and asks for 20 rows where the list
  // asks for 10.
  expect((await sentTo(url)).at(-1)!.body).toEqual({ queryStr: '西站', page: 1, rows: 20 })
})

test('a log shows the steps that it knows, without what they lack', async () => {
  // Neither step has a time or a remark. Theme 9 is unknown to the app and has to be left out, so
  // a single article remains.
  const processList = [
    { operationTheme: 1, userName: '周调度' },
    { operationTheme: 9, userName: '别人' },
  ]
  await trouble('/districtReportPre/districtReportScan', { body: { code: 0, data: { reportNo: 'BB1', processList } } })
  await openApp(`${folder}/reportDetail?reportNo=BB1`, 'agent')
  // The pattern is anchored at both ends, so an empty label or a stray word such as "undefined"
  // for the lacking values would fail it.
  await expect.element(top().getByRole('article')).toHaveTextContent(/^确认-操作人员周调度$/)
})
