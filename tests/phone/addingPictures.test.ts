/*
 * These tests follow pictures from the choice in the album to the servers and back out again. Some
 * open real forms against the simulated servers; others mount PhotoRow alone with a mocked store,
 * which lets them decide when and how an upload ends. The common question is what the row shows
 * and the form sends when an upload or deletion is refused, slow or left without an answer. The
 * album has to be filled before a picture is added, and mocks are restored after each test.
 */
import { h, ref } from 'vue'
import { afterEach, expect, test, vi } from 'vitest'
import PhotoRow from '@/components/attachments/PhotoRow.vue'
import type { PhotoStore } from '@/components/attachments/photos'
import { userGoesBack } from '@/framework/pages'
import { choosePictures } from '@/utils/pictures'
import { addPicture, fillAlbum } from '../support/album'
import { atServers, openApp, page, said, showInPage, trouble } from '../support/app'
import { tap } from '../support/finger'

const add = () => page.top().getByLabelText('添加照片')
const photos = () => page.top().getByAltText('照片')
/**
 * Gives the numbers of the stored files in the order the servers keep them, so a test can tell
 * which picture is left.
 */
const kept = () => atServers(world => world.of<{ fileId: number }[]>('files').map(({ fileId }) => fileId))

afterEach(() => void vi.restoreAllMocks())

test('pictures reach the servers at once and leave them when deleted; what was refused can be sent again', async () => {
  fillAlbum()
  await openApp('/pages/common/workOrder/installWorkOrder/noItemsReturn?id=1', 'installer')
  // Code 0 without data is no success, because there is no file to refer to. It must be reported
  // like a failed upload.
  await trouble('/uploadFile/orderCertificate', { body: { code: 0, data: null } })
  await addPicture()
  await expect.element(page.getByText('上传失败')).toBeVisible()
  await trouble('/uploadFile/orderCertificate', { body: { code: 1, err: '图片过大' } })
  await addPicture()
  await expect.element(page.getByText('图片过大')).toBeVisible()
  // A refused picture may be offered for another try, but it must not stand among the photos.
  expect(photos().length).toBe(0)

  await trouble('/uploadFile/orderCertificate')
  await page.top().getByText('轻触重试').click()
  await expect.element(photos()).toBeVisible()
  await addPicture()
  await expect.element(photos().nth(1)).toBeVisible()
  // Remembers the number of the second file. Deleting the first photo must leave exactly this one,
  // which also shows that the right file was removed.
  const [, second] = await kept()
  await page.top().getByLabelText('删除照片').first().click()
  await expect.element(page.getByText('删除成功')).toBeVisible()
  expect(await kept()).toEqual([second])
  expect(photos().length).toBe(1)
})

test('where a picture may be sent later it stays, and a full row takes no more', async () => {
  fillAlbum()
  const kept = ref<{ url: string }[]>([])
  // Only the first upload fails. A success is set later in the test, before the picture is sent
  // again.
  const upload = vi.fn<PhotoStore<{ url: string }>['upload']>().mockRejectedValueOnce(new Error('no network'))
  const remove = vi.fn().mockResolvedValue({ code: 0 })
  const store = { upload, remove, retry: true, ask: '是否删除该图片？' }
  // The function reads kept.value each time it renders, so a change reported by the row comes back
  // to it as its new value, as with v-model in a form.
  await showInPage(() =>
    h(PhotoRow<{ url: string }>, {
      modelValue: kept.value,
      'onUpdate:modelValue': pictures => (kept.value = pictures ?? []),
      store,
      max: 1,
    }),
  )
  await addPicture()
  await expect.element(page.getByText('上传失败，请检查网络后重新上传')).toBeVisible()
  // The row holds one picture at most, and the one waiting for another try takes that place.
  // Adding must not be possible until it is free.
  await expect.element(add()).not.toBeInTheDocument()
  upload.mockResolvedValue({ code: 0, data: { url: 'data:,1' } })
  await page.top().getByText('轻触重试').click()
  await expect.element(photos()).toBeVisible()
  expect(kept.value).toEqual([{ url: 'data:,1' }])

  await page.top().getByLabelText('删除照片').click()
  // Because the store has a question to ask, deleting waits for the answer. 取消 must keep remove
  // from being called.
  await page.getByRole('alertdialog').getByText('取消').click()
  expect(remove).not.toHaveBeenCalled()
  await page.top().getByLabelText('删除照片').click()
  await page.getByRole('alertdialog').getByText('确定').click()
  // Removing the only picture frees its place, so another can be added.
  await expect.element(add()).toBeVisible()
})

