/*
 * Rests a finger on the second of two pictures on an Android phone and follows the picture into
 * the album. The touch is made by hand from events and a clock that is moved on, after which the
 * offered button passes the picture to the Album plugin. The plugin's mock then shows what would
 * have been stored.
 */
import '../support/android'
import { expect, test, vi } from 'vitest'
import { previewImg } from '@/utils/pictures'
import { openApp, page, said } from '../support/app'
import { plugins } from '../support/phone'

test('a finger that rests on a picture saves it to the album', async () => {
  const save = vi.fn()
  plugins.Album = { save }
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  const pictures = ['red', 'blue'].map(colour => ({
    url: `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg"><path fill="${colour}"/></svg>`)}`,
  }))
  void previewImg(pictures, 1)
  await expect.element(page.getByText('2 / 2')).toBeVisible()

  const picture = document.querySelectorAll('.van-image-preview__image')[1]
  const touch = new Touch({ identifier: 1, target: picture, clientX: 100, clientY: 300 })
  const finger = (type: string, touches: Touch[]) =>
    picture.dispatchEvent(new TouchEvent(type, { bubbles: true, cancelable: true, touches, changedTouches: [touch] }))
  vi.useFakeTimers({ toFake: ['Date'] })
  finger('touchstart', [touch])
  // Only Date is faked, so this makes the touch 700 ms long without any waiting.
  vi.advanceTimersByTime(700)
  finger('touchend', [])
  vi.useRealTimers()

  await page.getByRole('button', { name: '保存图片' }).click()
  await said('保存成功')
  const [{ data, type }] = save.mock.calls[0]
  expect(type).toBe('image/svg+xml')
  // The data is plain base64 without the head of a data address, and "blue" proves that the
  // picture on show was taken, not the first.
  expect(atob(data)).toContain('fill="blue"')
})
