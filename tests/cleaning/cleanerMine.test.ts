/*
 * Opens the cleaner's own tab with figures laid down at the sandbox servers and checks which
 * entries, counts and shares it shows. openMine does the common part: it changes the figures,
 * starts the app, turns to the tab and waits for the site, after which a test looks at the rows.
 * The test of clocked hours opens its page directly, before the site is known.
 */
import { afterEach, expect, test } from 'vitest'
import { GLOBAL } from '@/common/config'
import { topPage } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import type { CleanerProfile } from '@/pages/cleaning/profile'
import type { Message } from '../../sandbox/people/messages'
import { atServers, eventually, openApp, page, sentTo } from '../support/app'

afterEach(() => void (GLOBAL.reviewNumber = ''))

const row = (name: string | RegExp) => page.top().getByRole('button', { name })

/** Opens the tab for a cleaner of whom the servers tell this. */
async function openMine(figures: Partial<CleanerProfile>) {
  // The figures are merged over those already there, so a test names just the ones it cares about.
  // They must be in place before the app starts and asks for them.
  await atServers(
    (world, figures) => void Object.assign(world.of<Record<number, object>>('cleanerFigures')[1], figures),
    figures,
  )
  await openApp('/pages/cleaning/index', 'cleaner')
  await row('我').click()
  // Waiting for the site keeps the checks that follow, some of which do not wait, from running on
  // a tab that is still empty.
  await expect.element(row('我的当前站点')).toHaveTextContent('武林广场地铁站')
}

test('each entry tells how much waits behind it', async () => {
  await atServers(world => world.of<Message[]>('messages').forEach(message => (message.status = 1)))
  await openMine({ reportCount: 5, eventRepairCount: 2 })
  // A plain string would match as a part of the text; the anchored pattern proves that no count
  // follows.
  await expect.element(row('我的消息')).toHaveTextContent(/^我的消息$/)
  await expect.element(row('我的上报')).toHaveTextContent('我的上报5')
  await expect.element(row('我的积分')).toHaveTextContent('有积分待领取')
  await expect.element(row('报事报修')).toHaveTextContent('报事报修2')
  await row('我的积分').click()
  await eventually(() =>
    expect(topPage.value?.address).toBe(
      'pages/common/integral/integral?districtId=101&weixinBindFlag=0&authenticationFlag=0',
    ),
  )
})

test('clocked hours are asked for anew once the site is known', async () => {
  await openApp('/pages/cleaning/children/mine/children/check', 'cleaner')
  const sites = async () => (await sentTo('/my/dutyList')).map(({ body }) => body.districtId)
  await eventually(async () => expect(await sites()).toEqual(['']))
  makeCurrent({ id: 101, districtName: '武林广场地铁站' })
  await eventually(async () => expect(await sites()).toEqual(['', 101]))
})

test('points and event repairs are there for those who have them', async () => {
  await openMine({ pointState: false, eventRepairFlag: 0 })
  await expect.element(row('设置')).toBeVisible()
  expect(row('我的积分').query()).toBeNull()
  expect(row('报事报修').query()).toBeNull()
})

test('reviewers of the app see neither accounts to bind nor points', async () => {
  GLOBAL.reviewNumber = '13800000001'
  await openMine({ pointState: true })
  expect(row('绑定微信').query()).toBeNull()
  expect(row('我的积分').query()).toBeNull()
})

test.for([
  { count: 8, folds: false },
  { count: 9, folds: true },
])('of $count restrooms eight show at first', async ({ count, folds }) => {
  // Nine restrooms are T1 to T9, so a pattern of one digit can find them all; eight show, and the
  // ninth comes with 展开.
  await openMine({ toiletS: Array.from({ length: count }, (_, nth) => ({ no: `T${nth + 1}`, gender: '0' })) })
  const restrooms = page.top().getByText(/^T\d$/)
  expect(restrooms.all()).toHaveLength(8)
  expect(!!row('展开').query()).toBe(folds)
  if (!folds) return
  await row('展开').click()
  await expect.element(page.top().getByText('T9')).toBeVisible()
})

// Of 5, 1, 0 and 2, eight in all, the shares are 62.5, 12.5, 0 and 25 percent, rounded to 63, 13,
// 0 and 25. Their sum of 101 does no harm, as flex-grow is relative. Four zeros share the bar
// evenly, where a plain division by the sum would fail.
test.for([
  { results: [0, 0, 0, 0], shares: ['25', '25', '25', '25'] },
  { results: [5, 1, 0, 2], shares: ['63', '13', '0', '25'] },
])('tasks that ended as $results share the bar by $shares', async ({ results, shares }) => {
  const [ontimeCount, overtimeCount, cancelCount, todoCount] = results
  await openMine({ ontimeCount, overtimeCount, cancelCount, todoCount })
  const parts = [...document.querySelectorAll<HTMLElement>('.bar span')]
  expect(parts.map(part => part.textContent?.trim())).toEqual(results.map(String))
  expect(parts.map(part => part.style.flexGrow)).toEqual(shares)
  await row('详情').click()
  await expect.element(row('任务')).toHaveAttribute('aria-current', 'page')
})