test('where pictures go side by side, only another try waits for the others', async () => {
  fillAlbum()
  const kept = ref<{ url: string }[]>([])
  // A placeholder that the second upload replaces with its own resolve function. Calling arrive
  // before that upload has begun would do nothing.
  let arrive = (_: { code: number; data: { url: string } }) => {}
  // The three uploads end differently: the first fails, the second stays open until arrive is
  // called, and the third succeeds at once.
  const upload = vi
    .fn<PhotoStore<{ url: string }>['upload']>()
    .mockRejectedValueOnce(new Error('no network'))
    .mockReturnValueOnce(new Promise(resolve => (arrive = resolve)))
    .mockResolvedValue({ code: 0, data: { url: 'data:,3' } })
  await showInPage(() =>
    h(PhotoRow<{ url: string }>, {
      modelValue: kept.value,
      'onUpdate:modelValue': pictures => (kept.value = pictures ?? []),
      store: { upload, retry: true, sideBySide: true },
    }),
  )
  await addPicture()
  await expect.element(page.top().getByText('轻触重试')).toBeVisible()
  await addPicture()
  await expect.element(page.top().getByRole('status')).toBeVisible()
  // The second picture is still on its way, so another try for the first is put off with a
  // message. A new picture may start right away.
  await page.top().getByText('轻触重试').click()
  await expect.element(page.getByText('图片上传中请稍后在试')).toBeVisible()
  await addPicture()
  // The third picture is there before the second, so for the moment it stands alone.
  await expect.poll(() => kept.value).toEqual([{ url: 'data:,3' }])
  arrive({ code: 0, data: { url: 'data:,2' } })
  // They stand as they were added.
  await expect.poll(() => kept.value).toEqual([{ url: 'data:,2' }, { url: 'data:,3' }])
  // Three calls for three pictures: the tap on 轻触重试 was put off and sent nothing.
  expect(upload).toHaveBeenCalledTimes(3)
})

test('a picture whose answer was lost is there once, or gone, as the servers have it', async () => {
  fillAlbum()
  type Test = { id: number; detectionState: number; picList: { fileName: string }[] }
  const id = await atServers(world => {
    const test = world.of<Test[]>('detections').find(({ detectionState }) => detectionState === 1)!
    // Puts a photo straight into the record, so that the row already has one of which this app
    // made no upload.
    test.picList.push({
      url: 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg"/>#/former',
      fileName: 'former',
    } as never)
    return test.id
  })
  // Reads the pictures from the record anew at each call, so it shows what the servers keep at
  // that moment.
  const stored = () => atServers((world, id) => world.of<Test[]>('detections').find(one => one.id === id)!.picList, id)
  await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
  await page.top().getByText('备注信息').click()
  await expect.element(photos()).toBeVisible()

  // The servers keep the picture but the answer is lost. It can become the second photo only if
  // the app looks it up in the record.
  await trouble('/detection/detectionPicUpload', { lost: true })
  await addPicture()
  await expect.element(photos().nth(1)).toBeVisible()
  // Nobody knows either way as long as the servers don't say what they keep.
  await trouble('/detection/getDetectionRecording', { status: 500 })
  await addPicture()
  await expect.element(page.getByText('上传失败，请检查网络后重新上传')).toBeVisible()
  await trouble('/detection/getDetectionRecording')
  await trouble('/detection/detectionPicUpload')
  await page.top().getByText('轻触重试').click()
  await expect.element(photos().nth(2)).toBeVisible()
  // The former photo and the two added ones make three. The last picture was already stored when
  // its answer was lost, and sending it once more on the retry would have made four.
  expect(await stored()).toHaveLength(3)

  // The deletion is carried out without an answer. The row must go from three photos to two and
  // the servers must no longer have the former one.
  await trouble('/detection/deleteDetectionPic', { lost: true })
  await page.top().getByLabelText('删除照片').first().click()
  await page.getByRole('alertdialog').getByText('确定').click()
  await expect.poll(() => photos().length).toBe(2)
  expect((await stored()).map(({ fileName }) => fileName)).not.toContain('former')
})

// The flag marks the case in which the record gives null in place of a list. The title uses the
// first element alone.
test.for<[how: string, none?: true]>([['tells addresses alone'], ['lists none before it is shipped', true]])(
  'a lost upload leaves the photos before it as they are, where their record %s',
  async ([, none]) => {
    fillAlbum()
    const id = await atServers(
      world =>
        world
          .of<{ id: number; detectionState: number }[]>('detections')
          .find(({ detectionState }) => detectionState === 1)!.id,
    )
    await openApp(`/pages/common/deviceTesting/index?detailId=${id}`, 'agent')
    await page.top().getByText('备注信息').click()
    await addPicture()
    await expect.element(photos()).toBeVisible()
    // From here on the record does not mention the photo already taken. That must not be read as
    // if the photo were gone.
    if (none) await trouble('/detection/getDetectionRecording', { body: { code: 0, data: { picList: null } } })
    await trouble('/detection/detectionPicUpload', { lost: true })
    await addPicture()
    // Waits until the app has finished with the lost upload. Only then does deleting the earlier
    // photo show whether it was left as it was.
    await expect.element(page.top().getByRole('status', { name: '正在上传' })).not.toBeInTheDocument()
    await page.top().getByLabelText('删除照片').first().click()
    await page.getByRole('alertdialog').getByText('确定').click()
    await said('删除成功')
  },
)

