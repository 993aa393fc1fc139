// Forms that somebody leaves without having sent them.
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { useSubmit } from '@/composables/useSubmit'
import { openPage, pageStack, type PageAddress, type Params } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import { atServers, eventually, openApp, page, said, sentTo, showInPage, trouble } from '../support/app'
import { barcode, holdCode } from '../support/codes'

const folder = '/pages/common/workOrder/installWorkOrder'
const question = () => page.getByText('已填写的内容尚未提交，确定要离开吗？')
/**
 * The match is exact because the question itself contains "离开" and "确定"; a loose match on either
 * word would find the question as well as the button.
 */
const answer = (words: string) => page.getByRole('alertdialog').getByText(words, { exact: true }).click()
async function fill(label: string, words: string) {
  // Goes from the words of the label up to their cell and down to the input in it. The label is
  // awaited first, because `element()` looks at once and throws when nothing is there yet. The
  // match is exact so that a longer label with the same words in it isn't taken.
  const name = page.top().getByText(label, { exact: true })
  await expect.element(name).toBeVisible()
  await page.elementLocator(name.element().closest('.van-cell')!.querySelector('input, textarea')!).fill(words)
}

test('"back" asks before it drops a word, and takes a tick along', async () => {
  await openApp(folder, 'agent')
  const open = () => page.top().getByRole('button', { name: '+客户装机申请' }).click()
  await open()
  await page.top().getByText('装机类型', { exact: true }).click()
  await page.top().getByRole('group', { name: '装机类型' }).getByRole('button').first().click()
  // A word typed and taken out again leaves the field as it began, so this round ends without a
  // question: the stack falls from 2 to 1 although a tick was made above.
  await fill('客户联系人', '何')
  await fill('客户联系人', '')
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))

  await open()
  await fill('客户联系人', '何')
  history.back()
  await expect.element(question()).toBeVisible()
  await answer('继续填写')
  await expect.element(question()).not.toBeInTheDocument()
  // Staying keeps both pages on the stack, and the next "back" has to ask anew: one answer doesn't
  // settle later ones.
  expect(pageStack.length).toBe(2)
  history.back()
  await answer('离开')
  await eventually(() => expect(pageStack.length).toBe(1))
})

test('a scanned number is entered, also where the field is empty again', async () => {
  await openApp('/pages/common/safeCheck/index', 'agent')
  await page.top().getByText('+电池检查记录').click()
  await holdCode('DC24139', barcode)
  await page.top().getByLabelText('扫码').click()
  // The button to remove an entry shows that the scan has arrived. Going back sooner would test a
  // form that is still untouched.
  await expect.element(page.top().getByRole('button', { name: '移除' })).toBeVisible()
  history.back()
  await expect.element(question()).toBeVisible()
})

// The rows differ in how something gets into the form: by a scan, from another page or by typing.
// Where that takes time, `enter` ends by waiting for what was entered to show, so the "back" that
// follows meets a changed form.
test.for<[what: string, as: 'agent' | 'operation', path: PageAddress, query: Params, enter: () => Promise<unknown>]>([
  [
    'a scanned label',
    'operation',
    '/pages/common/operScan/children/bindQrcode',
    { no: '30010005', type: 'd2' },
    async () => {
      await page.top().getByText('扫一扫').click()
      await expect.element(page.top().getByText('确认绑定')).toBeVisible()
    },
  ],
  [
    'a number scanned beside its field',
    'agent',
    '/pages/common/order/deliver',
    { orderNo: '1' },
    async () => {
      await page.top().getByText('快递公司', { exact: true }).click()
      await page.top().getByLabelText('扫码').click()
      await expect.element(page.top().getByPlaceholder('请填写快递单号')).toHaveValue('X1230100005')
    },
  ],
  [
    'what was ticked on another page',
    'agent',
    '/pages/common/repair/add-repair-record',
    { problem: { id: 77, snCode: 'X1230100001' } },
    async () => {
      await page.top().getByRole('button', { name: '添加故障现象' }).click()
      await page.top().getByText('卡纸').click()
      // This "back" leaves the page of the choices and must pass without a question. The form
      // beneath it then counts 1 tick, and that is what the later "back" asks about.
      history.back()
      await expect.element(page.top().getByText('已选择1项')).toBeVisible()
    },
  ],
  [
    'a message to the seller',
    'agent',
    '/pages/common/purchase/leaveMessage',
    {},
    () => page.top().getByRole('textbox').fill('请周二送'),
  ],
])('"back" asks about %s', async ([, as, path, query, enter]) => {
  // This page lies beneath the form and gives "back" somewhere to go.
  await openApp('/pages/common/aboutUs/aboutUs', as)
  // The code is held out before the form opens, so a scan inside `enter` finds it; the row of the
  // courier expects this very number in its field. Rows that don't scan are not touched by it.
  await holdCode('X1230100005')
  openPage(path, query)
  await enter()
  history.back()
  await expect.element(question()).toBeVisible()
})

