// Faults of devices by their kinds, the pictures that go with them, and how they were dealt with.
import { devices, inRights, ownDevice } from '../devices/devices'
import {
  components,
  elementsOf,
  faultSorts,
  problems,
  resolves,
  stateOf,
  textOf,
  type Problem,
  type Resolve,
} from '../devices/repairs'
import { keepFile } from '../files'
import { fits, pageOf } from '../lists'
import { accounts } from '../people/accounts'
import { business, refuse, whole, type Call } from '../server'
import { installOf } from '../sites/places'
import { sitesOf } from '../sites/sites'
import type { World } from '../world'
import { parts } from './accessory'

const time = (at: number) => new Date(at - new Date().getTimezoneOffset() * 60_000).toISOString().slice(0, 19)
const byWhom = (world: World, { userName, createTime }: { userName: string; createTime: number }) => ({
  processPeople: userName,
  processPeoplePhone: accounts(world).find(({ name }) => name === userName)?.mobile ?? '',
  processTime: time(createTime).replace('T', ' '),
})
const siteOf = (world: World, { snCode }: Problem) => devices(world).find(device => device.snCode === snCode)
const ownProblems = ({ world, account }: Call) =>
  problems(world).filter(problem => {
    const device = siteOf(world, problem)
    return device && inRights(world, account, device)
  })
const problemAsked = (call: Call, id: unknown) =>
  ownProblems(call).find(problem => problem.id === Number(id)) ?? refuse('维修记录不存在')

business.get('/equipmentRepair/findAllDistrict', ({ world, account }) =>
  sitesOf(world, account).map(({ id, districtName }) => ({ key: id, value: districtName })),
)
const atSite = (call: Call) =>
  ownProblems(call).filter(problem => fits(siteOf(call.world, problem)?.districtId, call.body.districtId))

business.post('/equipmentRepair/statisState', call => {
  const count = (state: number) => atSite(call).filter(problem => stateOf(call.world, problem) === state).length
  return { toBeSolved: count(0), solved: count(1), delayedSolved: count(2) }
})
business.post('/equipmentRepair/getEquipmentRepairList', call => {
  const { snCode, snCodeLike = '', state } = call.body
  const found = atSite(call)
    .filter(
      problem =>
        fits(problem.snCode, snCode) &&
        problem.snCode.endsWith(snCodeLike) &&
        fits(stateOf(call.world, problem), state),
    )
    .map(problem => ({
      ...byWhom(call.world, problem),
      id: problem.id,
      snCode: problem.snCode,
      installAddress: problem.installAddress,
      state: stateOf(call.world, problem),
      problem: textOf(problem),
    }))
  return pageOf(found, call.body)
})
business.get('/equipmentRepair/getEquipmentRepairById', call => {
  const { world } = call
  const problem = problemAsked(call, call.query.id)
  const nameIn = (all: { assemblyNo: string; assemblyName: string }[], no?: string) =>
    all.find(({ assemblyNo }) => assemblyNo === no)?.assemblyName
  return {
    ...byWhom(world, problem),
    id: problem.id,
    installAddress: problem.installAddress,
    problem: textOf(problem),
    imageList: problem.imageList,
    repairDetailList: resolves(world)
      .filter(({ problemId, memo }) => problemId === problem.id && memo)
      .map(resolve => ({
        ...resolve,
        ...byWhom(world, resolve),
        assemblyName: nameIn(components, resolve.assembly),
        assemblyFaultName: nameIn(elementsOf(resolve.assembly ?? ''), resolve.assemblyFault),
      })),
  }
})
business.get('/equipmentRepair/createRepairProblem', call => {
  const { snCode, ...device } = ownDevice(call, call.query)
  const problem: Problem = {
    id: call.world.nextId(),
    snCode,
    installAddress: device.toiletId ? installOf(call.world, device).address : '',
    problem: '',
    faultSortIds: '',
    imageList: [],
    userName: call.account.name,
    createTime: Date.now(),
  }
  problems(call.world).unshift(problem)
  return problem
})

