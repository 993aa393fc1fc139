// What is done with standby machines.
import { freeMachine, noteStandby, siteAllowed, standbyAsked, standbys, store, toBeChecked } from '../devices/standbys'
import { devices, inRights } from '../devices/devices'
import { addPicture, beginProblem, deletePicture, problemAsked, problems } from '../devices/repairs'
import { business, refuse } from '../server'

const step = (path: string, state: 0 | 2, content: string) =>
  business.get(path, call => {
    const { standby, device } = standbyAsked(call)
    standby.state = state
    noteStandby(call, device, content)
  })
step('/hardBack/returnRepair', 2, '返修')
step('/hardBack/recovery', 0, '恢复可用')

business.get('/hardBack/delete', call => {
  const { standby, device } = standbyAsked(call)
  if (standby.state !== 2) refuse('只能删除返修的备用机')
  const all = standbys(call.world)
  all.splice(all.indexOf(standby), 1)
  device.stored = false
})
business.post('/hardBack/updateMemo', call => {
  const { standby, device } = standbyAsked(call, call.body.id)
  standby.memo = String(call.body.memo ?? '')
  noteStandby(call, device, '修改备注')
})

business.get('/hardBack/addScanCheckCode', call => freeMachine(call, Number(call.query.deviceType)).snCode)
business.get('/hardBack/addHardBack', call => {
  const { world, query } = call
  const site = siteAllowed(call, query.districtId)
  const device = devices(world).find(({ snCode }) => snCode === query.snCode) ?? refuse('设备不存在')
  if (device.online === 1 || device.stored) refuse('该设备不能作为备用机')
  store(world, device, site.id)
  noteStandby(call, device, '添加备用机')
})
business.get('/hardBack/replaceScanCheckCode', call => {
  const old = devices(call.world).find(({ snCode }) => snCode === call.query.oldSnCode) ?? refuse('设备不存在')
  return freeMachine(call, old.deviceType).snCode
})
business.get('/hardBack/replaceHardBack', call => {
  const { standby, device: old } = standbyAsked(call)
  const { world, query } = call
  const device = devices(world).find(({ snCode }) => snCode === query.newSnCode) ?? refuse('设备不存在')
  if (device.online === 1 || device.stored) refuse('该设备不能作为备用机')
  store(world, device, old.districtId, standby)
  Object.assign(standby, { state: 0, memo: '' })
  old.stored = false
  noteStandby(call, device, `替换 ${old.snCode}`)
})

business.get('/hardBack/createRepairProblem', call => {
  const { world, account, query } = call
  const device = devices(world).find(({ snCode }) => snCode === query.snCode) ?? refuse('设备不存在')
  if (!inRights(world, account, device)) refuse('该设备无操作权限')
  return beginProblem(call, device)
})
business.post('/hardBack/updateRepairProblem', call => {
  const problem = problemAsked(call, call.body.id)
  problem.problem = String(call.body.problem ?? '') || refuse('请输入设备问题描述')
  toBeChecked(call, problem.snCode)
})
business.post('/hardBack/problemImageUpload', ({ world, body, files: { image } }) =>
  addPicture(
    world,
    image,
    problems(world).find(({ id }) => id === Number(body.problemId)),
  ),
)
business.get('/hardBack/deleteProblemImage', ({ world, query }) => deletePicture(problems(world), query.fileName))
