// The user leaves the app to the next one.
import { expect, test, vi } from 'vitest'
import { topPage } from '@/framework/pages'
import { ownValue } from '@/platform/storage'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { logout } from '@/utils'
import { atServers, openApp, page, trouble } from '../support/app'

/**
 * Counts the sessions the servers hold. One means the user is still signed in there, none that
 * signing out has reached them.
 */
const sessions = () => atServers(world => world.of<unknown[]>('sessions').length)

test('signing out is asked first, and leaves nothing of the user behind', async () => {
  await openApp('/pages/common/repair/index', 'agent')
  // A stored value, a store flag and a running timer are set up here, one of each kind of thing
  // that signing out has to clear.
  ownValue('searchHistory').write(['A1'])
  const common = useCommonStore(pinia)
  common.changeScanPer(true)
  const refresh = vi.fn()
  common.changeTimers([window.setInterval(refresh, 10)])

  // The promise is not awaited yet. It settles only after the question is answered, so awaiting it
  // here would block the taps below.
  const kept = logout()
  await expect.element(page.getByText('是否退出登录？')).toBeVisible()
  await page.getByText('取消').click()
  await kept
  expect(await sessions()).toBe(1)
  expect(topPage.value?.path).toBe('pages/common/repair/index')

  const left = logout()
  await page.getByText('确定').click()
  await left
  expect(topPage.value?.path).toBe('pages/login/login')
  expect(await sessions()).toBe(0)
  expect(localStorage).toHaveLength(0)
  expect(common.scanPer).toBeUndefined()
  expect(common.timers).toEqual([])
})

test('without an answer the user may leave this phone alone', async () => {
  await openApp('/pages/common/repair/index', 'agent')
  // The servers fail to answer the request, so a second question follows the first. Only after 确定
  // has been tapped in both does the app forget the user on this phone.
  await trouble('/app/logOut', { status: 502 })
  const left = logout()
  await page.getByText('确定').click()
  await expect.element(page.getByText('服务器没有响应，是否仅在本机退出登录？')).toBeVisible()
  await page.getByText('确定').click()
  await left
  expect(topPage.value?.path).toBe('pages/login/login')
  expect(localStorage).toHaveLength(0)
})

test('who is refused stays signed in and learns why', async () => {
  await openApp('/pages/common/repair/index', 'agent')
  await trouble('/app/logOut', { body: { code: 1, err: '请稍后再试' } })
  // Whoever calls it, the page's own handler tells the user.
  const refused = expect(logout()).rejects.toThrow('请稍后再试')
  await page.getByText('确定').click()
  await refused
  // The login record must outlast the refusal, because the session was not ended.
  expect(localStorage.getItem('loginStorage')).toBeTruthy()
})
