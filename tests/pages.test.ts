/*
 * An agent opens an inner page straight by its address, which must stay in the hash with its
 * query.
 */
import { expect, test } from 'vitest'
import { openApp, page } from './support/app'

test('a page opens by its address for those who are signed in', async () => {
  await openApp('/pages/common/repair/index?snCode=X1', 'agent')
  await expect.element(page.top().getByText('维修记录')).toBeVisible()
  expect(location.hash).toBe('#/pages/common/repair/index?snCode=X1')
})
