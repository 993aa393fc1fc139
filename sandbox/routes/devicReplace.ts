// A device takes the place of another one that has a fault.
import { note } from '../devices/dispenserCommands'
import { devices, ownDevice } from '../devices/devices'
import { deviceLabels } from '../devices/labels'
import { beginProblem, problems } from '../devices/repairs'
import { standbys, store } from '../devices/standbys'
import { business, refuse } from '../server'

business.get('/devicReplace/createRepairProblem', call => beginProblem(call, ownDevice(call, call.query)))
business.post('/devicReplace/updateRepairProblem', ({ world, body }) => {
  // A missing id becomes NaN, which equals no stored id, so it ends in the same refusal as an
  // unknown one.
  const stored = problems(world).find(({ id }) => id === Number(body.id)) ?? refuse('维修记录不存在')
  // refuse runs before the assignment takes place, so an empty description leaves the stored one
  // as it was. The ?? keeps null from becoming the text "null".
  stored.problem = String(body.problem ?? '') || refuse('请输入设备问题描述')
})

/** A device that waits for a place. */
function standIn(call: Parameters<typeof ownDevice>[0], snCode: unknown, oldSnCode: unknown) {
  const device = devices(call.world).find(device => device.snCode === snCode) ?? refuse('设备不存在')
  if (snCode === oldSnCode) refuse('不能与当前设备相同')
  // online is 1 for a device that stands in a place; replaceDevice sets it, so a device just used
  // as a replacement is refused here next time.
  if (device.online === 1) refuse('该设备正在使用中，不能用于更换')
  return device
}
business.get('/devicReplace/getSnCodeByCheckCode', call => {
  const { checkCode, oldSnCode } = call.query
  const label = deviceLabels(call.world).find(label => label.checkCode === checkCode) ?? refuse('不存在的二维码')
  // A label may exist without a device bound to it, and that gets its own message before standIn
  // is asked.
  return standIn(call, label.snCode ?? refuse('该二维码未绑定设备'), oldSnCode).snCode
})
business.get('/devicReplace/replaceDevice', call => {
  const { newSnCode, oldSnCode } = call.query
  const old = ownDevice(call, { snCode: oldSnCode })
  const device = standIn(call, newSnCode, oldSnCode)
  // This is the last refusal. Nothing has been changed up to here, so a refused replacement leaves
  // both devices as they were.
  if (old.lockMachineState === 1) refuse('当前设备处于锁机状态，无法进行此操作')
  const { districtId, toiletId, positionId, mounting, poweredType } = old
  // The new device takes over the place while the old one still holds it; the old one's place is
  // cleared only afterwards.
  Object.assign(device, { districtId, toiletId, positionId, mounting, poweredType, online: 1 })
  const standby = standbys(call.world).find(({ snCode }) => snCode === device.snCode)
  if (standby) {
    // The faulty one waits in its place, until somebody has looked at it.
    device.stored = false
    store(call.world, old, districtId, standby)
    standby.state = 1
  } else Object.assign(old, { toiletId: undefined, positionId: undefined, online: 0 })
  note(call, device, `换机：替换 ${old.snCode}`)
})
