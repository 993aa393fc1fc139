/*
 * These tests take users through the sign-in page, by SMS code and by password, and check where
 * they land and what the app remembers of them. Small helpers look up the fields afresh on the
 * topmost page, so they keep working after a page change or a restart. Messages are read from the
 * shared overlays.toast, where an old one stays until it is replaced or cleared. Fake timers stand
 * in for waiting, and each test fakes just the clock functions it wants to control. Every test
 * starts from a newly opened app.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { overlays } from '@/framework/dialogs'
import { goBack, topPage } from '@/framework/pages'
import { getStored } from '@/platform/storage'
import { pinia } from '@/store'
import { loginRecord, type LoginRecord } from '@/store/session'
import { atServers, codeSentTo, eventually, openApp, page, reloadApp, sentTo, trouble } from '../support/app'

const number = () => page.top().getByPlaceholder('请输入账号')
/**
 * One field serves for both secrets and changes its placeholder with the kind of number typed, so
 * the pattern has to accept either.
 */
const secret = () => page.top().getByPlaceholder(/请输入(验证码|密码)/)
/**
 * The label is either an invitation to get a code or a countdown such as 60s后点击, and the pattern
 * finds the button in both states.
 */
const codeButton = () => page.top().getByRole('button', { name: /验证码|后点击/ })
const agree = () => page.top().getByRole('checkbox').click()
const submit = () => page.top().getByRole('button', { name: /^登录/ })
/**
 * Waits for whatever toast is there, even one from an earlier step. Set overlays.toast to
 * undefined before the action whose message is wanted.
 */
const toast = () => eventually(() => expect(overlays.toast?.text).toBeTruthy()).then(() => overlays.toast?.text)
const path = (wanted: string) => expect.poll(() => topPage.value?.path).toBe(wanted)

const sentCodes = () => atServers(world => world.of<{ number: string; code: string }[]>('smsCodes'))
/**
 * Expects the agreements to be unticked, since agree taps the checkbox and a second call would
 * take the tick away. The code can be filled in only after the button was tapped, because it is
 * read from what the servers sent.
 */
async function signInByCode(mobile: string) {
  await number().fill(mobile)
  await codeButton().click()
  await secret().fill(await codeSentTo(mobile))
  await agree()
  await submit().click()
}

beforeEach(() => openApp())

const admin = { isAdmin: true, pType: '' }
const noAdmin = { isAdmin: false, pType: '' }
// Each row holds a mobile number and an account number of the same user, the home page, and the
// fields the login record must have. The record may contain more than the row names.
test.for<[who: string, mobile: string, account: string, home: string, record: Partial<LoginRecord>]>([
  [
    'a cleaner',
    '13800000001',
    '80001',
    'cleaning',
    { type: 'cleaning', installType: 0, airdetectorFlag: 1, ...noAdmin },
  ],
  ['a property company', '13800000002', '80002', 'index', { type: 'property', ...admin }],
  ['an agent', '13800000003', '80003', 'index', { type: 'agent', channelNo: 'Z', ...admin }],
  ['operation staff', '13800000004', '80004', 'index', { type: 'operation', ...noAdmin }],
  ["an agent's staff", '13800000005', '80005', 'index', { type: 'agent', isAdmin: false, pType: 1 }],
])(
  '%s signs in by SMS code, and by password, and is home again after a restart',
  async ([, mobile, account, home, record]) => {
    await signInByCode(mobile)
    await path(`pages/${home}/index`)
    expect(loginRecord()).toMatchObject({ number: mobile, ...record })

    await openApp()
    await number().fill(account)
    // A five-digit account number turns the second field into a password field. The test waits for
    // this before it fills in the password.
    await expect.element(secret()).toHaveAttribute('type', 'password')
    await secret().fill('velmora1')
    await agree()
    await submit().click()
    await path(`pages/${home}/index`)
    expect(loginRecord()).toMatchObject({ number: account, ...record })

    // Takes the hash off the address, so that the restarted app is not led to a page by it and has
    // to find its way home from what it stored.
    history.replaceState(null, '', location.pathname + location.search)
    reloadApp()
    await path(`pages/${home}/index`)
  },
)