business.get('/equipmentRepair/getFirstFaultInfo', () => components)
business.get('/equipmentRepair/getSecondFaultById', ({ query }) => elementsOf(query.parentNo))

business.get('/equipmentRepair/createRepairRecord', call => {
  const problem = problemAsked(call, call.query.problemId)
  const id = call.world.nextId()
  const resolve: Resolve = {
    id,
    problemId: problem.id,
    recordrNo: `WX${id}`,
    state: 0,
    memo: '',
    imageList: [],
    userName: call.account.name,
    createTime: Date.now(),
  }
  resolves(call.world).push(resolve)
  return id
})
const resolveAsked = (call: Call, id: unknown) => {
  const resolve = resolves(call.world).find(resolve => resolve.id === Number(id)) ?? refuse('处理记录不存在')
  problemAsked(call, resolve.problemId)
  return resolve
}
business.post('/equipmentRepair/updateRepairRecord', call => {
  const { memo, state, assembly, assemblyFault, accessoryId, chipCode } = call.body
  const resolve = resolveAsked(call, call.body.id)
  if (!memo) refuse('请输入处理记录')
  const part = parts.find(part => part.accessoryId === Number(accessoryId))
  Object.assign(resolve, { memo, state: Number(state), assembly, assemblyFault, chipCode })
  Object.assign(resolve, { accessoryId: part?.accessoryId, accessoryName: part?.accessoryName })
})
business.get('/equipmentRepair/deleteRepairRecord', call => {
  const all = resolves(call.world)
  all.splice(all.indexOf(resolveAsked(call, call.query.id)), 1)
})
business.post('/equipmentRepair/repairRecordImageUpload', async ({ world, body, files: { image } }) => {
  const resolve = resolves(world).find(({ id }) => id === Number(body.repairRecordId))
  if (!image?.size || !resolve) return whole(JSON.stringify({ info: '上传失败' }))
  const { fileId, url } = await keepFile(world, image)
  const picture = { url, fileName: String(fileId) }
  resolve.imageList.push(picture)
  return whole(JSON.stringify({ info: '上传成功', ...picture }))
})
business.get('/equipmentRepair/deleteRepairRecordImage', ({ world, query }) => {
  const is = ({ fileName }: { fileName: string }) => fileName === query.fileName
  const of = resolves(world).find(({ imageList }) => imageList.some(is)) ?? refuse('图片不存在')
  of.imageList = of.imageList.filter(picture => !is(picture))
})

business.get('/equipmentRepair/getFaultSortLevel', () => faultSorts)

/** Other reports keep their pictures and voice notes here, too, before there is a record. */
business.post('/equipmentRepair/problemImageUpload', async ({ world, body, files: { image } }) => {
  if (!image?.size) return whole({ info: '请选择文件' })
  const { fileId, url } = await keepFile(world, image)
  const picture = { url, fileName: String(fileId) }
  problems(world)
    .find(({ id }) => id === Number(body.problemId))
    ?.imageList.push(picture)
  return whole(JSON.stringify({ info: '上传成功', ...picture }))
})
business.get('/equipmentRepair/deleteProblemImage', ({ world, query }) => {
  const of = problems(world).find(({ imageList }) => imageList.some(({ fileName }) => fileName === query.fileName))
  if (!of) refuse('图片不存在')
  of.imageList = of.imageList.filter(({ fileName }) => fileName !== query.fileName)
})
business.get('/equipmentRepair/deleteProblemDesc', ({ world, query }) => {
  const all = problems(world)
  const place = all.findIndex(({ id }) => id === Number(query.id))
  if (place < 0) refuse('维修记录不存在')
  all.splice(place, 1)
})
business.post('/equipmentRepair/updateRepairProblem', ({ world, body }) => {
  const stored = problems(world).find(({ id }) => id === Number(body.id)) ?? refuse('维修记录不存在')
  const { problem = '', faultSortIds = '' } = body
  if (!problem && !faultSortIds) refuse('请选择故障现象')
  Object.assign(stored, { problem, faultSortIds })
})
