// Tasks as cleaners, property managers and agents see them and act on them.
import { siteOfCleaner } from '../people/cleaners'
import { devices } from '../devices/devices'
import { buildingsOf, toiletsOf, type Spot } from '../sites/places'
import { business, refuse, whole, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import { addTask, finishTask, taskById, taskRecord, taskRow, tasksAt, taskTypes, type Task } from '../people/tasks'

/** The tasks of the site that is asked about, or those of one cleaner there. */
function asked(call: Call) {
  const { userId } = call.body
  // Cleaners are held to their own id whatever the body says. For others a missing userId becomes
  // NaN, which is falsy like 0, and the tasks of the whole site are returned.
  const wanted = call.account.roleId === 2 ? call.account.userId : Number(userId)
  return tasksAt(call.world, siteAsked(call).id).filter(({ userIds }) => !wanted || userIds.includes(wanted))
}

business.post('/assignment/assignmentCountByState', call => {
  const counts: Record<string, number> = {}
  // Statuses 1, 1 and 2 give { 1: 2, 2: 1 }; a status that no task has is absent rather than 0.
  for (const { status } of asked(call)) counts[status] = (counts[status] ?? 0) + 1
  return counts
})

/** The cleaners' own lists ask for what is still to be done, or for all the rest. */
const isOfGroup = ({ status }: Task, group: number) =>
  group === 11 ? status === 1 : group === 12 ? status !== 1 : status === group

function list(call: Call) {
  const { page, rows: size, status, flushAll, buildingIds, toiletIds, floors, typeIds } = call.body
  // A task only knows its toilet, so floor and building are looked up through these spots.
  const spots = toiletsOf(call.world, call.body.districtId)
  // A missing or empty list lets everything through. Values are compared as text, so the lists
  // must hold strings: ['7'] matches the id 7.
  const isWanted = (wanted: string[] | undefined, value: unknown) => !wanted?.length || wanted.includes(String(value))
  const found = asked(call).filter(task => {
    // When the toilet is not among the spots, the task still shows, but only as long as neither
    // floors nor buildings are narrowed.
    const spot = spots.find(({ toilet }) => toilet.id === task.toiletId)
    return (
      isOfGroup(task, Number(status)) &&
      isWanted(typeIds, task.typeId) &&
      isWanted(toiletIds, task.toiletId) &&
      isWanted(floors, spot?.floor.name) &&
      isWanted(buildingIds, spot?.building.id)
    )
  })
  // Page 2 with 10 rows gives upTo 20 and the slice 10 to 20. With flushAll the slice starts at 0,
  // so pages 1 and 2 come back together. The total counts what was found before slicing.
  const upTo = page * size
  const rows = found.slice(flushAll ? 0 : upTo - size, upTo).map(task => taskRow(call.world, task))
  return whole({ code: 0, err: '', total: found.length, rows })
}
business.post('/assignment/queryAssignment', list)
business.post('/assignment/queryAssignmentByProperty', list)

/** A task at one of the user's sites. */
function own({ world, account }: Call, id: unknown) {
  // Handlers that take a task id come through here, so a task at a site outside the user's own is
  // refused before it is read or changed.
  const task = taskById(world, id)
  if (!sitesOf(world, account).some(site => site.id === task.districtId)) refuse('您没有该站点的权限')
  return task
}

business.get('/assignment/getAssignmentById', call => {
  const task = own(call, call.query.id)
  // onTime is set after the spread, so it wins over one in the record: a timingTime of 90 gives
  // 1.5.
  return { ...taskRecord(call.world, task), onTime: task.timingTime / 60 }
})
business.post('/assignment/finishAssignment', call => {
  const task = own(call, call.body.assignment?.id)
  // Types 8, 9 and 27 cannot be finished by hand here. The same three are the ones that
  // enterpriseType 2 may revoke below.
  if ([8, 9, 27].includes(task.typeId)) refuse('请在设备上完成该任务')
  finishTask(call.world, task.id, call.account)
})
business.get('/assignment/deleteAssignment', call => {
  const task = own(call, call.query.id)
  const { roleId, enterpriseType } = call.account
  // Role 2 may revoke nothing and enterpriseType 2 only types 8, 9 and 27; for the remaining
  // accounts the type does not matter.
  if (roleId === 2 || (enterpriseType === 2 && ![8, 9, 27].includes(task.typeId))) refuse('您没有撤销该任务的权限')
  // Only a task in status 1 is still open. Revoking keeps the task and moves it to status 5, so it
  // stays in the lists of ended tasks.
  if (task.status !== 1) refuse('该任务已结束')
  task.status = 5
})
business.post('/assignment/checkAssignment', call => {
  const { id, appraiseStatus, appraiseMemo } = call.body
  const task = own(call, id)
  if (call.account.roleId === 2) refuse('您没有评价任务的权限')
  // Only statuses 2 and 3 can be appraised, and appraising leaves the status as it is. A missing
  // memo passes the length check, as does one of exactly 200 characters.
  if (task.status !== 2 && task.status !== 3) refuse('该任务尚未完成')
  if (appraiseMemo?.length > 200) refuse('评价不能超过200个字')
  Object.assign(task, { appraiseStatus, appraiseMemo })
})

// What narrows the lists.
business.get('/assignment/getAssignmentType', () => taskTypes)
business.get('/assignment/queryBuildingByDistrictId', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ id, name }) => ({ id, name })),
)
/**
 * The ids come as one text such as '3,7'. Without buildings the filter gets undefined for every
 * spot and the result is empty.
 */
