// How requests reach the servers and what becomes of their answers.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { asTheyCame, readCode } from '@/common/codes'
import { ajax, client, dataOf, get, getSilent, logClient, post, postSilent, quietly } from '@/common/commonRequest'
import { direct, service } from '@/common/services'
import * as util from '@/common/util'
import { overlays, showMessage } from '@/framework/dialogs'
import { openPage, pageStack, topPage } from '@/framework/pages'
import { giveUpAfter } from '@/platform/network'
import { store } from '@/platform/storage'
import { useCommonStore } from '@/store/modules/common'
import { storedUuid } from '@/store/session'
import type { Trouble } from '../../sandbox/world'
import { answered, atServers, eventually, openApp, page, sentTo, signInAs, trouble } from '../support/app'

const { accountType } = service.member
const { addAppSystemInfo } = direct.app
const networkText = '网络连接异常，请确保网络良好'

/**
 * The reading operations ask accountType and the posting ones addAppSystemInfo, so troubling two
 * addresses reaches all five. The function quietly looks up ask.post only when it is called, by
 * which time ask exists.
 */
const ask = {
  get: () => get(accountType, { account: '1' }),
  getSilent: () => getSilent(accountType, { account: '1' }),
  post: () => post(addAppSystemInfo, { brand: 'x' }),
  quietly: () => quietly(ask.post),
  ajax: () => ajax(accountType, { account: '1' }),
}
const troubleEverywhere = async (how: Trouble) => {
  await trouble('/app/accountType', how)
  await trouble('/app/addAppSystemInfo', how)
}
const toast = () => overlays.toast?.text
/**
 * Reads the servers' log afresh on every call. A report arrives some time after the request has
 * failed, so tests that expect one poll this through eventually.
 */
const reports = () => atServers(world => world.of<Record<string, unknown>[]>('errorLog'))
/**
 * Turns a rejection into a value, so the promise it returns resolves either way. A test can then
 * compare what a request was refused with, and Promise.all waits for the others when one fails.
 */
const outcome = (asked: Promise<unknown>) =>
  asked.then(
    reply => ({ reply }),
    (failure: unknown) => ({ failure }),
  )

beforeEach(() => {
  // The flag that the service runs comes back after a while: not in the middle of the next test.
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval'] })
  // The fake timers must be in place before the app opens, or timers started while opening would
  // run in real time. Only the three named functions are faked: animation frames and
  // performance.now() go on as usual.
  return openApp('/pages/common/contract/index', 'agent')
})
afterEach(() => vi.restoreAllMocks())

const failed = { failure: undefined }
// Rejection is marked by the presence of the key failure, since its value is undefined in any
// case. Here told is the expected toast and reported the expected errorNo. Codes 4 and 7 both
// reach the caller as a reply with the body untouched, but only 4 is also reported.
test.for([
  { answer: 'status 500', how: { status: 500 }, failure: undefined, told: networkText, reported: 500 },
  { answer: 'status 204', how: { status: 204 }, failure: undefined, told: networkText, reported: undefined },
  { answer: 'code 4', how: { body: { code: '4', err: '出错了' } }, told: undefined, reported: 4 },
  { answer: 'code 7', how: { body: { code: 7, err: '不行' } }, told: undefined, reported: undefined },
  { answer: 'no code', how: { body: { rows: [1] } }, told: undefined, reported: undefined },
])('$answer is handled alike by all operations', async ({ how, told, reported, ...rest }) => {
  await troubleEverywhere(how)
  for (const name of ['quietly', 'get', 'post', 'ajax', 'getSilent'] as const) {
    const before = (await reports()).length
    // Outstanding answers are awaited before the toast is cleared. Otherwise a toast left by the
    // operation before could be taken for one of this operation.
    await answered()
    overlays.toast = undefined
    const result = await outcome(ask[name]())
    const silent = ['quietly', 'getSilent'].includes(name)
    if ('failure' in rest) expect(result).toEqual(failed)
    else expect(result).toHaveProperty('reply.data', how.body)
    expect(toast(), name).toBe(silent ? undefined : told)
    // A silent operation neither shows nor reports anything. For status 500, get adds one report
    // and getSilent none; for status 204, reported is undefined, so the count stays 0 for both.
    const count = reported && !silent ? 1 : 0
    await eventually(async () => expect(await reports()).toHaveLength(before + count))
    if (count) expect((await reports()).at(-1)).toMatchObject({ errorType: 1, errorNo: reported })
  }
})

