/*
 * Follows a newcomer from proving a phone number, through the page about the person, to the page
 * for joining a site. The helpers proveNumber and tellWhoYouAre walk the first two steps and must
 * run in that order, as each ends by waiting for the next page. The account is not registered
 * until the last page, by joining or by skipping, so the tests about lost or empty answers
 * interfere there. What was really registered is read from the servers' accounts and memberships.
 */
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { goBack, topPage } from '@/framework/pages'
import { loginRecord } from '@/store/session'
import type { Account } from '../../sandbox/people/accounts'
import { atServers, codeSentTo, holdAnswer, openApp, page, said, trouble } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'

const mobile = '13912345678'
const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const field = (placeholder: string) => page.top().getByPlaceholder(placeholder)
const path = (wanted: string) => expect.poll(() => topPage.value?.path).toBe(wanted)
/**
 * Takes the last account, as a new one is added at the end, so it is only meaningful after
 * registering. Each site asked for becomes a pair of id and status: [101, 0] is a request for site
 * 101 that is still open.
 */
const newcomer = () =>
  atServers(world => {
    const account = world.of<Account[]>('accounts').at(-1)!
    const sites = world.of<{ userId: number; districtId: number; status: number }[]>('memberships')
    const asked = sites.filter(({ userId }) => userId === account.userId)
    return { account, asked: asked.map(({ districtId, status }) => [districtId, status]) }
  })

/** Up to the page that asks newcomers who they are. */
async function proveNumber() {
  await openApp()
  await field('请输入账号').fill(mobile)
  await button('获取验证码').click()
  await field('请输入验证码').fill(await codeSentTo(mobile))
  await page.top().getByRole('checkbox').click()
  await button('登录').click()
  await path('pages/login/personal')
}

async function tellWhoYouAre() {
  await field('请输入真实姓名').fill('林小满')
  await page.top().getByRole('radio', { name: '女' }).click()
  // Timeouts are still faked when this helper returns. Callers that need them must move the clock
  // on or go back to real timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await button('确认').click()
  await expect.element(button('确认')).toBeDisabled()
  await said('保存成功')
  await path('pages/login/joinOrgan')
}

test('a new number registers as a cleaner, with a picture, and asks to join a site', async () => {
  await proveNumber()
  await button('修改').click()
  await said('注册时不可修改手机号')
  // The file is prepared before the clicks, so that it is ready when the app asks for one.
  pickFiles(await pictureOf('me'))
  await page.top().getByText('头像').click()
  await page.getByText('从手机相册选择').click()
  await page.getByRole('button', { name: '确定' }).click()
  await said('上传成功')

  await tellWhoYouAre()
  await button('申请加入').click()
  await said('输入要申请加入的站点编号')
  await field('输入要申请加入的站点编号').fill('999')
  await button('申请加入').click()
  await said('站点编号不存在，请核对后重新输入')
  await field('输入要申请加入的站点编号').fill('600101')
  // Holds the answer that tells whether the site exists, to have time to try the button and the
  // field while the lookup runs.
  const arrive = holdAnswer('get', '/app/existOrgan')
  await button('申请加入').click()
  await expect.element(button('申请加入')).toBeDisabled()
  // The number that is looked up can't be changed meanwhile.
  ;(field('输入要申请加入的站点编号').element() as HTMLElement).focus()
  await userEvent.keyboard('2')
  await arrive()
  await said('已提交，请耐心等待')
  // The app shows its thanks for a while before it opens the cleaner's home, and that delay runs
  // on the faked clock.
  vi.advanceTimersByTime(2000)
  await path('pages/cleaning/index')

  const { account, asked } = await newcomer()
  expect(account).toMatchObject({ mobile, name: '林小满', sex: '女', roleId: 2 })
  expect(account.headPath).toMatch(/\/img\/head\/\d+$/)
  expect(asked).toEqual([[101, 0]])
  expect(loginRecord()).toMatchObject({ number: mobile, type: 'cleaning', isAdmin: false, userId: account.userId })
})

test('a newcomer may leave the site for later', async () => {
  await proveNumber()
  await tellWhoYouAre()
  // One step back is no step lost.
  goBack()
  await expect.element(field('请输入真实姓名')).toHaveValue('林小满')
  await button('确认').click()
  await said('保存成功')
  await field('输入要申请加入的站点编号').fill('600101')
  await button('跳过').click()
  await path('pages/cleaning/index')
  expect((await newcomer()).asked).toEqual([])
})

test('what newcomers say of themselves is checked', async () => {
  // The number in the address has ten digits, one too few. The form checks name, sex, identity
  // number and phone in that order, so this fault is reported only when the others are out of the
  // way.
  await openApp(`/pages/login/personal?type=add&phone=1391234567`)
  const name = field('请输入真实姓名')
  // In turn: empty, too short at one character, with a space, with Latin letters, and too long at
  // 21 characters. The name used afterwards shows that a middle dot is allowed.
  for (const wrong of ['', '林', '林 小满', 'Lin小满', '林'.repeat(21)]) {
    await name.fill(wrong)
    await button('确认').click()
    await said('请输入中文字符的真实姓名')
  }
  await name.fill('古丽·买买提')
  await button('确认').click()
  await said('请选择性别')
  await page.top().getByRole('radio', { name: '男' }).click()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await field('请输入身份证号').fill('330106199013072418')
  await button('确认').click()
  await said('请输入正确格式的身份证号')
  vi.advanceTimersByTime(1500)
  await said('请填写正确的身份证号')
  // An empty identity number passes, so the check moves on to the phone.
  await field('请输入身份证号').fill('')
  await button('确认').click()
  await said('请输入正确格式手机号')
})

test('who is registered already, though the answer was lost, reads so and can go back to sign in', async () => {
  await proveNumber()
  await tellWhoYouAre()
  vi.useRealTimers()
  await field('输入要申请加入的站点编号').fill('600101')
  // The servers carry out the registration but the answer never arrives. The second try therefore
  // meets a number that is taken, and the message has to explain that the first may have worked.
  await trouble('/app/registerOrUpdate', { lost: true })
  await button('申请加入').click()
  await said('网络连接异常，请确保网络良好')
  await trouble('/app/registerOrUpdate')
  await button('申请加入').click()
  await expect.element(page.getByText('该手机号已注册。上次提交未收到答复，可能已经成功。')).toBeVisible()
  await page.getByRole('button', { name: '知道了' }).click()
  // Two steps back lead over the page about the person to the one for signing in.
  goBack(2)
  await path('pages/login/login')
})

test('who is registered by an answer that signs nobody in does that on the first page', async () => {
  await proveNumber()
  await tellWhoYouAre()
  vi.useRealTimers()
  // The answer reports success but brings no account data, so there is nothing to sign in with and
  // the user is sent to the login page.
  await trouble('/app/registerOrUpdate', { body: { code: 0, data: null } })
  await button('跳过').click()
  await path('pages/login/login')
})
