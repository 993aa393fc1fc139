/*
 * Follows a cleaner through the list of reported faults, which loads by scrolling, and through
 * giving up the account, after which the app is back at its login page.
 */
import { expect, test } from 'vitest'
import { atServers, openApp, page } from '../support/app'

const cards = () => page.top().getByRole('article')
/**
 * Going to the top first makes the second step a move downwards even if the list already stood at
 * its end. The events are sent by hand, so nothing waits for the browser's own.
 */
function toBottom() {
  const content = document.querySelector('.page.top .content')!
  for (const top of [0, 99999]) {
    content.scrollTop = top
    content.dispatchEvent(new Event('scroll'))
  }
}

test('reported faults arrive ten at a time, and the cleaner confirms that one is mended', async () => {
  await openApp('/pages/cleaning/children/mine/children/repair', 'cleaner')
  // The 23 faults come as 10, 10 and 3, and the short last portion ends the list.
  for (const count of [10, 20, 23]) {
    await expect.element(cards().nth(count - 1)).toBeVisible()
    expect(cards().elements()).toHaveLength(count)
    toBottom()
  }
  await expect.element(page.top().getByText('没有更多了')).toBeVisible()
  await cards().nth(3).getByRole('button').click()
  await expect.element(page.top().getByRole('button', { name: '确认解决' })).toBeDisabled()
  await page.top().getByRole('button', { name: '返回' }).click()
  await cards().nth(4).getByRole('button').click()
  await page.top().getByRole('button', { name: '确认解决' }).click()
  await expect.element(cards().nth(4).getByText('已解决')).toBeVisible()
})

test('who gives up being a cleaner starts as a stranger', async () => {
  await openApp('/pages/cleaning/children/mine/cleaningSetting?mobile=13800000001', 'cleaner')
  localStorage.setItem('firstUse', '1')
  await page.top().getByText('注销账号').click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(page.top().getByPlaceholder('请输入账号')).toBeVisible()
  // The whole storage is compared, so firstUse must be the one entry that survives.
  expect({ ...localStorage }).toEqual({ firstUse: '1' })
  expect(await atServers((world, _, { accounts }) => accounts(world).some(({ userId }) => userId === 1))).toBe(false)
})