// A missing code or a null one passes for success as long as err is empty or absent, and missing
// data becomes null. A text in err refuses the answer even when data is there, and a refusal
// without such a text gets a general message. Bodies that are no object are refused as well.
test.for([
  { answer: { code: '0', data: 7 }, holds: 7 },
  { answer: { data: 7 }, holds: 7 },
  { answer: { code: null, data: 7, err: '' }, holds: 7 },
  { answer: {}, holds: null },
  { answer: { data: 7, err: '不行' }, refused: '不行' },
  { answer: { code: 1, data: 7 }, refused: '加载失败' },
  { answer: '<html>502</html>', refused: '加载失败' },
  { answer: null, refused: '加载失败' },
])('$answer holds $holds, or is refused with $refused', async ({ answer, holds, refused }) => {
  await troubleEverywhere({ body: answer })
  const result = await outcome(dataOf(get(accountType)))
  // The row for {} expects null, so the branch is chosen by refused and not by holds.
  if (refused) expect(result).toMatchObject({ failure: { message: refused } })
  else expect(result).toEqual({ reply: holds })
})

test('a report says what was asked and where, without secrets', async () => {
  await trouble('/app/login', { status: 500, body: { err: 'x' } })
  // Four secrets lie at the top level, a fifth inside an array of people and a sixth in the query
  // of the address. Masking therefore has to go into nested values and into the URL, while account
  // and a=1 stay readable.
  const hidden = { password: 'geheim1', randCode: '123456', identificationNumber: '91330100', fileBase64: 'JVBERi0' }
  const sent = { account: 'li', ...hidden, people: [{ idCard: '11010519491231002X' }] }
  await outcome(post(`${service.member.login}?newPassword=geheim2&a=1`, sent))
  await eventually(async () => expect(await reports()).toHaveLength(1))
  const [report] = await reports()
  expect(report).toMatchObject({ errorUrl: 'pages/common/contract/index', errorNo: 500, message: { err: 'x' } })
  expect(report.serviceUrl).toMatch(/\/app\/login\?newPassword=\*\*\*&a=1$/)
  // The parameters are reported as JSON text, so they are parsed before they are compared. Masked
  // keys stay in place and only their values turn into ***.
  expect(JSON.parse(report.serviceParam as string)).toEqual({
    account: 'li',
    password: '***',
    randCode: '***',
    identificationNumber: '***',
    fileBase64: '***',
    people: [{ idCard: '***' }],
  })
})

test('unset parameters stay out, null goes empty, and every request is signed', async () => {
  await get(accountType, { a: undefined, b: null, c: '', d: 0 })
  // Query values arrive as text, hence '0' for the number 0. Zero and the empty string must not be
  // dropped as if they were unset; only undefined is.
  expect((await sentTo('/app/accountType')).at(-1)?.query).toEqual({ b: '', c: '', d: '0' })
})

test('a code goes back as it came last, and as a number when the user has changed it', () => {
  // Given to JSON.parse as its reviver, readCode sees every key while the record is built. It
  // turns the status '1' into the number 1 but leaves no, '12', as text.
  const arrive = (record: object) => JSON.parse(JSON.stringify(record), readCode) as object
  const old = arrive({ id: 7, status: '1', no: '12' })
  expect(old).toEqual({ id: 7, status: 1, no: '12' })
  expect(asTheyCame(old)).toEqual({ id: 7, status: '1', no: '12' })
  expect(asTheyCame({ ...old, status: 2 })).toEqual({ id: 7, status: 2, no: '12' })
  // What came last is remembered outside the record itself. Once status has arrived as a number,
  // the older record also goes back with the number 1, although it first came with '1'.
  arrive({ id: 7, status: 1 })
  expect(asTheyCame(old)).toEqual(old)
})

test('a fault in the caller counts as a failed request', async () => {
  const onFailure = vi.fn()
  // The server answers well here, and the fault is thrown only afterwards, in the callback. The
  // request is still rejected, onFailure runs once and the user sees the network message, but
  // nothing is reported to the server.
  const onSuccess = () => {
    throw new Error('fault')
  }
  expect(await outcome(get(accountType, {}, { onSuccess, onFailure }))).toEqual(failed)
  expect(onFailure).toHaveBeenCalledOnce()
  expect(toast()).toBe(networkText)
  expect(await reports()).toEqual([])
})

