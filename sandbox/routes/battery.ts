// Devices that live on batteries.
import { devices, type Device } from '../devices/devices'
import { contains, pageOf } from '../lists'
import { spotName, spotOf } from '../sites/places'
import { business, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import type { World } from '../world'

/**
 * Reports on devices that have a poweredType and are online; offline ones are left out of both
 * answers. The first route counts the faulty devices of each of the user's sites, the second lists
 * the devices of one site with their address.
 */
const onBattery = (world: World, site: number) =>
  devices(world).filter(({ districtId, poweredType, online }) => districtId === site && poweredType && online === 1)
/**
 * Status 1 is the only one that counts as working.
 */
const isFaulty = ({ status }: Device) => status !== 1

business.post('/battery/selectDistrictsWithBattery', ({ world, account, body }: Call) =>
  pageOf(
    sitesOf(world, account)
      .filter(site => contains(site, body.districtName, 'districtName'))
      .map(({ id, districtName }) => ({
        districtId: id,
        districtName,
        faultCount: onBattery(world, id).filter(isFaulty).length,
      })),
    body,
  ),
)
business.post('/battery/selectHardwareWithBattery', call => {
  // The address is built before the filter because the search covers it too. In the sort, a faulty
  // device gives 0 and a working one 1, so faulty ones come first.
  const found = onBattery(call.world, siteAsked(call).id)
    .map(({ checkCode, snCode, status, ...device }) => {
      const address = spotName(spotOf(call.world, device))
      return { checkCode, snCode, status, address }
    })
    .filter(device => contains(device, call.body.snCode, 'snCode', 'address'))
    .sort((one, other) => Number(one.status === 1) - Number(other.status === 1))
  return { rows: pageOf(found, call.body).rows }
})
