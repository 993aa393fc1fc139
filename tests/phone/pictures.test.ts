// Looking at pictures.
import { expect, test, vi } from 'vitest'
import { openPage, relaunch, topPage, userGoesBack } from '@/framework/pages'
import { previewImg } from '@/utils/pictures'
import { openApp, page } from '../support/app'
import { touch } from '../support/finger'

const picture = (colour: string) => ({
  url: `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg"><path fill="${colour}"/></svg>`)}`,
})

// The first that loads what shows them.
test('pictures leave the rows below them as they were', async () => {
  await openApp('/pages/cleaning/children/mine/cleaningSetting', 'cleaner')
  await expect.element(page.top().getByText('关于我们')).toBeVisible()
  // The computed style is live: arrow.lineHeight is read anew at the end, while the copy taken out
  // of it keeps the value from before the pictures were shown.
  const arrow = getComputedStyle(document.querySelector('.van-cell__right-icon')!)
  const { lineHeight } = arrow
  void previewImg([picture('red')])
  await expect.element(page.getByText('1 / 1')).toBeVisible()
  expect(arrow.lineHeight).toBe(lineHeight)
})

test('a tap closes the pictures', async () => {
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  const looking = previewImg([picture('red')])
  await expect.element(page.getByText('1 / 1')).toBeVisible()
  const shown = document.querySelector('.van-image-preview__image')!
  // On a busy machine a tap would last too long for one.
  vi.useFakeTimers({ toFake: ['Date'] })
  await touch(shown, 'touchStart')
  await touch(shown, 'touchEnd')
  // The promise settles when the pictures close, so a tap that closed nothing would leave the test
  // waiting here until it times out.
  await looking
  await expect.element(page.getByText('1 / 1')).not.toBeInTheDocument()
})

test('"back" closes the pictures before their page, and a new start takes both away', async () => {
  await openApp('/pages/common/repair/index', 'agent')
  openPage('/pages/common/contract/index')
  const pictures = [picture('red'), picture('green')]
  // The index counts from 0, so 1 opens the second of the two pictures, shown as "2 / 2".
  const looking = previewImg(pictures, 1)
  await expect.element(page.getByText('2 / 2')).toBeVisible()
  userGoesBack()
  await looking
  // One step back took the pictures alone; had it taken the page as well, the repair page would be
  // on top.
  expect(topPage.value?.path).toBe('pages/common/contract/index')

  // Nobody waits for this promise, because the new start has to come while the pictures are still
  // open.
  void previewImg(pictures)
  await expect.element(page.getByText('1 / 2')).toBeVisible()
  relaunch('/pages/common/repair/index')
  await expect.element(page.getByText('1 / 2')).not.toBeInTheDocument()
})