const inBuildings = ({ world, account, query }: Call): Spot[] =>
  sitesOf(world, account)
    .flatMap(({ id }) => toiletsOf(world, id))
    .filter(({ building }) => query.buildings?.split(',').includes(String(building.id)))
// The set drops repeats: if two chosen buildings both have a floor '1F', it is offered once.
business.get('/assignment/queryFloorsByBuildings', call => [
  ...new Set(inBuildings(call).map(({ floor }) => floor.name)),
])
// Floors are matched by name alone, so '1F' brings the toilets on that floor in every chosen
// building.
business.get('/assignment/queryToiletsByAssignment', call =>
  inBuildings(call)
    .filter(({ floor }) => call.query.floors?.split(',').includes(floor.name))
    .map(({ building, toilet }) => ({ id: toilet.id, no: building.name + toilet.no })),
)

// What cleaners can declare by themselves, and what users can ask to be mended.
const faults = ['不出纸', '纸仓门打不开', '二维码损坏', '出纸长度不对', '屏幕不亮', '语音不响']
/**
 * The key is the type in the query. Under 3 the id is the position in faults, from 0 to 5, so a
 * new fault belongs at the end of that list, or the later ids shift.
 */
const declarable: Record<string, { id: number; content: string }[]> = {
  1: taskTypes.filter(({ id }) => [1, 3, 5, 20].includes(id)),
  2: taskTypes.filter(({ id }) => [1, 8, 9, 27].includes(id)),
  3: faults.map((content, id) => ({ id, content })),
}
business.get('/assignment/queryAssignmentType', ({ query }) =>
  whole({ rows: declarable[query.type].map(({ id, content }) => ({ id, content })) }),
)

const ownToilets = ({ world, account }: Call) => toiletsOf(world, siteOfCleaner(world, account.userId)?.id)
const machinesIn = ({ world }: Call, { toilet }: Spot) =>
  devices(world).filter(({ toiletId }) => toiletId === toilet.id)
business.post('/assignment/queryAssignmentObject', call =>
  whole({
    rows: ownToilets(call).map(spot => ({
      toiletId: spot.toilet.id,
      toiletName: spot.building.name + spot.toilet.name,
      hardwareByToilet: machinesIn(call, spot).map(({ snCode }) => ({ snCode })),
    })),
  }),
)
business.post('/assignment/insertAssignment', call => {
  const { assignmentTypeId, snCode, toiletId } = call.body
  // Only toilets of the cleaner's own site are searched, and the device only within the toilet
  // found, so a task cannot pair a device with a toilet where it does not stand.
  const spot = ownToilets(call).find(({ toilet }) => toilet.id === Number(toiletId)) ?? refuse('请选择厕所')
  const device = machinesIn(call, spot).find(device => device.snCode === snCode) ?? refuse('该设备不在所选厕所')
  if (!assignmentTypeId) refuse('请选择任务项目')
  const typeId = Number(assignmentTypeId)
  // Type 8 records the device's paperPercent and type 9 its powerSupply at this moment; other
  // types, 27 included, leave percent undefined.
  const percent = { 8: device.paperPercent, 9: device.powerSupply }[typeId]
  // The task goes to the cleaner who declares it, so it turns up in that cleaner's own list, which
  // asked filters by userIds.
  const userIds = [call.account.userId]
  addTask(call.world, spot, { typeId, snCode, userIds, memo: '保洁员申报', percent })
})
