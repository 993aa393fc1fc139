// Paper dispensers and air detectors.
import { airDetectors, detectorAsked, detectorRecord } from '../devices/airDetectors'
import { devices, inRights, ownDevice, type Device } from '../devices/devices'
import { deviceLabels } from '../devices/labels'
import {
  firmware,
  isStaff,
  note,
  obey,
  paperSettings,
  paperSettingsOf,
  recognisesPaper,
  upgrade,
  type PaperSettings,
} from '../devices/dispenserCommands'
import { detailOf, dispenserLists } from '../devices/dispensers'
import { pageOf } from '../lists'
import { spotName, spotOf } from '../sites/places'
import { menuAt } from '../people/rights'
import { business, refuse, type Call } from '../server'
import { sites } from '../sites/sites'
import { records } from '../world'

business.get('/hardware/checkBind', ({ world, query }) => {
  const label = deviceLabels(world).find(({ checkCode }) => checkCode === query.checkCode)
  if (!label) return 2
  return label.snCode ? 1 : 0
})

/** The device that a blank label may be bound to. */
function unboundDevice(call: Call, { snCode, type }: { snCode?: string; type?: string }) {
  const device = ownDevice(call, { snCode })
  if (device.checkCode) refuse('该SN号已绑定二维码')
  if (type === 'a1') refuse('设备类型与二维码不符')
  return device
}
business.get('/hardware/snCodePermission', call => void unboundDevice(call, call.query))
business.post('/hardware/bindingCheckCode', call => {
  const label = deviceLabels(call.world).find(({ checkCode }) => checkCode === call.body.checkCode)
  if (!label || label.snCode) refuse('该二维码不可绑定')
  const device = unboundDevice(call, call.body)
  label.snCode = device.snCode
  device.checkCode = label.checkCode
})

business.get('/hardware/baseInfo', call => ({ snCode: ownDevice(call, call.query).snCode }))

business.get('/hardware/scannByCheckCode', call => {
  const { world, query, account } = call
  const label = deviceLabels(world).find(({ checkCode }) => checkCode === query.checkCode)
  const detector = airDetectors(world).find(({ snCode }) => snCode === label?.snCode)
  if (detector) return inRights(world, account, detector) ? detectorRecord(call, detector) : undefined
  const device = devices(world).find(({ snCode }) => snCode === label?.snCode)
  if (!device || !inRights(world, account, device)) return
  const maySetPaper = menuAt(world, account, device.districtId).menuList.some(({ name }) => name === '出纸设定')
  return {
    ...device,
    districtName: sites(world).find(({ id }) => id === device.districtId)?.districtName,
    address: spotName(spotOf(world, device)),
    rfidUseFlag: recognisesPaper(world, device) ? 1 : 0,
    paperSetFlag: account.roleId === 1 || maySetPaper ? 1 : 0,
    otaFlag: isStaff(account) ? 1 : 0,
  }
})

business.get('/hardware/queryKongGanBySnCode', call => detectorRecord(call, detectorAsked(call)))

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

business.get('/hardware/detailBySnCode', call => detailOf(call.world, ownDevice(call, call.query), call.account))
business.post('/hardware/setDiviceName', call => {
  if (call.account.roleId === 2) refuse('您没有修改设备名称的权限')
  ownDevice(call, call.body).no = String(call.body.no)
})
business.get('/hardware/queryHardBySnCode', call => {
  const device = ownDevice(call, call.query)
  const detail = detailOf(call.world, device, call.account)
  return {
    hardwareBaseInfo: { ...detail, name: device.no, bluetoothMac: 'C4:5B:BE:12:08:31' },
    hardwareInstallInfo: { ...detail, address: spotName(spotOf(call.world, device)) },
    hardPaperSetInfo: { ...detail, senseCount: 1, scanCount: 1 },
  }
})

business.get('/hardware/command', obey)

/** For those who look after machines, not only their paper. */
const staffDevice = (call: Call, snCode: unknown) => {
  if (!isStaff(call.account)) refuse('该设备无操作权限')
  return ownDevice(call, { snCode })
}

business.get('/hardware/setPaperOutMode', call => {
  const device = staffDevice(call, call.query.snCode)
  if (device.status === 3) refuse('设备离线，请确保在线后重试')
  device.paperOutState = call.query.mode === '1' ? 1 : 0
  note(call, device, device.paperOutState ? '启用出纸' : '禁用出纸')
})

