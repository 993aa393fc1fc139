// Paper dispensers as the servers describe them.
import type { Account } from '../people/accounts'
import { paperSettingsOf } from './dispenserCommands'
import { devices, type Device } from './devices'
import { liveLists } from './liveDevices'
import { spotName, spotOf, type Spot } from '../sites/places'
import { sites } from '../sites/sites'
import type { World } from '../world'

/**
 * The out-of-paper flag wins over the percentage. Both limits belong to the lower word: 40 is 较低,
 * 10 is 极低.
 */
const paperWord = ({ piState, paperPercent }: Device) =>
  piState ? '无纸' : paperPercent > 40 ? '充足' : paperPercent > 10 ? '较低' : '极低'

/** What is told of a dispenser beside its own fields. */
function described(world: World, device: Device, spot?: Spot) {
  // The device's district must be among the sites, or reading appDeviceMode below throws. Without
  // a spot the texts are empty and installScenes is 1.
  const site = sites(world).find(({ id }) => id === device.districtId)!
  const paper = paperWord(device)
  return {
    ...device,
    gender: spot?.toilet.gender,
    paperState: device.paperPercent > 10 ? 0 : 1,
    installScenes: spot?.position ? 0 : 1,
    ceweiBH: spot?.position ? String(spot.position.order) : '',
    toiletName: spot?.toilet.name ?? '',
    address: spotName(spot),
    // Only where two generations hang side by side.
    ...(site.appDeviceMode && {
      paperStatus: paper,
      paperStateText: paper === '无纸' ? '无纸，请及时换纸' : `纸量${paper}，剩余约${device.paperPercent}%`,
      paperRingNum: device.paperPercent,
      cleanText: device.cleanRfidCount ? `未清理已用纸${device.cleanRfidCount}卷` : '',
    }),
  }
}

/**
 * Just dispensers in service, told by the X1 prefix. The states overlap: one with 9% paper and 15%
 * power is listed under both 缺纸 and 低电量.
 */
export const dispenserLists = liveLists<Device>({
  all: world => devices(world).filter(({ snCode, online }) => online === 1 && snCode.startsWith('X1')),
  states: [
    ['全部', () => true],
    ['缺纸', ({ piState, paperPercent }) => !!piState || paperPercent <= 10],
    ['低电量', ({ powerSupply }) => powerSupply <= 20],
    ['故障', ({ status }) => status === 2],
    ['离线', ({ status }) => status === 3],
  ],
  number: ({ snCode }) => snCode,
  record: described,
})

/** The whole record of one dispenser, for whom may see it. */
export function detailOf(world: World, device: Device, { roleId }: Account) {
  const site = sites(world).find(({ id }) => id === device.districtId)!
  // A machine never installed and without changed settings has none, so these three stay
  // undefined.
  const { mode: paperType, senseLength, scanLength } = paperSettingsOf(world, device) ?? {}
  // The order of the spreads matters. What the installer stored in mounting replaces fields above
  // it of the same name, such as installMode, but not the site's names, which come after. With
  // paperType 4 the sensing length also serves as scanLength. Low power begins at 20 percent, as
  // in the 低电量 list.
  return {
    ...described(world, device, spotOf(world, device)),
    version: device.deviceType ? 'VM-T2' : 'VM-P3',
    rfidUseFlag: site.rfidUseFlag,
    powerState: device.powerSupply <= 20 ? 1 : 0,
    logFlag: roleId === 2 ? 0 : 1,
    replaceFlag: roleId !== 2,
    czjAuth: roleId !== 2,
    paperNorms: '大盘纸 600米',
    paperType,
    senseLength,
    scanLength: paperType === 4 ? senseLength : scanLength,
    installMode: 1,
    imsi: `4600${device.snCode.slice(-8)}`,
    remainingFlow: 12.5,
    operator: '中国移动',
    memo: device.status === 2 ? 'E07 出纸口堵塞' : '',
    voiceVersion: 'VO1.4',
    runlMode: 0,
    hardwarePosition: device.positionId ? 1 : 99,
    ...device.mounting,
    districtName: site.districtName,
    propertyName: site.propertyName,
  }
}