test('a whole code signs in by itself after a second without typing, once the agreements are accepted', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const requests = async () => (await sentTo('/app/login')).length
  await number().fill('13800000001')
  await secret().fill('123456')
  // The code is whole and a second passes, but the agreements are not accepted. Nothing may be
  // sent, and a tap on the button must ask for the tick.
  vi.advanceTimersByTime(1000)
  await submit().click()
  expect(overlays.toast?.text).toBe('请勾选同意《服务协议》与《隐私政策》后再进行登陆')
  await agree()
  // Five digits are not a whole code, so a full second passes without a request. The sixth digit
  // starts the second anew: nothing is sent after 999 ms, and the request goes out with the last
  // millisecond.
  await secret().fill('12345')
  vi.advanceTimersByTime(1000)
  await secret().fill('123456')
  vi.advanceTimersByTime(999)
  expect(await requests()).toBe(0)
  vi.advanceTimersByTime(1)
  await eventually(() => expect(overlays.toast?.text).toBe('验证码错误'))
  expect(await requests()).toBe(1)

  // Who turns to the agreement first still wants to read it.
  await secret().fill('654321')
  await page.top().getByRole('button', { name: '《服务协议》' }).click()
  await path('pages/login/serviceDoc')
  // A second passes while the agreement is on top. The code typed before must not sign the user in
  // behind it, so the number of requests stays at one.
  vi.advanceTimersByTime(1000)
  goBack()
  // With an account number the code button disappears and the field takes a password. A password
  // has no fixed length to wait for, so it must not be sent by itself after a second either.
  await number().fill('80002')
  await secret().fill('velmora1')
  await expect.element(codeButton()).not.toBeInTheDocument()
  vi.advanceTimersByTime(1000)
  expect(await requests()).toBe(1)
})

test('an account of whom the servers say little is no administrator', async () => {
  // The servers name the kind of company but give null for the role. That must count as no
  // administrator.
  await trouble('/app/accountType', { body: { code: 0, data: { enterpriseType: 1, roleType: null } } })
  await signInByCode('13800000005')
  await path('pages/index/index')
  expect(loginRecord()).toMatchObject({ type: 'agent', isAdmin: false })
})

test('a code is sent at most once a minute to a number, and right away to another', async () => {
  // The date is faked together with the intervals, because the countdown has to follow the clock
  // and not merely count its ticks.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
  // Ten digits are one too few for a mobile number, so no code is requested and no countdown
  // starts.
  await number().fill('1380000000')
  await codeButton().click()
  expect(overlays.toast?.text).toBe('请输入正确的账号')

  await number().fill('13800000001')
  await codeButton().click()
  await expect.element(codeButton()).toHaveTextContent('60s后点击')
  await codeSentTo('13800000001')
  // After 59 of the 60 seconds one is left. The tap that follows must not send a second code.
  vi.advanceTimersByTime(59_000)
  await expect.element(codeButton()).toHaveTextContent('1s后点击')
  await codeButton().click()
  expect(await sentCodes()).toHaveLength(1)
  // A code belongs to the number it was sent to. Changing the number has to empty the field and
  // end the countdown for the former number.
  await secret().fill('1234')
  await number().fill('13800000002')
  await expect.element(secret()).toHaveValue('')
  await expect.element(codeButton()).toHaveTextContent('获取验证码')
  await codeButton().click()
  await codeSentTo('13800000002')

  // The phone sleeps, and its timers with it.
  vi.setSystemTime(Date.now() + 60_000)
  // The clock has jumped by a minute, but only one tick runs. A countdown that subtracted one for
  // each tick would still be far from its end, while one that reads the clock is over.
  vi.advanceTimersByTime(1000)
  await trouble('/app/smsSend', { body: { code: 1, err: '今日短信已达上限' } })
  await codeButton().click()
  await eventually(() => expect(overlays.toast?.text).toBe('今日短信已达上限'))
  // A refused request sends no code, so it must not start another minute of waiting.
  await expect.element(codeButton()).toHaveTextContent('获取验证码')
})

