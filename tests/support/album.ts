import { vi } from 'vitest'
import { page } from './app'

/** The phone's album hands over a picture whenever it is asked. */
export function fillAlbum() {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const canvas = document.createElement('canvas')
    canvas.toBlob(blob => {
      const album = new DataTransfer()
      album.items.add(new File([blob!], 'site.png', { type: 'image/png' }))
      this.files = album.files
      this.dispatchEvent(new Event('change'))
    })
  })
}
/** Adds a picture from the album to the row of photos on the page. */
export async function addPicture() {
  await page.top().getByLabelText('添加照片').click()
  await page.getByText('从手机相册选择').click()
}
