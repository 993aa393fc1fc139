// Air detectors.
import { airDetectors, detectorAsked, finishRules, settingFields, type AirDetector } from '../devices/airDetectors'
import { liveLists } from '../devices/liveDevices'
import { spotName } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { airBefore } from '../sites/usage'

/**
 * Only detectors with online at 1 are listed. The states are separate tests and not a partition: a
 * detector can count under 超标 and 故障 at once. 故障 and 离线 exclude each other, since a fault needs a
 * runState of 1 or 2 and 离线 needs none.
 */
const lists = liveLists<AirDetector>({
  all: world => airDetectors(world).filter(({ online }) => online === 1),
  states: [
    ['全部', () => true],
    ['超标', ({ probeOutputList }) => probeOutputList.some(({ exceedStandard }) => exceedStandard)],
    ['故障', ({ runState, state }) => runState === 2 || (runState === 1 && !state)],
    ['离线', ({ runState }) => !runState],
  ],
  number: ({ snCode }) => snCode,
  // The detector's own fields are spread first, so the ones named after them win. Without a spot
  // the gender stays undefined.
  record: (_, detector, spot) => ({
    ...detector,
    airmac: detector.snCode,
    gender: spot?.toilet.gender,
    positionNumber: detector.name,
    address: spotName(spot),
  }),
  listName: 'deviceList',
})

business.get('/toiletAirQualityDetail/getStatisStatus', lists.statistics)
business.post('/toiletAirQualityDetail/getBuildToFloor', call => lists.buildings(call))
business.get('/toiletAirQualityDetail/getFloorToDevice', call => lists.rooms(call))
business.get('/toiletAirQualityDetail/findDevByNo', call => lists.search(call))

business.get('/toiletAirQualityDetail/command', call => {
  const detector = detectorAsked(call)
  // The field online holds three values here: 0 is not installed, 1 is in service, 2 is taken out
  // of service by command. Only 0 is turned away.
  if (!detector.online) refuse('尚未安装录入,请先安装录入信息')
  if (call.query.command === '0x001') {
    detector.online = 1
    return '设备上线成功'
  }
  if (call.query.command !== '0x002') refuse('指令不存在')
  // The lock stands in the way of taking a detector out of service, not of bringing it back, which
  // has already returned above.
  if (detector.lockMachineState) refuse('当前设备处于锁机状态，无法进行此操作')
  // With 2 the detector leaves the lists above, which ask for exactly 1, but it still counts as
  // installed, so 0x001 can bring it back.
  detector.online = 2
  return '设备下线成功'
})

/** What only a connected detector can do. */
const reached = (call: Call) => {
  // The routes that use this come by GET and by POST, so the id is looked for in the body first
  // and then in the query.
  const detector = detectorAsked(call, call.body.airmac ?? call.query.airmac)
  return detector.runState ? detector : refuse('设备离线')
}
business.get('/toiletAirQualityDetail/appShockTimeInterval', () => 5)
// Only tells whether the detector could do it: nothing is stored, and void keeps the flag out of
// the answer. The voice route below works the same way.
business.get('/toiletAirQualityDetail/shock', call => void (reached(call).shockFlag || refuse('设备不支持震动')))
business.get('/toiletAirQualityDetail/voiceSend', call => void (reached(call).voiceFlag || refuse('设备不支持语音')))
business.post('/toiletAirQualityDetail/muteSet', call => {
  // Whatever is not 1, as number or text, is stored as 0, so the flag never holds a third value.
  reached(call).muteFlag = Number(call.body.muteFlag) === 1 ? 1 : 0
})
business.post('/toiletAirQualityDetail/pilotLightSet', call => {
  reached(call).pilotLightFlag = Number(call.body.pilotLightFlag) === 1 ? 1 : 0
})

business.post('/toiletAirQualityDetail/setDiviceName', call => {
  if (call.account.roleId === 2) refuse('您没有修改设备名称的权限')
  detectorAsked(call, call.body.snCode).name = String(call.body.no)
})

business.post('/toiletAirQualityDetail/airReplace', call => {
  const { newAirmac, oldAirmac } = call.body
  const old = detectorAsked(call, oldAirmac)
  const other = detectorAsked(call, newAirmac)
  // The two tests are opposites: the old detector must be installed, in service or not, and the
  // new one must not be.
  if (!old.online) refuse('该设备无安装信息，无法被更换')
  if (other.online) refuse('新设备已安装，不能用于更换')
  const { name, districtId, toiletId, positionId, online, settings } = old
  // The new detector takes over the place, the name and the value of online, so one that replaces
  // a detector at 2 starts at 2 as well. The settings are copied, so the two never share one
  // object.
  Object.assign(other, { name, districtId, toiletId, positionId, online, settings: { ...settings } })
  // Must come after the takeover has been read. The old detector is then not installed and could
  // itself be used as a replacement; its name and districtId stay.
  Object.assign(old, { online: 0, toiletId: undefined, positionId: undefined })
})

business.get('/toiletAirQualityDetail/queryDevSetInfo', call => detectorAsked(call).settings)
business.get('/toiletAirQualityDetail/airqualityTaskFinishParams', call => {
  // Called for its check alone; the rules are the same for all detectors.
  detectorAsked(call)
  return finishRules
})
business.post('/toiletAirQualityDetail/updateSet', call => {
  const { airmac, districtId } = call.body
  // A function and not a value, so that the site is looked up, and can be refused, only when no
  // single detector is named.
  const atSite = () =>
    sitesOf(call.world, call.account).some(({ id }) => id === Number(districtId))
      ? airDetectors(call.world).filter(one => one.online && one.districtId === Number(districtId))
      : refuse('请选择空感器或站点')
  const settings = Object.fromEntries(settingFields.map(field => [field, Number(call.body[field])]))
  // A field that is missing becomes NaN, and one of them is enough to refuse the request before
  // any detector has changed.
  if (Object.values(settings).some(Number.isNaN)) refuse('参数不完整')
  // With airmac one detector is set, without it all installed ones of the site, including those
  // taken out of service. Each gets its own copy of the settings.
  for (const one of airmac ? [detectorAsked(call, airmac)] : atSite()) one.settings = { ...settings }
})

business.post('/toiletAirQualityDetail/queryPolyline', call => {
  const { airmac, queryTime, type } = call.body
  return airBefore(detectorAsked(call, airmac), queryTime, Number(type))
})
