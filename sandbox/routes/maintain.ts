// Where devices hang: the lists to choose a place from, the installs, and what a dispenser measures in its cubicle.
import { detectorAsked } from '../devices/airDetectors'
import { isStaff } from '../devices/dispenserCommands'
import { ownDevice, type Place } from '../devices/devices'
import { contains, pageOf } from '../lists'
import { buildingsOf, find, installOf, spotOf } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { records } from '../world'

business.post('/maintain/selectDistricts', ({ world, account, body }) =>
  pageOf(
    sitesOf(world, account).filter(site => contains(site, body.districtName, 'districtName')),
    body,
  ),
)

/** A machine that lies in a store waits for its next site: why it may neither be installed nor brought online. */
business.get('/maintain/checkHardBack', call => {
  // One refusal carries two messages, joined by an underscore: the first is about installing, the
  // second about going online.
  if (ownDevice(call, call.query).stored) refuse('该设备为备用机，请先出库再安装_该设备为备用机，不可上线')
})

/**
 * The lists below share this shape, and the key picked in one is the query value for the next:
 * site, building, floor, restroom, cubicle.
 */
const choice = (key: number | string, value: string) => ({ key, value })

business.get('/maintain/findAllDistrict', ({ world, account }) =>
  sitesOf(world, account).map(({ id, districtName }) => choice(id, districtName)),
)
business.get('/maintain/findBuildByDistrictId', ({ world, query }) =>
  buildingsOf(world, query.districtId).map(({ id, name }) => choice(id, name)),
)
// Floors are chosen by name, so the name is key and value at once, and findToiletByBuild looks the
// floor up by it. An unknown building gives undefined, not a refusal.
business.get('/maintain/findFloorByBuildId', ({ world, query }) =>
  find.building(world, query.buildingId)?.floors.map(({ name }) => choice(name, name)),
)
business.get('/maintain/findToiletByBuild', ({ world, query }) =>
  find
    .building(world, query.buildingId)
    ?.floors.find(({ name }) => name === query.floor)
    ?.toilets.map(({ id, name }) => choice(id, name)),
)
business.get('/maintain/findPositionsByToiletId', ({ world, query }) =>
  find.toilet(world, query.toiletId)?.toilet.positions.map(({ id, order }) => choice(id, `${order}号厕位`)),
)

/** Refuses a site that is not the user's, or for a device that is at work elsewhere. */
export function checkSite({ world, account }: Call, device: { online: number; districtId: number }, site: unknown) {
  // The checks go from the user to the site to the device, and the first that fails decides the
  // message.
  if (!isStaff(account)) refuse('您没有安装权限')
  if (!sitesOf(world, account).some(({ id }) => id === Number(site))) refuse('您没有该站点的安装权限')
  // Only online 1 ties a device to its site. One in service at site 5 is refused for site 7 but
  // may be installed anew at 5; with online 0 or 2 it may go to either.
  if (device.online === 1 && device.districtId !== Number(site)) refuse('设备正在其他站点使用，请先下线')
}
business.get('/maintain/checkHardBackReFa', call => checkSite(call, ownDevice(call, call.query), call.query.districtId))

function placeOf({ world }: Call, device: Place & { online: number }) {
  const { districtId, buildingId, floorName: floor, toiletId } = installOf(world, device)
  // Both are needed: a device with online 0 counts as not installed even if a restroom is still
  // known for it.
  if (!device.online || !toiletId) refuse('设备尚未安装')
  // A place without a cubicle is reported as positionsId 0, which placeNamed accepts in the same
  // sense when the form comes back.
  return { districtId, buildingId, floor, toiletId, positionsId: device.positionId ?? 0 }
}
business.get('/maintain/getInstall', call => {
  // Detectors give only their place; the power and mounting fields below belong to dispensers.
  if (call.query.type === 'a1') return placeOf(call, detectorAsked(call))
  const device = ownDevice(call, call.query)
  const { positionId, poweredType, mounting } = device
  // Defaults for a device without saved mounting data: 1 and 0 in a cubicle, -1 and -1 elsewhere.
  // The saved mounting is spread after them and so wins.
  const usual = positionId ? { wcType: 1, hardwarePosition: 0 } : { wcType: -1, hardwarePosition: -1 }
  return { ...placeOf(call, device), poweredType, installMode: 1, ...usual, ...mounting }
})

