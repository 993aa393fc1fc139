// Paper dispensers and air detectors.
import { deviceLabels, devices, inRights, type Device } from '../devices'
import { detailOf, dispenserLists, spotName } from '../dispensers'
import { pageOf } from '../lists'
import { spotOf } from '../places'
import { business, refuse, type Call } from '../server'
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

// The live lists; cleaners ask under names of their own.
business.get('/hardware/getStatisStatus', dispenserLists.statistics)
business.get('/hardware/getBJStatisStatus', dispenserLists.statistics)
business.post('/hardware/getBuildToFloor', call => dispenserLists.buildings(call))
business.post('/hardware/getBJBuildToFloor', call => dispenserLists.buildings(call))
business.get('/hardware/getFloorToHard', call => dispenserLists.rooms(call))
business.get('/hardware/getBJFloorToHard', call => dispenserLists.rooms(call))
business.get('/hardware/getSimpleHardInfo', call => dispenserLists.search(call))
business.get('/hardware/getBJSimpleHardInfo', call => dispenserLists.search(call))

const columns = { power_supply: 'powerSupply', clean_rfid_count: 'cleanRfidCount' } as const
business.post('/hardware/queryHardware', call => {
  const { sidx, sord } = call.body
  const column = columns[sidx as keyof typeof columns] ?? refuse('排序字段不存在')
  const up = sord === 'desc' ? -1 : 1
  const sorted = dispenserLists.atSite(call).sort((one, other) => up * (one[column] - other[column]))
  return pageOf(sorted.map(dispenserLists.whole(call.world)), call.body)
})

// Used rolls that nobody has cleared away; both generations' names for their number are understood.
const threshold = ({ cleanRfidCount, cleanPaperCount }: Call['body']) => Number(cleanRfidCount ?? cleanPaperCount ?? 2)
const reaches = (call: Call) => (device: Device) => device.cleanRfidCount >= threshold(call.body)
business.post('/hardware/agentCleanRfidStatis', call => {
  const least = threshold(call.body)
  return { cleanRfidCount: least, cleanPaperCount: least, count: dispenserLists.countOnFloor(call, reaches(call)) }
})
business.post('/hardware/agentBuildToFloor', call => dispenserLists.buildings(call, reaches(call)))
business.post('/hardware/agnetFloorToHard', call => dispenserLists.rooms(call, reaches(call)))

/** The dispenser that a request names, if its user looks after the site. */
function dispenserAsked({ world, account, query, body }: Call) {
  const device = devices(world).find(({ snCode }) => snCode === (query.snCode ?? body.snCode)) ?? refuse('设备不存在')
  return inRights(world, account, device) ? device : refuse('该设备无操作权限')
}

business.get('/hardware/detailBySnCode', call => detailOf(call.world, dispenserAsked(call), call.account))
business.post('/hardware/setDiviceName', call => {
  if (call.account.roleId === 2) refuse('您没有修改设备名称的权限')
  dispenserAsked(call).no = String(call.body.no)
})
business.get('/hardware/queryHardBySnCode', call => {
  const device = dispenserAsked(call)
  const detail = detailOf(call.world, device, call.account)
  return {
    hardwareBaseInfo: { ...detail, name: device.no, bluetoothMac: 'C4:5B:BE:12:08:31' },
    hardwareInstallInfo: { ...detail, address: spotName(spotOf(call.world, device)) },
    hardPaperSetInfo: { ...detail, senseCount: 1, scanCount: 1 },
  }
})
