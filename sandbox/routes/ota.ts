// Firmware for dispensers.
import { ownDevice } from '../devices/devices'
import { firmware, isStaff, note, upgrade } from '../devices/dispenserCommands'
import { pageOf } from '../lists'
import { business, refuse } from '../server'

business.post('/ota/listByPage', ({ world, body }) =>
  pageOf(
    firmware(world).filter(({ deviceType }) => deviceType === Number(body.deviceType)),
    body,
  ),
)

business.post('/ota/upgrade', call => {
  // Rights, device and version are settled in this order before upgrade is called, so a refusal at
  // one of them changes nothing.
  if (!isStaff(call.account)) refuse('暂无权限')
  const device = ownDevice(call, call.body)
  // The id is compared as it came, without a conversion to a number.
  const version = firmware(call.world).find(({ id }) => id === call.body.id) ?? refuse('该版本已下架')
  upgrade(call.world, device, version)
  note(call, device, `升级到 ${version.softwareVersion}`)
})
