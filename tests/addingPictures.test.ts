/*
 * Takes an installer's work order page through two failed uploads, two good ones and a deletion. A
 * stubbed album hands each choice a new picture without the browser's file dialog. Results are
 * checked on the page and, after the deletion, also in the file ids that the servers hold.
 */
import { expect, test, vi } from 'vitest'
import { atServers, openApp, page, trouble } from './support/app'

const add = () => page.top().getByLabelText('添加照片')
const photos = () => page.top().getByAltText('照片')
const kept = () => atServers(world => world.of<{ fileId: number }[]>('files').map(({ fileId }) => fileId))

/** The phone's album hands over a picture whenever it is asked. */
function fillAlbum() {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const canvas = document.createElement('canvas')
    canvas.toBlob(blob => {
      const album = new DataTransfer()
      album.items.add(new File([blob!], 'site.png', { type: 'image/png' }))
      // An input takes its files as a FileList, which a DataTransfer can supply. Setting them
      // fires no change event, so one is sent by hand.
      this.files = album.files
      this.dispatchEvent(new Event('change'))
    })
  })
}
async function choose() {
  await add().click()
  await page.getByText('从手机相册选择').click()
}

test('pictures reach the servers at once and leave them when deleted; what was refused is not shown', async () => {
  fillAlbum()
  await openApp('/pages/common/workOrder/installWorkOrder/noItemsReturn?id=1', 'installer')
  await trouble('/uploadFile/orderCertificate', { body: { code: 1, err: '图片过大' } })
  await choose()
  await expect.element(page.getByText('图片过大')).toBeVisible()
  await trouble('/uploadFile/orderCertificate', { status: 500 })
  await choose()
  await expect.element(page.getByText('网络连接异常，请确保网络良好')).toBeVisible()
  expect(photos().length).toBe(0)

  // Without a reply to give, the address takes uploads again.
  await trouble('/uploadFile/orderCertificate')
  await choose()
  await expect.element(photos()).toBeVisible()
  await choose()
  await expect.element(photos().nth(1)).toBeVisible()
  // Read once the second photo is visible, so that both ids are there. Deleting the first photo
  // must leave just this one.
  const [, second] = await kept()
  await page.top().getByLabelText('删除照片').first().click()
  await expect.element(page.getByText('删除成功')).toBeVisible()
  expect(await kept()).toEqual([second])
  expect(photos().length).toBe(1)
})
