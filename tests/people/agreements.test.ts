/*
 * Reads the agreements without signing in and checks what the app does with markup from the
 * servers. Most tests replace the answer of one request, open the service text by its address and
 * look at what is drawn. Encoded and plain markup must both be readable, while scripts, overlays
 * and links must not take the app away from its page.
 */
import { expect, test, vi } from 'vitest'
import { openApp, page, trouble } from '../support/app'

test('the agreements open from the sign-in page', async () => {
  await openApp()
  await page.top().getByRole('button', { name: '《隐私政策》' }).click()
  await expect.element(page.top().getByText('Velmora保洁隐私政策')).toBeVisible()
  await page.top().getByRole('button', { name: '返回' }).click()
  await page.top().getByRole('button', { name: '《服务协议》' }).click()
  await expect.element(page.top().getByText('Velmora保洁服务协议')).toBeVisible()
})

// encodeURI leaves signs such as / and # alone, encodeURIComponent encodes them as well, and both
// must be undone. The rows that are not encoded write the percent sign as &#37;, so decoding finds
// nothing to trip over and the browser turns it into % afterwards.
test.for([
  ['encoded', encodeURI('<p>100%有效<img src="x" onerror="document.title=\'taken\'"></p>')],
  ['encoded to the last sign', encodeURIComponent('<p>100%有效</p>')],
  [
    'with things that lead away or lie over all',
    '<p>100&#37;有效</p><map name="m"><area href="http://x"></map><p popover>x</p><dialog id="d">x</dialog>',
  ],
  ['not encoded', '<p>100&#37;有效</p><script>document.title="taken"</script>'],
])('markup that came %s shows its text and cannot act', async ([, data]) => {
  await trouble('/userProtocol/getContent', { body: { code: 0, data } })
  await openApp('/pages/login/serviceDoc?urlType=service')
  await expect.element(page.top().getByText('100%有效')).toBeVisible()
  expect(document.querySelector('.rich-text')?.innerHTML).not.toMatch(/onerror|script|area|popover|dialog/)
})

test('links to other places open outside the app, and none takes its place', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  const other = ['https://x.example/a', 'tel:4001', 'mailto:a@x.example']
  // The last four must do nothing at all: three point into the app's own origin, and sms: is not
  // among the kinds that are let out.
  const links = [...other, '/index.html', '#top', `${location.origin}/x`, 'sms:4001']
  const data = links.map(link => `<a href="${link}">${link}</a> `).join('')
  await trouble('/userProtocol/getContent', { body: { code: 0, data } })
  await openApp('/pages/login/serviceDoc?urlType=service')
  const here = location.href
  for (const link of links) await page.top().getByRole('link', { name: link, exact: true }).click()
  expect(open.mock.calls).toEqual(other.map(link => [link]))
  // The hash holds the address of the current page, so even a followed `#top` would lead away from
  // it.
  expect(location.href).toBe(here)
})

test('a text that cannot be decoded is not shown', async () => {
  // The bare % is not followed by two hex digits, so decoding throws. The page then has to say
  // that there is nothing, instead of showing raw text.
  await trouble('/userProtocol/getContent', { body: { code: 0, data: '<p>100%有效</p>' } })
  await openApp('/pages/login/serviceDoc?urlType=service')
  await expect.element(page.top().getByText('暂无内容')).toBeVisible()
})
