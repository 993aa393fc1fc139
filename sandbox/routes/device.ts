// Devices of all kinds by their serial number.
import { toDataURL } from 'qrcode'
import { airDetectors } from '../devices/airDetectors'
import { devices, foamMachines, inRights } from '../devices/devices'
import { labelText } from '../devices/labels'
import { gateways } from '../devices/gateways'
import { mall } from '../server'

mall.get('/device/findDeviceBySnCode', async ({ world, account, query }) => {
  // Four kinds of device become one list, told apart by type 0 to 3. Foam machines and gateways
  // get an empty checkCode so that all entries have the same shape. A number matches by its
  // ending, and a missing one matches everything within the account's rights.
  const found = [
    ...devices(world)
      .filter(({ snCode }) => snCode.startsWith('X1'))
      .map(device => ({ ...device, type: 0 })),
    ...airDetectors(world).map(device => ({ ...device, type: 1 })),
    ...foamMachines(world).map(device => ({ ...device, type: 2, checkCode: '' })),
    ...gateways(world).map(device => ({ ...device, type: 3, checkCode: '' })),
  ].filter(device => device.snCode.endsWith(query.snCode ?? '') && inRights(world, account, device))
  return Promise.all(
    found.map(async ({ snCode, checkCode, type }) => {
      // Type 0 gets a d2 label and type 1 an a1 label. Types 2 and 3 have no checkCode, so their
      // code holds the plain serial number.
      const text = checkCode ? labelText({ type: type ? 'a1' : 'd2', checkCode }) : snCode
      return { snCode, checkCode, type, checkCodeUrl: await toDataURL(text, { margin: 1 }) }
    }),
  )
})