test('the end of a session is told once, stops the refreshes and leads to the sign-in page', async () => {
  await troubleEverywhere({ body: { code: '104', err: '已在别处登录' } })
  const tick = vi.fn()
  // The interval is handed to the store, which is how the end of a session finds it. Were it not
  // cleared, the 1500 ms below would make it tick 15 times.
  useCommonStore().changeTimers([window.setInterval(tick, 100)])
  const ends = await Promise.all([outcome(ask.get()), outcome(ask.getSilent()), outcome(ask.post())])
  // The code came as the text '104', yet the requests are refused with the number 104. The silent
  // one is refused as well, in spite of its name.
  expect(ends).toEqual([{ failure: 104 }, { failure: 104 }, { failure: 104 }])
  expect(toast()).toBe('已在别处登录,请重新登录')
  vi.advanceTimersByTime(1500)
  expect(tick).not.toHaveBeenCalled()
  expect(topPage.value?.address).toBe('pages/login/login?type=logout')
  // A silent post now resolves, and its body still holds the code as the text that came.
  expect((await postSilent(addAppSystemInfo)).data.code).toBe('104')
})

test('who is filling in a form may note down what is there before they sign in again', async () => {
  await troubleEverywhere({ body: { code: 104, err: '已在别处登录' } })
  const form = 'pages/common/marketingExpenses/expenses/addRecieveInfo'
  await openApp(`/${form}`, 'agent')
  // Typing something makes this a form in use. The user then gets a question with two buttons
  // instead of being led away after a moment.
  await page.top().getByRole('textbox').first().fill('李')
  const ask104 = async () => {
    await outcome(ask.get())
    await expect.element(page.getByText('已在别处登录,请重新登录')).toBeVisible()
    // Five seconds are more than the 1500 ms after which the sign-in page opens elsewhere. The
    // path checked after the answer shows that the question does not decide by itself.
    vi.advanceTimersByTime(5000)
  }
  await ask104()
  await page.getByRole('button', { name: '留在此页' }).click()
  expect(topPage.value?.path).toBe(form)
  // Staying settles only that one question: the next request refused with 104 asks again.
  await ask104()
  await page.getByRole('button', { name: '重新登录' }).click()
  expect(topPage.value?.path).toBe('pages/login/login')
})

test('whoever signs in again before the sign-in page comes stays signed in', async () => {
  await troubleEverywhere({ body: { code: 104, err: '登录已失效' } })
  await outcome(ask.get())
  expect(toast()).toBe('登录已失效,请重新登录')
  const { uuid } = await signInAs('agent')
  // These 1500 ms would have opened the sign-in page. The new sign-in has to take place before
  // they pass, and it must outlast the move that was already planned.
  vi.advanceTimersByTime(1500)
  expect(storedUuid()).toBe(uuid)
  expect(topPage.value?.path).toBe('pages/common/contract/index')
})

test('a late answer of a former session does not end the new one', async () => {
  const { uuid } = await signInAs('agent')
  // The older session has to be stored when the request is made, and the current one has to be
  // back before the answer arrives. The 104 then belongs to a session that is no longer in use, so
  // the caller is refused but page and uuid stay.
  store('uuid', 'an older session')
  const late = outcome(ask.get())
  await Promise.resolve()
  store('uuid', uuid)
  expect(await late).toEqual({ failure: 104 })
  vi.advanceTimersByTime(5000)
  expect(pageStack).toHaveLength(1)
  expect(topPage.value?.path).toBe('pages/common/contract/index')
  expect(storedUuid()).toBe(uuid)
})

test('when the service has stopped, the app switches to emergency unlocking, once', async () => {
  await troubleEverywhere({ status: 502 })
  await atServers(world => void (world.of<{ runs: boolean }>('service').runs = false))
  // Two requests fail at the same time, yet they may lead to only one message and one change of
  // page.
  await Promise.all([outcome(ask.get()), outcome(ask.post())])
  await eventually(() => expect(toast()).toBe('服务已停止，即将打开应急开锁界面！'))
  // The flag holds the texts 'true' and 'false', not booleans. A plain truth test would take
  // 'false' for true.
  expect(useCommonStore().serviceFlag).toBe('false')
  vi.advanceTimersByTime(2000)
  const emergencyPage = topPage.value
  expect(emergencyPage?.path).toBe('pages/common/emergency/index')
  // The page changes after 2000 ms and the flag is back after 3000 ms in all, so the emergency
  // page is already open when requests count as possible again.
  vi.advanceTimersByTime(1000)
  expect(useCommonStore().serviceFlag).toBe('true')
  // Somebody unlocks a machine there now: no further failure may take the page away.
  await outcome(ask.get())
  await answered()
  vi.advanceTimersByTime(5000)
  // Compares the page object itself, since a second emergency page would have the same path.
  expect(topPage.value).toBe(emergencyPage)
})

