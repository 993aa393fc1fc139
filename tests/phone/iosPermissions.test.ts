// On iOS the system itself asks at first use; the app only leads to the settings later.
import '../support/ios'
import { expect, test, vi } from 'vitest'
import { getPermission } from '@/utils/getPermission'
import { openApp, page } from '../support/app'
import { plugins } from '../support/phone'

test('a refused camera leads to the settings, an unasked one to the camera', async () => {
  const open = vi.fn()
  // One mock under both names, so it does not matter which of them the app calls.
  plugins.NativeSettings = { openIOS: open, open }
  // Read anew at each check, so the test can change the state between two requests.
  let camera = 'prompt'
  plugins.Camera = { checkPermissions: () => ({ camera }) }
  await openApp('/pages/common/repair/index', 'agent')
  // An unasked camera counts as held, because the system puts its own question at first use. No
  // dialog may appear here.
  expect(await getPermission('CAMERA')).toEqual({ held: true, reason: '' })

  camera = 'denied'
  const refused = getPermission('CAMERA')
  await expect.element(page.getByText('摄像头 权限没有开启，是否去开启？')).toBeVisible()
  await page.getByText('取消').click()
  // Declining the way to the settings gives a reason to show. Accepting it, further down, gives an
  // empty one, yet the permission is still not held.
  expect((await refused).reason).toBe('拒绝开启 摄像头 权限，将不能使用此功能！')
  expect(open).not.toHaveBeenCalled()

  const again = getPermission('CAMERA')
  await page.getByText('确定').click()
  expect(await again).toEqual({ held: false, reason: '' })
  await expect.poll(() => open.mock.calls).not.toHaveLength(0)
})

test('who scans after they have refused the camera is led to the settings, too', async () => {
  const open = vi.fn()
  plugins.NativeSettings = { openIOS: open, open }
  plugins.Camera = { checkPermissions: () => ({ camera: 'denied' }) }
  // The camera refuses in the web view as well as in the plug-in's answer, so opening the page
  // ends at the retry button.
  const camera = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(new Error('refused'))
  await openApp('/pages/common/operScan/common-scan', 'agent')
  const retry = page.getByRole('button', { name: '无法打开摄像头，轻触重试' })
  await retry.click()
  await page.getByText('取消').click()
  // Cancelling leaves the button in place, and a second tap must offer the settings again.
  await retry.click()
  await page.getByText('确定').click()
  await expect.poll(() => open.mock.calls).not.toHaveLength(0)
  // The single call is the one from opening the page. Neither retry tries the camera again while
  // the plug-in reports `denied`.
  expect(camera).toHaveBeenCalledOnce()
})
