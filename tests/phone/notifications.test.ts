// An iPhone is asked once for permission to notify, tells the app its name at the push service, and loses its badge.
import '../support/ios'
import { expect, test, vi } from 'vitest'
import { openPage } from '@/framework/pages'
import { pushClientId } from '@/platform/push'
import { eventually, openApp } from '../support/app'
import { happens, plugins } from '../support/phone'

test('the home asks for permission, and clears the badge once the phone is registered', async () => {
  const requestPermissions = vi.fn(() => ({ receive: 'granted' }))
  const removeAllDeliveredNotifications = vi.fn()
  const setStyle = vi.fn()
  plugins.SystemBars = { setStyle }
  plugins.PushNotifications = {
    checkPermissions: () => ({ receive: 'prompt' }),
    requestPermissions,
    removeAllDeliveredNotifications,
  }
  await openApp('/pages/index/index', 'operation')
  await eventually(() => expect(requestPermissions).toHaveBeenCalledOnce())
  expect(removeAllDeliveredNotifications).not.toHaveBeenCalled()
  happens('registration', { value: 'F00D' })
  await eventually(() => expect(removeAllDeliveredNotifications).toHaveBeenCalled())
  expect(pushClientId()).toBe('F00D')

  // Dark signs on the light title bar, white ones over a dark head.
  await eventually(() => expect(setStyle).toHaveBeenLastCalledWith({ style: 'LIGHT' }))
  openPage('/pages/common/workOrder/installWorkOrder')
  await eventually(() => expect(setStyle).toHaveBeenLastCalledWith({ style: 'DARK' }))
})
