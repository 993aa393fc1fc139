// Faults of devices by their kinds, the pictures that go with them, and how they were dealt with.
import { ownDevice } from '../devices/devices'
import {
  addPicture,
  beginProblem,
  components,
  deletePicture,
  elementsOf,
  faultSorts,
  machineWith,
  ownProblems,
  problemAsked,
  problems,
  resolves,
  stateOf,
  textOf,
  type Resolve,
} from '../devices/repairs'
import { toBeChecked } from '../devices/standbys'
import { fits, pageOf } from '../lists'
import { accounts } from '../people/accounts'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import type { World } from '../world'
import { parts } from './accessory'

/**
 * toISOString writes UTC, so the offset is taken off first to get local time. At UTC+8
 * getTimezoneOffset is -480, and subtracting it adds eight hours. The first 19 characters end at
 * the seconds, without the Z that would then be wrong.
 */
const time = (at: number) => new Date(at - new Date().getTimezoneOffset() * 60_000).toISOString().slice(0, 19)
/**
 * Records keep only the name of the person, so the phone number is looked up by it. The first
 * account of that name counts, and an unknown name gives an empty number.
 */
const byWhom = (world: World, { userName, createTime }: { userName: string; createTime: number }) => ({
  processPeople: userName,
  processPeoplePhone: accounts(world).find(({ name }) => name === userName)?.mobile ?? '',
  processTime: time(createTime).replace('T', ' '),
})

business.get('/equipmentRepair/findAllDistrict', ({ world, account }) =>
  sitesOf(world, account).map(({ id, districtName }) => ({ key: id, value: districtName })),
)
/**
 * A problem's site is that of its machine at the time of asking. The list and the three counts
 * both start here, so they cover the same problems.
 */
const atSite = (call: Call) =>
  ownProblems(call).filter(problem => fits(machineWith(call.world, problem)?.districtId, call.body.districtId))

business.post('/equipmentRepair/statisState', call => {
  // The state is worked out by stateOf each time, not read from the problem, so counts and list
  // follow the handling records.
  const count = (state: number) => atSite(call).filter(problem => stateOf(call.world, problem) === state).length
  return { toBeSolved: count(0), solved: count(1), delayedSolved: count(2) }
})
business.post('/equipmentRepair/getEquipmentRepairList', call => {
  // snCode goes through fits, while snCodeLike is compared with the end of the number. Its default
  // of an empty text matches every device.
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
  // Turns a stored part number into its name, or undefined if the number is missing or unknown.
  // The fault's number is looked up among the elements of the chosen assembly, since it belongs to
  // that second level.
  const nameIn = (all: { assemblyNo: string; assemblyName: string }[], no?: string) =>
    all.find(({ assemblyNo }) => assemblyNo === no)?.assemblyName
  // In each repairDetailList entry the spread of the record comes first, so that the later
  // imageList, cut down to addresses, replaces the stored one. Turning the order round would bring
  // the full entries back.
  return {
    ...byWhom(world, problem),
    id: problem.id,
    installAddress: problem.installAddress,
    problem: textOf(problem),
    imageList: problem.imageList.map(({ url }) => ({ url })),
    repairDetailList: resolves(world)
      .filter(({ problemId }) => problemId === problem.id)
      .map(resolve => ({
        ...resolve,
        ...byWhom(world, resolve),
        imageList: resolve.imageList.map(({ url }) => ({ url })),
        assemblyName: nameIn(components, resolve.assembly),
        assemblyFaultName: nameIn(elementsOf(resolve.assembly ?? ''), resolve.assemblyFault),
      })),
  }
})
business.get('/equipmentRepair/createRepairProblem', call => beginProblem(call, ownDevice(call, call.query)))

business.get('/equipmentRepair/getFirstFaultInfo', () => components)
business.get('/equipmentRepair/getSecondFaultById', ({ query }) => elementsOf(query.parentNo))

business.get('/equipmentRepair/createRepairRecord', call => {
  // The problem is looked up first, so a refused one leaves no record behind.
  const problem = problemAsked(call, call.query.problemId)
  const id = call.world.nextId()
  // The record starts empty in state 0 and only its id is returned. Pictures can then be attached
  // to that id before updateRepairRecord fills in the rest. With id 57 the number reads WX57.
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
  // Called only for its refusal: a handling record may be touched only by someone who may see the
  // problem it belongs to.
  problemAsked(call, resolve.problemId)
  return resolve
}
business.post('/equipmentRepair/updateRepairRecord', call => {
  const { memo, state, assembly, assemblyFault, accessoryId, chipCode } = call.body
  const resolve = resolveAsked(call, call.body.id)
  // This comes before any assignment, so a request without a memo changes nothing in the record.
  if (!memo) refuse('请输入处理记录')
  const part = parts.find(part => part.accessoryId === Number(accessoryId))
  Object.assign(resolve, { memo, state: Number(state), assembly, assemblyFault, chipCode })
  // The name is taken from the parts list, not from the request. If no part matches, both fields
  // become undefined, which also clears a part chosen earlier.
  Object.assign(resolve, { accessoryId: part?.accessoryId, accessoryName: part?.accessoryName })
})
business.get('/equipmentRepair/deleteRepairRecord', call => {
  const all = resolves(call.world)
  // resolveAsked returns the stored object itself, so indexOf finds it, and an unknown id is
  // refused before splice runs. A copy would give -1, and splice would then remove the last
  // record.
  all.splice(all.indexOf(resolveAsked(call, call.query.id)), 1)
})
// If no record has this id, addPicture receives undefined in its place.
business.post('/equipmentRepair/repairRecordImageUpload', ({ world, body, files: { image } }) =>
  addPicture(
    world,
    image,
    resolves(world).find(({ id }) => id === Number(body.repairRecordId)),
  ),
)
// The file name alone identifies the picture, so the search goes over all handling records.
business.get('/equipmentRepair/deleteRepairRecordImage', ({ world, query }) =>
  deletePicture(resolves(world), query.fileName),
)

business.get('/equipmentRepair/getFaultSortLevel', () => faultSorts)

/** Other reports keep their pictures and voice notes here, too, before there is a record. */
business.post('/equipmentRepair/problemImageUpload', ({ world, body, files: { image } }) =>
  addPicture(
    world,
    image,
    problems(world).find(({ id }) => id === Number(body.problemId)),
  ),
)
business.get('/equipmentRepair/deleteProblemImage', ({ world, query }) =>
  deletePicture(problems(world), query.fileName),
)
business.get('/equipmentRepair/deleteProblemDesc', call => {
  const all = problems(call.world)
  // As with handling records, this relies on problemAsked returning the stored object and not a
  // copy. Handling records of the problem are not removed here.
  all.splice(all.indexOf(problemAsked(call, call.query.id)), 1)
})
business.post('/equipmentRepair/updateRepairProblem', call => {
  const stored = problemAsked(call, call.body.id)
  const { problem = '', faultSortIds = '' } = call.body
  // Either a description or a chosen fault is enough. Both fields are then overwritten, so the one
  // left out is stored as an empty text.
  if (!problem && !faultSortIds) refuse('请选择故障现象')
  Object.assign(stored, { problem, faultSortIds })
  // This runs only once the fault has been accepted and stored, so a refused request does not
  // touch the standby machines.
  toBeChecked(call, stored.snCode)
})