test.for([
  ['', {}],
  [' without an answer', { lost: true }],
] as const)('who adds a contract to a customer%s is still asked about their new address', async ([, how]) => {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  await trouble('/contract/addContract', how)
  const propertyId = await atServers(world => world.of<{ propertyId: number }[]>('sites')[0].propertyId)
  openPage('/pages/agent/children/customer/children/customerDetails', { type: 1, propertyId })
  // The address is typed before the contract is added. Adding the contract sends something, but
  // not the address, so it must not make the whole form count as sent, whether its answer arrives
  // or is lost.
  await fill('详细地址', '文三路一号')
  await page.top().getByText('+ 添加合同').click()
  await expect.element(page.top().getByText('提交审核')).toBeVisible()
  history.back()
  await expect.element(question()).toBeVisible()
})

test('what the servers hold was not entered, nor what comes back as it went', async () => {
  await openApp('/pages/index/index', 'agent')
  // The form opens after the account has been stored, so the order of the two doesn't vary from
  // run to run.
  await eventually(() => expect(localStorage.getItem('accountInfo')).not.toBeNull())
  openPage('/pages/common/paymentManage/workFlowSet')
  await page.top().getByRole('button', { name: '添加财务人员办理' }).click()
  // The stack grows from 2 to 3 with the page of the choices. Sending that page unchanged brings
  // it back to 2, and as the choice returns just as it went, the last "back" reaches 1 without a
  // question.
  await eventually(() => expect(pageStack.length).toBe(3))
  await page.top().getByRole('button', { name: '提交' }).click()
  await eventually(() => expect(pageStack.length).toBe(2))
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))
})

test.for([
  ['agent', 'agent/children/mine/children/authManage/auth'],
  ['property', 'common/authManage/addUser'],
  ['property', 'common/propertyStaff/addPropertyStaff'],
  ['property', 'property/children/index/children/cleaners/addcleaner'],
  ['agent', 'common/marketingExpenses/expenses/addRecieveInfo'],
] as const)('no form is forgotten: %s at %s', async ([who, path]) => {
  await openApp('/pages/common/aboutUs/aboutUs', who)
  makeCurrent({ id: 101, districtName: '武林广场地铁站' })
  openPage(`/pages/${path}`)
  // A locator is looked up anew at each use, so this one also finds the fields of the form that is
  // opened a second time.
  const fields = page.top().getByRole('textbox')
  // Two fields must be drawn before "back" is tried. The first round shows that an untouched form
  // lets its user go; without it, a form that asks every time would pass too.
  await expect.element(fields.nth(1)).toBeVisible()
  history.back()
  await eventually(() => expect(pageStack.length).toBe(1))

  openPage(`/pages/${path}`)
  await fields.nth(0).fill('13')
  await fields.nth(1).fill('14')
  history.back()
  await expect.element(question()).toBeVisible()
})

test.for([
  {
    path: 'property/children/mine/children/editPassword/index',
    fields: { 请输入原密码: 'velmora1', 请输入新密码: 'velmora2', 请再次输入新密码: 'velmora2' },
    to: '/property/updatePassword',
  },
  {
    path: 'login/reLogin',
    fields: { 请输入新手机号: '13800000099', 请输入验证码: '123456' },
    to: '/app/updateMobile',
  },
  {
    path: 'common/siteInvestigation/toiletSetup/setBuild',
    fields: { 自定义楼座名称: '一号楼' },
    to: '/siteSurvey/addBuilding',
  },
])('what is on its way to $to cannot be changed any more', async ({ path, fields, to }) => {
  await openApp(`/pages/${path}`, 'property')
  // The answer is held back, so the form is still on its way when it is looked at.
  await trouble(to, { silent: true })
  for (const [hint, words] of Object.entries(fields)) await page.top().getByPlaceholder(hint).fill(words)
  // `inert` on an ancestor takes clicks and focus from everything inside it, so finding it above
  // the first field is enough. It is looked for before the tap too, which shows that sending sets
  // it.
  const isHeld = () => !!page.top().getByPlaceholder(Object.keys(fields)[0]).element().closest('[inert]')
  expect(isHeld()).toBe(false)
  await page
    .top()
    .getByRole('button', { name: /^(确认|添加)$/ })
    .click()
  await eventually(() => expect(isHeld()).toBe(true))
})