test.for(['/app/login', '/app/accountType'])(
  'a code is not called wrong after the answer of %s was lost',
  async lost => {
    // Whether the answer to the login or the one to the account type is lost, the code has been
    // used up by then. Trying it again must lead to the hint that it may be used, not to a message
    // that it is wrong.
    await trouble(lost, { lost: true })
    await signInByCode('13800000002')
    await expect.poll(() => overlays.toast?.text).toBe('网络连接异常，请确保网络良好')
    await trouble(lost)
    await submit().click()
    await expect.poll(() => overlays.toast?.text).toBe('验证码可能已使用，请重新获取')
    await codeButton().click()
    // Waits for the second code to be there, so that the next read does not pick up the one
    // already used.
    await eventually(async () => expect(await sentCodes()).toHaveLength(2))
    // Phones offer a number with spaces in it, or behind it.
    await number().fill('138 0000 0002 ')
    await secret().fill(await codeSentTo('13800000002'))
    await submit().click()
    await path('pages/index/index')
    // The phone's own number comes late, and is not to come into the next test.
    await expect.poll(() => localStorage.getItem('_capuid')).not.toBeNull()
  },
)

test('who cannot sign in learns why, and nothing of them is kept', async () => {
  // The faked timeouts are never advanced, so nothing that depends on one happens while the
  // messages are compared.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await agree()
  for (const [typed, password, reason] of [
    ['80002', 'wrong', '账号或密码错误'],
    ['nobody', 'velmora1', '当前账号未在系统注册，请联系管理员解决'],
  ]) {
    // Without this the message of the previous round would satisfy toast at once, and the new
    // reason would not be checked.
    overlays.toast = undefined
    await number().fill(typed)
    await secret().fill(password)
    await submit().click()
    expect(await toast()).toBe(reason)
  }
  await trouble('/app/login', { status: 500 })
  overlays.toast = undefined
  await submit().click()
  expect(await toast()).toMatch(/登录失败|网络连接异常/)
  // After a server failure the button must be usable again, or the user could not make another
  // try.
  await expect.element(submit()).toBeEnabled()

  await trouble('/app/login')
  // The login itself succeeds here and only the question for the account type is refused. Anything
  // stored between the two has to be gone again, which the empty storage at the end proves.
  await trouble('/app/accountType', { body: { code: 1, err: '账号已停用' } })
  await secret().fill('')
  await number().fill('80002')
  await secret().fill('velmora1')
  await submit().click()
  await expect.poll(() => overlays.toast?.text).toBe('账号已停用')
  expect(localStorage).toHaveLength(0)
})

test('the next user finds nothing of the one before', async () => {
  await openApp('/pages/index/index', 'agent')
  await page.top().getByText('我', { exact: true }).click()
  await expect.element(page.top().getByText('13800000003')).toBeVisible()
  await page.top().getByRole('button', { name: '退出' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await path('pages/login/login')
  expect(localStorage).toHaveLength(0)

  await signInByCode('13800000004')
  await path('pages/index/index')
  await page.top().getByText('我', { exact: true }).click()
  await expect.element(page.top().getByText('13800000004')).toBeVisible()
  // Puts the whole store and everything in local storage into one text, so that the former number
  // is found wherever it may have been left.
  const held = JSON.stringify([pinia.state.value, { ...localStorage }])
  expect(held).not.toContain('13800000003')
  expect(getStored('currentSite')).toBeUndefined()
  expect(pinia.state.value.common.menuData).toEqual([])
})
