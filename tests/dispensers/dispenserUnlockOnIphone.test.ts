// An iPhone with Bluetooth off, or kept from the app, leads to its settings.
import '../support/ios'
import { h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import Bluetooth from '@/components/devices/unlocking/Bluetooth.vue'
import { eventually, page, showInPage } from '../support/app'
import { machinesNearby } from '../support/machines'
import { plugins } from '../support/phone'

// An iPhone asks for the permission once.
test.for(['refused', 'off'])('Bluetooth is %s', async state => {
  const phone = machinesNearby({ name: 'X1230100001', services: {} })
  // One cause at a time: when refused, Bluetooth is on and initialize throws; when off, initialize
  // passes and the phone reports it off. Both must end in the same hint.
  phone.isOn = state !== 'off'
  phone.before.initialize = () => {
    if (state === 'refused') throw new Error('BLE permission denied')
  }
  const openIOS = vi.fn()
  // Both names lead to the same mock, so the test holds whichever of the two the app calls.
  plugins.NativeSettings = { openIOS, open: openIOS }
  const widget = ref<InstanceType<typeof Bluetooth>>()
  await showInPage(() => h(Bluetooth, { ref: widget }))
  await eventually(() => expect(widget.value).toBeDefined())
  // The attempt is already answered with false here, before the user has pressed 确定 in the hint.
  expect(await widget.value!.open('X1230100001')).toBe(false)
  await expect.element(page.getByText('请检查手机蓝牙与蓝牙权限是否开启，点击确定设置相关权限')).toBeVisible()
  await page.getByText('确定', { exact: true }).click()
  await eventually(() => expect(openIOS).toHaveBeenCalled())
})
