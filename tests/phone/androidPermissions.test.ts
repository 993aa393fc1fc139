// What the app does on Android before it uses the camera, the album or the place.
import '../support/android'
import { beforeEach, expect, test, vi } from 'vitest'
import { getPermission, mayUse } from '@/utils/getPermission'
import { choosePictures } from '@/utils/pictures'
import { openApp, page, said } from '../support/app'
import { pickFiles, pictureOf } from '../support/codes'
import { plugins } from '../support/phone'

const requestPermissions = vi.fn()
const answer = (camera: string) => requestPermissions.mockResolvedValue({ camera })
beforeEach(async () => {
  requestPermissions.mockReset()
  // With the camera at `prompt`, neither granted nor refused, `getPermission` has to go through
  // the explanation and the request. The album is granted from the start.
  plugins.Camera = { checkPermissions: () => ({ camera: 'prompt', photos: 'granted' }), requestPermissions }
  await openApp('/pages/common/repair/index', 'agent')
})

// Only `granted` holds the permission. The two refusals differ in their reason: after
// `prompt-with-rationale` the system may be asked again, after `denied` only the settings help.
test.for([
  { system: 'granted', held: true, reason: '' },
  { system: 'prompt-with-rationale', held: false, reason: '拒绝开启 摄像头 权限，将不能使用此功能！' },
  {
    system: 'denied',
    held: false,
    reason: '摄像头 权限被永久拒绝，请到设置权限里找到应用手动开启权限，否则将不能使用此功能。',
  },
])('the camera is explained, then asked for: $system', async ({ system, held, reason }) => {
  answer(system)
  // Not awaited yet, because the promise settles only once the dialog has been answered.
  const asked = getPermission('CAMERA')
  await expect.element(page.getByText('为您提供扫描二维码或条形码等功能')).toBeVisible()
  // The explanation is on screen, but the system must not have been asked before the user agrees.
  expect(requestPermissions).not.toHaveBeenCalled()
  await page.getByText('确定').click()
  expect(await asked).toEqual({ held, reason })
  expect(requestPermissions).toHaveBeenCalledWith({ permissions: ['camera'] })
})

test('who does not want to be asked gets no further word', async () => {
  const asked = getPermission('CAMERA')
  await page.getByText('取消').click()
  // The user turned down the app's own dialog, so the reason stays empty and a caller has nothing
  // to show. A refusal given to the system does carry a reason.
  expect(await asked).toEqual({ held: false, reason: '' })
  expect(requestPermissions).not.toHaveBeenCalled()
})

test('the album needs nothing where the system knows no such permission, and a missing service is told', async () => {
  expect(await mayUse('GALLERY')).toBe(true)
  expect(await mayUse('CONTACTS')).toBe(false)
  await expect.element(page.getByText('不支持系统联系人权限')).toBeVisible()
})

test('a request that fails says why', async () => {
  // The rejection is a plain object without a message, so it has to appear as JSON in the reason.
  requestPermissions.mockRejectedValue({ code: 'BUSY' })
  const asked = getPermission('CAMERA')
  await page.getByText('确定').click()
  expect((await asked).reason).toBe('请求 摄像头 权限失败，{"code":"BUSY"}')
})

test('who refuses the camera still chooses from the album', async () => {
  const picture = await pictureOf('现场')
  pickFiles(picture)
  // The system refuses the camera after the explanation is confirmed. That must neither reject the
  // choice nor leave it empty: the picture still comes back.
  answer('prompt-with-rationale')
  const chosen = choosePictures({ quality: 'original' })
  await page.getByText('确定').click()
  expect(await chosen).toEqual([picture])
})

test('who has refused the camera on the scan page hears what it is for, and is asked again', async () => {
  // That question was the web view's: the plug-in knows nothing of it.
  const camera = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new Error('refused'))
  answer('granted')
  await openApp('/pages/common/operScan/common-scan', 'agent')
  await page.getByRole('button', { name: '无法打开摄像头，轻触重试' }).click()
  await expect.element(page.getByText('为您提供扫描二维码或条形码等功能')).toBeVisible()
  // The one call so far came from opening the page. The tap on retry explains first, and the
  // second call may follow only after the confirmation.
  expect(camera).toHaveBeenCalledOnce()
  await page.getByText('确定').click()
  await expect.poll(() => camera.mock.calls).toHaveLength(2)
})

test('a phone whose location is switched off does not tell where it is', async () => {
  // Both the permission check and the position reject, so the page has to cope with a failure at
  // whichever of them it calls first.
  const isOff = () => Promise.reject(new Error('Location services are not enabled.'))
  plugins.Geolocation = { checkPermissions: isOff, getCurrentPosition: isOff }
  await openApp('/pages/common/siteInvestigation/map', 'agent')
  await said('无法获取当前位置')
})