test('a form knows of a picture as soon as the camera has closed, while it is still being made smaller', async () => {
  fillAlbum()
  let finish = () => {}
  // Taken before the spy is set, since the mock needs the real function and would otherwise call
  // itself.
  const makeSmaller = createImageBitmap
  // Holds each picture before it is made smaller until finish is called, which gives the test time
  // to act in between.
  vi.spyOn(window, 'createImageBitmap').mockImplementation(async (picture: ImageBitmapSource) => {
    await new Promise<void>(resolve => (finish = resolve))
    return makeSmaller(picture)
  })
  await openApp('/pages/common/workOrder/installWorkOrder/noItemsReturn?id=1', 'installer')
  await addPicture()
  await expect.element(page.top().getByRole('status', { name: '正在上传' })).toBeVisible()
  // Leaving must be questioned already, although no upload has begun and the form has nothing but
  // the pending picture.
  userGoesBack()
  await page.getByRole('alertdialog').getByText('继续填写').click()
  // Out of sight it belongs to the form all the same.
  await page.top().getByRole('button', { name: '收起' }).click()
  // The section is folded away at this point. Submitting has to be refused all the same, or the
  // form would go out without its picture.
  await page.top().getByRole('button', { name: '提交' }).click()
  await said('图片上传中请稍后在试')
  finish()
  await page.top().getByRole('button', { name: '展开' }).click()
  await expect.element(photos()).toBeVisible()
})

// Each row gives the form, the text that hides the part with the picture and the text that shows
// it again. For the first form one heading does both, and a fourth text is tapped beforehand where
// the part is not open at the start.
test.for([
  ['marketingExpenses/customers/addCustomer', '凭证信息', '凭证信息'],
  ['marketingExpenses/expenses/payExpenses?id=1', '驳回', '付款确认', '付款确认'],
  ['workOrder/pickUpWorkOrder/orderPickup?type=1&pickupOrderNo=', '驳回', '取货'],
])('a picture waits for another try while its part of %s is out of sight', async ([form, hide, show, begin]) => {
  fillAlbum()
  const pickupOrderNo = await atServers(world => world.of<{ pickupOrderNo: string }[]>('pickupOrders')[0].pickupOrderNo)
  // Only the address that ends in No= gets the order number added: $& stands for the matched text,
  // so pickupOrderNo= is followed by the number. The other addresses stay as they are.
  await openApp(`/pages/common/${form.replace(/No=$/, `$&${pickupOrderNo}`)}`, 'agent')
  const choose = (words: string) => page.top().getByText(words, { exact: true }).click()
  if (begin) await choose(begin)
  await trouble('/uploadFile/orderCertificate', { status: 500 })
  await addPicture()
  const again = page.top().getByText('轻触重试')
  await expect.element(again).toBeVisible()
  // The failed picture is taken out of sight and brought back. It must still offer another try,
  // and the upload has to succeed now that the servers answer again.
  await choose(hide)
  await choose(show)
  await trouble('/uploadFile/orderCertificate')
  await again.click()
  await expect.element(page.top().getByLabelText('删除照片')).toBeVisible()
})

test('a form sends no picture whose deletion has got no answer', async () => {
  fillAlbum()
  await openApp('/pages/common/workOrder/installWorkOrder/noItemsReturn?id=1', 'installer')
  await addPicture()
  await expect.element(photos()).toBeVisible()
  // The servers may already have deleted the file when the answer is lost. The form therefore has
  // to let go of the picture and not go on showing it.
  await trouble('/uploadFile/deleteOrderCertificate', { lost: true })
  await page.top().getByLabelText('删除照片').click()
  await expect.element(photos()).not.toBeInTheDocument()
})

test('a picture that has just arrived takes a tap', async () => {
  fillAlbum()
  await openApp('/pages/common/workOrder/installWorkOrder/noItemsReturn?id=1', 'installer')
  // By then nobody taps the sheet any more from which it was chosen.
  await trouble('/uploadFile/orderCertificate', { delay: 500 })
  await addPicture()
  await expect.element(photos()).toBeVisible()
  // The tap has to open the large view, whose counter shows one picture of one.
  await tap(photos().element())
  await expect.element(page.getByText('1 / 1')).toBeVisible()
})

test('two taps ask once where to take a picture from', async () => {
  fillAlbum()
  await openApp('/pages/common/aboutUs/aboutUs', 'agent')
  // Both calls are made before anyone answers. The first gets the picture and the second an empty
  // list, so neither is left waiting.
  const chosen = [choosePictures(), choosePictures()]
  await page.getByText('从手机相册选择').click()
  expect((await Promise.all(chosen)).map(pictures => pictures.length)).toEqual([1, 0])
  // The question must not stay blocked after the double call, so a later call asks again and gets
  // its picture.
  const again = choosePictures()
  await page.getByText('从手机相册选择').click()
  expect(await again).toHaveLength(1)
})
