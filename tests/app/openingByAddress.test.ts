/*
 * Checks that the address and the page stack follow each other in both directions, and that
 * someone who is not signed in is led to the sign-in page instead. Changes of the address are
 * awaited, because they come later than the change of the stack.
 */
import { expect, test } from 'vitest'
import { openPage, pageStack } from '@/framework/pages'
import { makeCurrent } from '@/store/lifecycle'
import { usePropertyStore } from '@/store/modules/property'
import { eventually, openApp, page, reloadApp } from '../support/app'

const paths = () => pageStack.map(({ path }) => path)

test('the address follows the page on top, opens it directly and survives a reload', async () => {
  await openApp('/pages/common/repair/index?snCode=X1', 'agent')
  await expect.element(page.top().getByText('维修记录')).toBeVisible()
  openPage('/pages/common/contract/index', { id: 5 })
  await eventually(() => expect(location.hash).toBe('#/pages/common/contract/index?id=5'))
  makeCurrent({ id: 12, districtName: '人民公园', propertyId: 4 })
  // After a reload only the page in the address is open, without the one that lay below, while the
  // chosen site is still known by its id, 12.
  reloadApp()
  expect(paths()).toEqual(['pages/common/contract/index'])
  expect(usePropertyStore().siteId).toBe(12)
})

test("the browser's back is the app's back", async () => {
  await openApp('/pages/common/repair/index', 'agent')
  openPage('/pages/common/contract/index')
  await eventually(() => expect(location.hash).toContain('contract'))
  history.back()
  await eventually(() => expect(paths()).toEqual(['pages/common/repair/index']))
  expect(location.hash).toBe('#/pages/common/repair/index')
})

test('who is not signed in lands on the sign-in page', async () => {
  await openApp('/pages/common/repair/index')
  expect(paths()).toEqual(['pages/login/login'])
})
