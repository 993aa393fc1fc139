// Machines that wait at their site to take the place of a faulty one.
import { refuse, type Call } from '../server'
import { sites, sitesOf } from '../sites/sites'
import { records, type World } from '../world'
import { devices, inRights, type Device } from './devices'
import { deviceLabels } from './labels'

/**
 * The record finds its machine by snCode alone, looked up anew by machineOf each time. Site and
 * kind are read from the device, so moving the machine to another site moves its standby too.
 */
export interface Standby {
  id: number
  snCode: string
  /** 0 usable, 1 to be checked, 2 returned for repair. */
  state: 0 | 1 | 2
  memo: string
}
/**
 * The devices already marked stored get the first records. The last of each five in a row is to be
 * checked, so indexes 4 and 9 start with state 1, the others with 0.
 */
export const standbys = records('standbys', (world): Standby[] =>
  devices(world)
    .filter(({ stored }) => stored)
    .map(({ snCode }, nth) => ({ id: world.nextId(), snCode, state: nth % 5 === 4 ? 1 : 0, memo: '' })),
)

interface Entry {
  snCode: string
  content: string
  userName: string
  districtName: string
  createTime: number
}
export const standbyLog = records('standbyLog', (): Entry[] => [])
export function noteStandby({ world, account }: Call, { snCode, districtId }: Device, content: string) {
  // The name is copied as it is now, so an entry keeps it after the machine has moved on. An
  // unknown site gives an empty name.
  const districtName = sites(world).find(({ id }) => id === districtId)?.districtName ?? ''
  standbyLog(world).unshift({ snCode, content, userName: account.name, districtName, createTime: Date.now() })
}

/** How many a site should have of each kind. */
export const quota = (site: number, type: number) => (site % 3 === 0 && site > 105 ? 0 : type ? 1 : 3)

/**
 * Each standby must have a device with its serial number. Without one this gives undefined despite
 * the type, and standbysAt would fail on reading districtId.
 */
export const machineOf = (world: World, { snCode }: Standby) => devices(world).find(device => device.snCode === snCode)!

/** With their machines, by site and by kind of machine; 2 stands for both kinds. */
export const standbysAt = (world: World, site: number, type: unknown = 2) =>
  standbys(world)
    .map(standby => ({ standby, device: machineOf(world, standby) }))
    .filter(({ device }) => device.districtId === site && (Number(type) === 2 || device.deviceType === Number(type)))

export function countsAt(world: World, site: number, type: unknown = 2) {
  const all = standbysAt(world, site, type)
  const of = (state: number) => all.filter(({ standby }) => standby.state === state).length
  // For type 2 both kinds pass, so site 101 has a quota of 3 + 1 = 4. With three machines there
  // needCount is 1, even if one of them is returned for repair, as machines in every state fill
  // the quota.
  const quotaCount = [0, 1]
    .filter(kind => [2, kind].includes(Number(type)))
    .reduce((sum, kind) => sum + quota(site, kind), 0)
  return {
    quotaCount,
    useableCount: of(0),
    checkCount: of(1),
    returnCount: of(2),
    needCount: Math.max(0, quotaCount - all.length),
  }
}

export function standbyAsked(call: Call, id: unknown = call.query.id) {
  const standby = standbys(call.world).find(standby => standby.id === Number(id)) ?? refuse('备用机不存在')
  const device = machineOf(call.world, standby)
  if (!inRights(call.world, call.account, device)) refuse('该设备无操作权限')
  return { standby, device }
}

/** Whose fault has been described, if it is a standby. */
export function toBeChecked(call: Call, snCode: string) {
  const standby = standbys(call.world).find(standby => standby.snCode === snCode)
  if (!standby) return
  // Replaces whatever state it had, 2 as well.
  standby.state = 1
  noteStandby(call, machineOf(call.world, standby), '添加问题')
}

/** A scanned machine that hangs nowhere and is no standby yet. */
export function freeMachine({ world, query }: Call, type: number) {
  // A label still to be bound, such as 30010005, is found here but matches no device, so the next
  // line refuses it.
  const label = deviceLabels(world).find(({ checkCode }) => checkCode === query.checkCode) ?? refuse('不存在的二维码')
  const device = devices(world).find(({ snCode }) => snCode === label.snCode) ?? refuse('该二维码未绑定设备')
  if (device.online === 1) refuse('该设备正在使用中，不能作为备用机')
  if (device.stored) refuse('该设备已是备用机')
  if (device.deviceType !== type) refuse(`请扫描${type ? '擦手纸机' : '厕纸机'}的二维码`)
  return device
}

/** Puts a machine into a site's store. */
export function store(world: World, device: Device, districtId: number, standby?: Standby) {
  Object.assign(device, { districtId, online: 0, stored: true, toiletId: undefined, positionId: undefined })
  // A given standby keeps its id, state and memo and merely takes over this machine's serial
  // number. Otherwise a new usable record goes to the front.
  if (standby) standby.snCode = device.snCode
  else standbys(world).unshift({ id: world.nextId(), snCode: device.snCode, state: 0, memo: '' })
}
export const siteAllowed = ({ world, account }: Call, id: unknown) =>
  sitesOf(world, account).find(site => site.id === Number(id)) ?? refuse('站点不存在')