const save = () => page.top().getByRole('button', { name: '暂存' })
/**
 * Leaves the order sent and one "back" already tried, with both pages still open. The caller must
 * have slowed the answer beforehand, or it could arrive before that "back".
 */
async function fillAndSend() {
  await openApp(folder, 'agent')
  await page.top().getByRole('button', { name: '修改再提交' }).first().click()
  await fill('客户联系人', '何经理')
  await fill('项目地址', '博奥路')
  await save().click()
  await answer('确定')
  // The disabled button shows that sending has begun. A "back" before that would meet the question
  // about unsent words instead of the request to wait.
  await expect.element(save()).toBeDisabled()
  history.back()
  await said('正在提交，请稍候')
  expect(pageStack.length).toBe(2)
}

test('who goes back while a form is on its way stays with it until it has worked', async () => {
  const path = '/installOrder/tempSave'
  // The first answer is a refusal. The delay of a second leaves time for "back" to fall between
  // sending and answer.
  await trouble(path, { body: { code: 1, err: '该站点已停用' }, delay: 1000 })
  await fillAndSend()
  await said('该站点已停用')
  await expect.element(save()).toBeEnabled()
  // The "back" tried during the wait is not made up for after a refusal: the form stays open, with
  // its words, to be sent again.
  expect(pageStack.length).toBe(2)

  await trouble(path, { delay: 1000 })
  await save().click()
  await answer('确定')
  await expect.element(save()).toBeDisabled()
  history.back()
  // Sending and "back" together close one page: the stack goes from 2 to 1, not further.
  await eventually(() => expect(pageStack.length).toBe(1))
  // Two orders have gone to this path, the refused one first. The last one still carries the name,
  // so the refusal has not emptied the form.
  expect((await sentTo(path)).at(-1)!.body).toMatchObject({ customerContact: '何经理' })
})

test('who has waited long for an answer may leave without it', async () => {
  await trouble('/installOrder/tempSave', { delay: 60_000 })
  // The clock is replaced before the form is sent, because a timer started earlier would be a real
  // one and would not move with `advanceTimersByTime`. Animation frames stay real, so pages are
  // still drawn. The answer takes 60 s, so after 10 s it is still out.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await fillAndSend()
  vi.advanceTimersByTime(10_000)
  await expect.element(page.getByText('提交还没有结果，确定要离开吗？')).toBeVisible()
  await answer('离开')
  await eventually(() => expect(pageStack.length).toBe(1))
})

/** Opens a form over others, and sends it. */
async function sendOver(...how: Parameters<typeof useSubmit>) {
  const form = defineComponent(() => {
    const { submit } = useSubmit(...how)
    return () => h('button', { onClick: submit }, '提交')
  })
  // A real page is opened and its component then replaced by the small form. The page's own
  // component has to be loaded first: if it arrived later, it would take the place of the form
  // again.
  const { component } = openPage('/pages/common/contract/index')!
  await eventually(() => expect(component.value).toBeDefined())
  component.value = form
  await page.top().getByText('提交').click()
}

test('who leaves while a slow check runs is asked nothing more, and nothing is sent', async () => {
  // Does nothing until the check runs; from then on it holds that check's `resolve`, so the test
  // decides when the check ends.
  let pass = (_: false) => {}
  const send = vi.fn(() => Promise.reject(new Error('sent')))
  const check = () => new Promise<false>(resolve => (pass = resolve))
  await showInPage(() => '客户')
  await sendOver(send, { check, ask: '您确定要进行提交吗？', back: 1 })
  history.back()
  await expect.element(page.top().getByText('客户')).toBeVisible()
  // `false` means that the check has found nothing wrong, so the question in `ask` would be next.
  // Its form is gone by now, and neither question nor sending may follow.
  pass(false)
  // A question that isn't there yet would pass as one that doesn't come; a frame gives it time to
  // be drawn.
  await new Promise(requestAnimationFrame)
  await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument()
  expect(send).not.toHaveBeenCalled()
})

test('what works after its user has left closes no other page', async () => {
  let arrive = (_: object) => {}
  const send = () => new Promise<never>(resolve => (arrive = resolve as typeof arrive))
  await showInPage(() => '客户')
  // With the form on top there will be 3 pages, and leaving it makes 2. The form asks to go back
  // by 2 on success, so had that still been carried out after the late answer, fewer than 2 would
  // remain.
  openPage('/pages/common/aboutUs/aboutUs')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await sendOver(send, { done: '提交成功', back: 2 })
  history.back()
  await said('正在提交，请稍候')
  vi.advanceTimersByTime(10_000)
  await answer('离开')
  await eventually(() => expect(pageStack.length).toBe(2))
  arrive({ data: { code: 0, data: null } })
  await said('提交成功')
  expect(pageStack.length).toBe(2)
})