/** The place that an install names, for the device to keep; refused when nothing of the kind is there. */
export function placeNamed({ world, body }: Call) {
  const { districtId, buildingId, toiletId, positionsId = 0 } = body
  const spot = spotOf(world, {
    districtId: Number(districtId),
    toiletId: Number(toiletId),
    positionId: Number(positionsId),
  })
  // If no spot was found, the left side is undefined and never equals a number, so this one
  // comparison covers a missing restroom and a wrong building. Below it spot is certain to exist.
  if (spot?.building.id !== Number(buildingId)) refuse('卫生间不存在，请重新选择')
  // A positionsId of 0 means the restroom as a whole, so a missing position is an error only when
  // a number above 0 was asked for.
  if (Number(positionsId) > 0 && !spot.position) refuse('厕位不存在，请重新选择')
  return { districtId: spot.districtId, toiletId: spot.toilet.id, positionId: spot.position?.id }
}
business.post('/maintain/updatePositions', call => {
  const device = ownDevice(call, call.body)
  // This has to run before the assignment, because it compares the requested site with the
  // districtId that the assignment overwrites.
  checkSite(call, device, call.body.districtId)
  const { installMode, hardwarePosition, wcType, propertyId, poweredType, space } = call.body
  // placeNamed is evaluated before anything is written, so a refused place leaves the device as it
  // was. Its positionId may be undefined, which clears an earlier cubicle. A device with online 0
  // becomes 2, and one with 1 keeps 1.
  Object.assign(device, placeNamed(call), {
    mounting: { installMode, hardwarePosition, wcType, propertyId },
    poweredType,
    space,
    // Installed, it waits to be brought into service.
    online: device.online || 2,
  })
  return '安装信息已保存'
})

interface Measurement {
  id: number
  snCode: string
  /** 0 on its way, 1 taken, 2 without connection. */
  downState: 0 | 1 | 2
  /** In cm. */
  value: string
}
export const measurements = records('measurements', (): Measurement[] => [])

business.get('/maintain/downCommand', call => {
  const { world } = call
  const device = ownDevice(call, call.query)
  const job: Measurement = { id: world.nextId(), snCode: device.snCode, downState: 0, value: '' }
  // New jobs go to the front, so that checkDistance, which takes the first job of a device, reads
  // the latest one.
  measurements(world).unshift(job)
  // The later jobs change this same stored object, which is how the two checking routes come to
  // see progress. A device with status 3 ends in downState 2, others in 1.
  world.later('the device takes the command', () => (job.downState = device.status === 3 ? 2 : 1))
  world.later('the device has measured', () => (job.value = '86'), 9000)
  return job.id
})
// messageId is the job id that downCommand returned.
business.get('/maintain/checkDownState', ({ world, query }) =>
  measurements(world).find(({ id }) => id === Number(query.messageId)),
)
// Asked by device, not by job. The answer is an empty string until the newest measurement is done,
// and undefined if none was ever started.
business.get(
  '/maintain/checkDistance',
  ({ world, query }) => measurements(world).find(({ snCode }) => snCode === query.snCode)?.value,
)

business.post('/maintain/installAirToilet', call => {
  const detector = detectorAsked(call, call.body.snCode)
  checkSite(call, detector, call.body.districtId)
  // As in updatePositions, the site is checked first and the place is resolved before the detector
  // changes; there is no mounting to keep.
  Object.assign(detector, placeNamed(call), { online: detector.online || 2 })
  return '安装信息已保存'
})
