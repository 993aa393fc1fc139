// Whoever taps sees that something happens, whatever the button is for.
import { expect, test } from 'vitest'
import { eventually, openApp, page, sentTo, trouble, type people } from '../support/app'

const line = page.getByRole('progressbar', { name: '正在处理' })

test('what the app asks for by itself shows nothing', async () => {
  await trouble('/firstPage/queryStatisticInfo', { delay: 300 })
  await openApp('/pages/index/index', 'property')
  // Once the request has reached the servers, its answer is still 300 ms away. Looking for the
  // line before the request went out would prove nothing.
  await eventually(async () => expect(await sentTo('/firstPage/queryStatisticInfo')).not.toEqual([]))
  expect(line.query()).toBeNull()
})

test('a tap that waits for the servers shows until they answer', async () => {
  await trouble('/app/smsSend', { delay: 700 })
  await openApp()
  await page.top().getByPlaceholder('请输入账号').fill('13800000001')
  const button = page.top().getByRole('button', { name: '获取验证码' })
  await button.click()
  await expect.element(line).toBeVisible()
  // The mark in the document comes and goes with the line, so both are looked at during the wait
  // and after it.
  expect(document.querySelector('[data-working]')).not.toBeNull()
  await expect.element(line).not.toBeInTheDocument()
  expect(document.querySelector('[data-working]')).toBeNull()
})

// `late` is the request that is slowed, `arrived` a text that it brings, and `below` a heading
// that stands under that text and must not be pushed down by it.
test.for([
  {
    path: '/pages/common/integral/integral?districtId=101',
    late: '/my/getUnclaimedUserPoint',
    arrived: '上班打卡',
    below: '兑换专区',
  },
  {
    path: '/pages/cleaning/children/scan/children/fault?no=X1230100001',
    late: '/assignment/queryAssignmentType',
    arrived: '不出纸',
    below: '上传图片',
  },
])('$arrived arrives late and leaves $below in its place', async ({ path, late, arrived, below }) => {
  await trouble(late, { delay: 500 })
  await openApp(path, 'cleaner')
  const heading = page.top().getByRole('heading', { name: below })
  await expect.element(heading).toBeVisible()
  // Shows that the place of the heading is measured before the answer is in; otherwise the same
  // finished page would be measured twice.
  expect(page.top().getByText(arrived).query()).toBeNull()
  const { top } = heading.element().getBoundingClientRect()
  await expect.element(page.top().getByText(arrived)).toBeVisible()
  expect(Math.abs(heading.element().getBoundingClientRect().top - top)).toBeLessThan(10)
})

test.for<[as: keyof typeof people, path: string, deleting: string]>([
  ['cleaner', '/pages/cleaning/children/mine/children/organManage', '/app/delOrgan'],
  ['agent', '/pages/common/authManage/index', '/agent/deleteManagePeople'],
  ['agent', '/pages/common/marketingExpenses/expenses/personalRecieveInfo', '/userAccount/userAccountDelete'],
])('while one is being deleted, %s is asked about the next, too: %s', async ([as, path, deleting]) => {
  await trouble(deleting, { silent: true })
  await openApp(path, as)
  const marks = page.top().getByRole('button', { name: /^(删除|移除.*)$/ })
  // Being in the document is enough here, since a mark may be hidden until its row is pushed
  // aside. The second one shows that there is a next entry to delete.
  await expect.element(marks.nth(1)).toBeInTheDocument()
  const question = page.getByRole('alertdialog')
  // Some are seen when their row is pushed aside.
  ;(marks.nth(0).element() as HTMLElement).click()
  await question.getByRole('button', { name: '确定' }).click()
  // The first deletion has reached the servers and gets no answer, so it is still going on when
  // the second mark is tapped.
  await eventually(async () => expect(await sentTo(deleting)).toHaveLength(1))
  ;(marks.nth(1).element() as HTMLElement).click()
  await expect.element(question).toBeVisible()
})
