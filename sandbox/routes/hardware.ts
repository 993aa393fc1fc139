// Paper dispensers and air detectors.
import { deviceLabels, devices, inRights } from '../devices'
import { business } from '../server'
import { sites } from '../sites'

business.get('/hardware/checkBind', ({ world, query }) => {
  const label = deviceLabels(world).find(({ checkCode }) => checkCode === query.checkCode)
  if (!label) return 2
  return label.snCode ? 1 : 0
})

business.get('/hardware/scannByCheckCode', ({ world, query, account }) => {
  const label = deviceLabels(world).find(({ checkCode }) => checkCode === query.checkCode)
  return devices(world).find(device => device.snCode === label?.snCode && inRights(world, account, device))
})

business.get('/hardware/getAppDeviceMode', ({ world, query }) => ({
  appDeviceMode: sites(world).find(({ id }) => String(id) === query.districtId)?.appDeviceMode,
}))
