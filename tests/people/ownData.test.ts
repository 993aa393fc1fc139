// Signed-in users change what the servers know of them.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/framework/pages'
import type { Account } from '../../sandbox/people/accounts'
import { atServers, codeSentTo, openApp, page, said, trouble } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'

const button = (name: string) => page.top().getByRole('button', { name, exact: true })
const field = (placeholder: string) => page.top().getByPlaceholder(placeholder)
/**
 * Polls, as pages change some time after the click that causes it.
 */
const path = (wanted: string) => expect.poll(() => topPage.value?.path).toBe(wanted)
const accountOf = (userId: number) =>
  atServers((world, userId) => world.of<Account[]>('accounts').find(account => account.userId === userId), userId)

test('a cleaner corrects name and picture', async () => {
  await openApp('/pages/login/personal?type=update', 'cleaner')
  await expect.element(field('请输入真实姓名')).toHaveValue('陈保洁')
  pickFiles(await pictureOf('me'))
  await page.top().getByText('头像').click()
  await page.getByText('从手机相册选择').click()
  // The request gets through, only its answer is lost: the user reads of a failure, yet the
  // servers have the new picture, as the next checks show.
  await trouble('/app/updateHeadImage', { lost: true })
  await page.getByRole('button', { name: '确定' }).click()
  await said('上传失败，请检查网络后重新上传')
  const { headPath } = (await accountOf(1))!
  expect(headPath).toMatch(/\/img\/head\/\d+$/)
  // In spite of the message, the page must show the picture that the servers hold now, not the
  // former one.
  await expect.element(page.top().getByRole('presentation').first()).toHaveAttribute('src', headPath)
  await field('请输入真实姓名').fill('陈晓洁')
  await button('确认').click()
  await said('修改成功')
  expect((await accountOf(1))!.name).toBe('陈晓洁')
})

test('after moving to another number, the user signs in with it', async () => {
  await openApp('/pages/login/reLogin', 'cleaner')
  await expect.element(page.top().getByText('13800000001')).toBeVisible()
  const number = field('请输入新手机号')
  await number.fill('12912345678')
  await button('获取验证码').click()
  await said('请输入正确的新手机号')
  await number.fill('13912345678')
  await button('获取验证码').click()
  await said('发送成功')
  // A code of five digits is turned down with the same words as a missing one.
  await field('请输入验证码').fill('12345')
  await button('确认').click()
  await said('请输入验证码')
  await field('请输入验证码').fill(await codeSentTo('13912345678'))
  // Faked only now, so that the steps before run in real time and the wait that starts after the
  // change can be moved on by hand.
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await button('确认').click()
  await said('手机号修改成功，请使用新手机号重新登录')
  // The message stays for a while before the app leads to the sign-in page. Moving the clock saves
  // that wait.
  vi.advanceTimersByTime(3000)
  await path('pages/login/login')
  expect(localStorage).toHaveLength(0)
  expect((await accountOf(1))!.mobile).toBe('13912345678')
})

// Property managers are held to 6 to 16 characters: the first row has 5, the third exactly 16. The
// second has 6, so it fails by its signs and not by its length. The agents' page has no such rule
// and takes a single letter.
test.for([
  ['property', 2, 'short', '密码长度为6~16位，请正确输入密码'],
  ['property', 2, '有中文的密码', '密码长度为6~16位，请正确输入密码'],
  ['property', 2, 'long_and~safe!16', '修改成功'],
  ['agent', 3, 'x', '修改成功'],
] as const)('the $0 page answers the new password $2 with $3', async ([role, userId, password, answer]) => {
  await openApp(`/pages/${role}/children/mine/children/editPassword/index`, role)
  await field('请输入原密码').fill('velmora1')
  await field('请输入新密码').fill(password)
  // Differing entries are reported first, even for a new password that would be refused anyway.
  await field('请再次输入新密码').fill('another')
  await button('确认').click()
  await said('新密码两次输入不一致')
  await field('请再次输入新密码').fill(password)
  await button('确认').click()
  await said(answer)
  // A refused change must leave the old password in force at the servers.
  expect((await accountOf(userId))!.password).toBe(answer === '修改成功' ? password : 'velmora1')
})

test('a password as long as the change allows also signs in', async () => {
  // Sixteen characters, the most that the change accepts. The sign-in field must not cut or refuse
  // them.
  const password = 'long_and~safe!16'
  await atServers((world, password) => {
    for (const account of world.of<Account[]>('accounts')) account.password = password
  }, password)
  await openApp()
  await field('请输入账号').fill('80002')
  await field('请输入密码').fill(password)
  await page.top().getByRole('checkbox').click()
  await button('登录').click()
  await path('pages/index/index')
})

test('users prove who they are with both sides of their identity card', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await openApp('/pages/common/authentication/index', 'property')
  pickFiles(await pictureOf('card'))
  // Both sides go the same way, and the picture laid ready above serves for each upload.
  const upload = async (side: string) => {
    await button(side).click()
    await page.getByText('从手机相册选择').click()
  }
  await upload('请上传身份证人像面')
  await said('上传成功')
  await button('保存').click()
  await said('身份证照片不能为空！')

  // The answer has a start date but no end, and a direction of 1. The page shows the picture
  // turned by 90 degrees and passes on the hint, but must not let it be saved.
  const unread = { code: 0, data: { startDate: '2016/05/20', direction: 1, info: '请核对' } }
  await trouble('/my/idcardBackUpload', { body: unread })
  await upload('请上传身份证国徽面')
  await said('请核对')
  await expect
    .element(button('请上传身份证国徽面').getByRole('presentation'))
    .toHaveAttribute('style', expect.stringContaining('rotate(90deg)'))
  await button('保存').click()
  await said('未识别有效日期，请重新上传国徽面！')
  // The picture is thrown out with the refusal, so the user has to upload that side again.
  expect(button('请上传身份证国徽面').getByRole('presentation').elements()).toHaveLength(0)

  await trouble('/my/idcardBackUpload')
  await upload('请上传身份证国徽面')
  await said('上传成功')
  await button('保存').click()
  await expect.element(page.getByText('2016.05.20 - 2036.05.20')).toBeVisible()
  await page.getByRole('button', { name: '重新上传' }).click()
  // Seeing the dates is not yet agreeing to them. Nothing may be verified at the servers before
  // the user confirms.
  expect((await accountOf(2))!.verified).toBeFalsy()
  await button('保存').click()
  await page.getByRole('button', { name: '确认无误' }).click()
  await said('身份认证成功')
  expect((await accountOf(2))!.verified).toBe(true)
})