business.post('/hardware/projectModelSet', call => {
  const device = staffDevice(call, call.body.sn)
  device.projectModel = call.body.value
  note(call, device, device.projectModel ? '开启工程模式' : '关闭工程模式')
})

business.get('/hardware/paperClean', call => {
  const device = staffDevice(call, call.query.snCode)
  if (device.status === 3) refuse('设备离线')
  note(call, device, `自转清理 ${call.query.times} 秒`)
  return '设备开始自转清理'
})

/** Machines with firmware that is no longer looked after take in the newest by themselves. */
business.get('/hardware/checkUpgrade', call => {
  const device = ownDevice(call, { snCode: call.query.checkCode })
  const outdated = device.sysversion.localeCompare('2.3.0', undefined, { numeric: true }) < 0
  if (outdated) upgrade(call.world, device, firmware(call.world)[0])
  return outdated
})

const mayCalibrate = ({ account }: Call) => account.rfidFlag || refuse('暂无权限')

business.post('/hardware/rfidLenthSet', call => {
  mayCalibrate(call)
  const device = ownDevice(call, { snCode: call.body.sn })
  const { setPaperLength } = call.body
  if (setPaperLength) device.paperSurplus = Number(setPaperLength) / 10
  note(call, device, '纸量校准')
})

const fullRoll = 110 // millimetres

business.post('/hardware/notRfidLenthSet', call => {
  const { snCode, fullFlag, setPaperLength } = call.body
  const device = ownDevice(call, { snCode })
  const thickness = fullFlag === '1' ? fullRoll : Number(setPaperLength)
  if (!(thickness > 0 && thickness <= fullRoll)) refuse(`纸厚度应在1-${fullRoll}mm之间`)
  const paperPercent = Math.round((thickness / fullRoll) * 100)
  Object.assign(device, { calibratFlag: 1, piState: 0, paperPercent, paperShYuCount: paperPercent * 5 })
  note(call, device, '纸量校准')
})

const lengths = { positionPaperOutSetParams: '40-60', toiletPaperOutSetParams: '40-75' }
business.get('/hardware/getPaperOutSet', () => lengths)

business.get(
  '/hardware/getPaperSet',
  call => paperSettingsOf(call.world, ownDevice(call, call.query)) ?? refuse('设备未设定'),
)

const setPaper = (limits: string) => (call: Call) => {
  const device = ownDevice(call, { snCode: call.body.sn })
  const { mode, senseLength, scanLength, senseCount, scanCount } = call.body
  const [least, most] = limits.split('-').map(Number)
  const length = Number(mode) === 2 ? scanLength : senseLength
  if (!(length >= least && length <= most)) refuse(`出纸长度应在${limits}cm之间`)
  const settings: PaperSettings = { mode, senseLength, scanLength, senseCount, scanCount }
  paperSettings(call.world).set(device.snCode, settings)
  note(call, device, '设置出纸长度')
}
business.post('/hardware/paperSet', setPaper(lengths.positionPaperOutSetParams))
business.post('/hardware/handPaperSet', setPaper(lengths.toiletPaperOutSetParams))

/** Sets a machine's timer, or those of all machines at its site. */
const setTimer =
  (event: string, ...fields: (keyof Device)[]) =>
  (call: Call) => {
    const { snCode, districtId } = call.body
    const device = staffDevice(call, snCode)
    if (districtId && Number(districtId) !== device.districtId) refuse('该设备不在此站点')
    const all = devices(call.world).filter(one => (districtId ? one.districtId === Number(districtId) : one === device))
    const settings = Object.fromEntries(fields.map(field => [field, call.body[field]]))
    for (const one of all) Object.assign(one, settings)
    note(call, device, event)
  }
business.post(
  '/hardware/timerPaperOutSet',
  setTimer('定时出纸设定', 'timerPaperoutFlag', 'timerPaperoutLength', 'timerPaperoutTiming'),
)
business.post('/hardware/timerVoiceSet', setTimer('定时语音播放', 'timerVoiceFlag', 'timerVoiceTiming'))

/** What phones did step by step to open a dispenser over Bluetooth. */
export const bluetoothLog = records('bluetoothLog', (): Record<string, unknown>[] => [])
business.post('/hardware/bluetoothLogAdd', ({ world, body }) => void bluetoothLog(world).push(body))