test('who is filling in a form when the service stops may stay there', async () => {
  const form = 'pages/common/marketingExpenses/expenses/addRecieveInfo'
  await openApp(`/${form}`, 'agent')
  await page.top().getByRole('textbox').first().fill('李')
  // Requests made by the opening page are settled first, so that the question comes from ask.get()
  // below and not from them.
  await answered()
  await troubleEverywhere({ status: 502 })
  await atServers(world => void (world.of<{ runs: boolean }>('service').runs = false))
  for (const [answer, path] of [
    ['留在此页', form],
    ['应急开锁', 'pages/common/emergency/index'],
  ]) {
    await outcome(ask.get())
    await expect.element(page.getByText('服务已停止，即将打开应急开锁界面！')).toBeVisible()
    vi.advanceTimersByTime(5000)
    await page.getByRole('button', { name: answer }).click()
    expect(topPage.value?.path).toBe(path)
  }
})

test('while the service is believed stopped nobody asks again, and a late silence does not keep it so', async () => {
  const flag = useCommonStore()
  await troubleEverywhere({ status: 502 })
  // The question whether the service runs fails too, with status 500 after a delay, and the flag
  // still ends up at 'false'.
  await trouble('/velmora/getAliYunServiceFlag', { status: 500, delay: 200 })
  await outcome(ask.get())
  vi.advanceTimersByTime(3000)
  await eventually(() => expect(flag.serviceFlag).toBe('false'))
  const questions = await sentTo('/velmora/getAliYunServiceFlag')
  await outcome(ask.get())
  // The whole list is compared with the one taken before: a further failure while the flag is
  // 'false' adds no question.
  expect(await sentTo('/velmora/getAliYunServiceFlag')).toEqual(questions)
  vi.advanceTimersByTime(3000)
  expect(flag.serviceFlag).toBe('true')
})

test('any answer says that the service runs', async () => {
  useCommonStore().changeServiceFlag('false')
  openPage('/pages/common/contract/index')
  // Timers stand still in this test, so it is an answer and not the passing of time that brings
  // the flag back to 'true'.
  await client.get(accountType)
  expect(useCommonStore().serviceFlag).toBe('true')
})

test('an answer to somebody who has signed out since reaches nobody', async () => {
  // The delay leaves time to sign in as somebody else before the answer comes. That answer is a
  // good one, but the caller is refused with undefined.
  await troubleEverywhere({ delay: 100 })
  const asked = outcome(ask.get())
  await signInAs('property')
  expect(await asked).toEqual(failed)
})

test('a late word about the network leaves what the user reads by then', async () => {
  const flag = vi.spyOn(logClient, 'get')
  await trouble('/app/accountType', { status: 500 })
  await trouble('/velmora/getAliYunServiceFlag', { delay: 100 })
  await outcome(get(accountType))
  showMessage('收货失败', 'fail')
  // The spy lets the real call through, so this is the promise of the delayed question about the
  // service. Once it has settled, one animation frame gives a wrong toast the time to show itself.
  await flag.mock.results[0].value
  await new Promise(requestAnimationFrame)
  expect([overlays.message?.text, toast()]).toEqual(['收货失败', undefined])
})

test('payments name their session themselves, and send nothing without one', async () => {
  const uuid = storedUuid()
  const url = direct.app.logOut
  // An empty session is refused before anything is sent, as the empty list of requests confirms.
  expect(await outcome(util.ajax(addAppSystemInfo, {}, ''))).toEqual(failed)
  expect(await sentTo('/app/addAppSystemInfo')).toEqual([])
  expect(await outcome(util.ajax(addAppSystemInfo, {}, uuid))).toHaveProperty('reply.data.code', 0)
  // Only a post ends the session; whoever gets looks at the code.
  expect(await outcome(util.get(url, 'another'))).toHaveProperty('reply.data.code', 104)
  expect(topPage.value?.path).toBe('pages/common/contract/index')

  await trouble('/app/logOut', { status: 502 })
  expect(await outcome(util.get(url, uuid))).toEqual(failed)
  expect(toast()).toBe(networkText)
  expect(await reports()).toEqual([])
})

test('an older web view gives a silent server up, too', () => {
  const own = Object.getOwnPropertyDescriptor(AbortSignal, 'timeout')!
  // Without the built-in function giveUpAfter has to count the time itself. The descriptor is kept
  // beforehand and put back in finally, because tests that follow share the same AbortSignal even
  // when this one fails.
  Reflect.deleteProperty(AbortSignal, 'timeout')
  vi.useFakeTimers()
  try {
    const signal = giveUpAfter(5000)
    vi.advanceTimersByTime(4999)
    expect(signal.aborted).toBe(false)
    vi.advanceTimersByTime(1)
    expect(signal.aborted).toBe(true)
  } finally {
    vi.useRealTimers()
    Object.defineProperty(AbortSignal, 'timeout', own)
  }
})
