/*
 * Checks how the inventory page sorts a site's products by state, and that it keeps to the site
 * chosen last. The first test feeds it fixed groups, and the second delays an answer so that two
 * sites' products arrive in the wrong order.
 */
import { expect, test } from 'vitest'
import { holdAnswer, openApp, page, trouble } from '../support/app'

const top = () => page.top()

/**
 * Two devices in state 4 make 上线(2). The one in state 7 counts only towards 全部(3).
 */
const groups = [
  {
    productSort: '蓝牙网关',
    details: [4, 4, 7].map((state, nth) => ({ state, snCode: `WG${nth}`, specifications: 'WG-1' })),
  },
  { productSort: '纸卷', details: [{ materielFullName: '大盘纸', currentInventory: 12, onTheWay: 5 }] },
]

test('what a site holds is narrowed by state, kind by kind', async () => {
  await trouble('/customerProduct/query', { body: { code: 0, data: groups } })
  await openApp('/pages/common/productInventory/index', 'agent')
  await top().getByRole('button', { name: '全部(3)' }).click()
  const choices = top().getByRole('button', { name: /^(全部|上线|未使用|返修|返厂|在途)\(\d\)$/ })
  // 全部(3) appears twice: once on the button that opened the choices and once among them.
  await expect
    .poll(() => choices.elements().map(({ textContent }) => textContent!.trim()))
    .toEqual(['全部(3)', '全部(3)', '上线(2)', '未使用(0)', '返修(0)', '返厂(0)', '在途(0)'])
  await top().getByRole('button', { name: '上线(2)' }).click()
  await expect.element(top().getByText('WG2')).not.toBeInTheDocument()
  await expect.element(top().getByText('WG1')).toBeVisible()
  await top().getByText('纸卷').click()
  await expect.element(top().getByText('(其中5个在途)')).toBeVisible()
})

test("another site, chosen while the first one's products are on their way, shows its own", async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  // Only the first request is held back; the one for the site chosen next is answered at once.
  const arrive = holdAnswer('post', '/customerProduct/query')
  await openApp('/pages/common/productInventory/index', 'agent')
  await top().getByRole('heading').getByRole('button').click()
  await top().getByText('798艺术区').click()
  await expect.element(top().getByRole('heading').getByRole('button')).toHaveTextContent('798艺术区')
  await expect.element(top().getByText('X12401126000')).toBeVisible()
  // The first site's products arrive last and must not replace those on show.
  await arrive()
  await expect.element(top().getByText('X12401126000')).toBeVisible()
})
