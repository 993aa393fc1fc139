// The cleaners' tasks at every site: the rules by which they come about, and what becomes of them.
import { accounts, type Account } from './accounts'
import { caretakersOf, cleanersAt } from './cleaners'
import { earnByTask } from './points'
import { devices, fullBattery, fullRoll } from '../devices/devices'
import { cubicles } from '../sites/occupancy'
import { spotName, toiletsOf, type Spot } from '../sites/places'
import { refuse } from '../server'
import { push, tellAgain } from '../sockets'
import { records, type World } from '../world'

interface TaskType {
  id: number
  content: string
  /** What the cleaner has to do. */
  typeContent: string
  /** Machines ask for it by themselves; it has a switch in place of rules. */
  upkeep?: true
}
/**
 * The ids have gaps and are matched by value elsewhere: leaveInOrder acts on 8 and 9, awaitRule on
 * 21. The position in the list means nothing.
 */
export const taskTypes: readonly TaskType[] = [
  { id: 1, content: '厕位清洁', typeContent: '清洁便器、隔板与地面，补足厕纸。' },
  { id: 2, content: '小便池清洁', typeContent: '冲洗小便池，更换香片。' },
  { id: 3, content: '公共区域清洁', typeContent: '擦净洗手台与镜面，拖干地面，清空垃圾桶。' },
  { id: 5, content: '厕位消毒', typeContent: '用消毒液擦拭便器、门把手与冲水按钮。' },
  { id: 8, content: '补充纸卷', typeContent: '打开纸仓，换上新纸卷。', upkeep: true },
  { id: 9, content: '更换电池', typeContent: '更换出纸机电池。', upkeep: true },
  { id: 20, content: '异味处理', typeContent: '打开排风，查找并清除异味来源。' },
  { id: 21, content: '人员巡检', typeContent: '巡查所负责的厕所，并处理发现的问题。' },
  { id: 27, content: '纸道清理', typeContent: '清理出纸机的纸道，并拍照留存。', upkeep: true },
]
/**
 * Takes numbers and numeric strings; an unknown type ends the call, so callers can read the result
 * without a check.
 */
const typeOf = (id: unknown) => taskTypes.find(type => type.id === Number(id)) ?? refuse('任务类型不存在')

/**
 * Times are in milliseconds, but timingTime is in seconds. finishTask and tasksAt change the
 * status only of a task that stands at 1.
 */
export interface Task {
  id: number
  no: string
  typeId: number
  title: string
  targetName: string
  gender: number
  /** 1 to do, 2 done in time, 3 done late, 4 not done, 5 revoked. */
  status: 1 | 2 | 3 | 4 | 5
  createTime: number
  /** Seconds that it may take. */
  timingTime: number
  finishTime?: number
  finishName?: string
  /** Why it came about, with ",_" between the reasons. */
  memo: string
  appraiseStatus: 0 | 1
  appraiseMemo?: string
  deviceType: number
  snCode: string
  districtId: number
  toiletId?: number
  /** Who is to do it. */
  userIds: number[]
  /** Paper or charge that a machine has left. */
  percent?: number
}

const minute = 60_000
const day = 24 * 60 * minute
/**
 * With timingTime 1800 a task is due 1,800,000 ms, or 30 minutes, after its creation.
 */
const due = ({ createTime, timingTime }: Task) => createTime + timingTime * 1000

/**
 * Builds a task without storing it; addTask and the seeding do that. given is spread last, so it
 * overrides each default, the caretakers and targetName included. Id 42 gives a number that ends
 * in 000042 after the year.
 */
function newTask(world: World, spot: Spot, given: Partial<Task> & { typeId: number }): Task {
  const id = world.nextId()
  const { content } = typeOf(given.typeId)
  return {
    id,
    no: `RW${new Date().getFullYear()}${String(id).padStart(6, '0')}`,
    title: content,
    targetName: spotName(spot),
    gender: spot.toilet.gender,
    status: 1,
    createTime: Date.now(),
    timingTime: 1800,
    memo: '定时触发',
    appraiseStatus: 0,
    deviceType: -1,
    snCode: '',
    districtId: spot.districtId,
    toiletId: spot.toilet.id,
    userIds: caretakersOf(world, spot.toilet.id),
    ...given,
  }
}

/** What machines say of themselves when they ask for somebody. */
function upkeep(world: World, spot: Spot, typeId: number): Partial<Task> {
  // Takes the first device found in the restroom. Where there is none, the task is still made,
  // with deviceType -1, and finishing it refills nothing. Type 27 has no percent.
  const device = devices(world).find(({ toiletId }) => toiletId === spot.toilet.id)
  const memo = { 8: '纸量低于10%', 9: '电量低于15%', 27: '连续卡纸2次,_距上次清理超过30天' }[typeId]
  return { memo, snCode: device?.snCode ?? '', deviceType: device ? 0 : -1, percent: { 8: 8, 9: 12 }[typeId] }
}

const tasks = records('tasks', world => {
  const spots = toiletsOf(world, 101)
  const kinds = [1, 3, 8, 2, 27, 5, 9, 20, 21]
  const seeded = Array.from({ length: 48 }, (_, nth): Task => {
    // Of the 48 tasks, 14 are to do, 22 done in time, 6 done late, 4 not done and 2 revoked.
    const status = nth < 14 ? 1 : nth < 36 ? 2 : nth < 42 ? 3 : nth < 46 ? 4 : 5
    const spot = spots[nth % spots.length]
    const kind = kinds[nth % kinds.length]
    // Type 2 stays only where gender is 0; elsewhere the task becomes type 1.
    const typeId = kind === 2 && spot.toilet.gender ? 1 : kind
    // Open tasks lie 4 minutes apart, the oldest 52 minutes back (13 × 4), far from the limit at
    // which tasksAt would close them. The others start 94 minutes back (2 × 47) and go on in steps
    // of 47.
    const createTime = Date.now() - (status === 1 ? nth * 4 * minute : (nth - 12) * 47 * minute)
    const userIds = nth % 2 ? caretakersOf(world, spot.toilet.id) : [1, ...caretakersOf(world, spot.toilet.id)]
    // User 1 is put in front of every other team and may be its caretaker already; the Set drops
    // the duplicate and keeps the order, so team[0] is the one named as finisher.
    const team = [...new Set(userIds)]
    // Against the default 30 minutes, 12 minutes count as in time and 44 as late, which keeps
    // finishTime in line with status.
    const done = status === 2 || status === 3
    return {
      ...newTask(world, spot, {
        typeId,
        status,
        createTime,
        userIds: team,
        ...(typeOf(typeId).upkeep && upkeep(world, spot, typeId)),
      }),
      ...(done && {
        finishTime: createTime + (status === 2 ? 12 : 44) * minute,
        finishName: accounts(world).find(({ userId }) => userId === team[0])?.name,
      }),
    }
  })
  // This and the rules below only schedule work. Reading tasks(world) at this point would ask for
  // the very list that is still being made.
  colleaguesWork(world)
  for (const rule of rules(world)) awaitRule(world, rule, 180_000)
  return seeded
})

/** The newest first. What nobody has done within a day of its time counts as not done. */
export function tasksAt(world: World, districtId: unknown) {
  // Closing happens on reading and covers every site, not just the one asked for. A task with 30
  // minutes to spend becomes 4 once 24 and a half hours have passed. The filter below makes a new
  // array, so sorting leaves the stored order alone.
  for (const task of tasks(world)) if (task.status === 1 && Date.now() > due(task) + day) task.status = 4
  return tasks(world)
    .filter(task => task.districtId === Number(districtId))
    .sort((one, other) => other.createTime - one.createTime)
}
export const taskById = (world: World, id: unknown) =>
  tasks(world).find(task => task.id === Number(id)) ?? refuse('任务不存在')

/** What lists and details tell of a task alike. */
export function taskRecord(world: World, { userIds, ...task }: Task) {
  // The ids are taken out of the record and names put in, in the order of the accounts list. An id
  // whose account has been deleted simply drops out.
  const people = accounts(world).filter(({ userId }) => userIds.includes(userId))
  return {
    ...task,
    classification: people.map(({ name }) => name).join(','),
    typeContent: typeOf(task.typeId).typeContent,
  }
}
/**
 * onTime carries two things: what a machine has left, if percent is set, or else the seconds until
 * the task is due. Created 10 minutes ago with 1800 seconds, it shows 1200; past its time it turns
 * negative.
 */
export const taskRow = (world: World, task: Task) => ({
  assignment: { ...taskRecord(world, task), onTime: task.percent ?? Math.round((due(task) - Date.now()) / 1000) },
  assignmentTypeContent: typeOf(task.typeId).content,
})

export function finishTask(world: World, id: unknown, account: Account) {
  const task = taskById(world, id)
  // Only an open task can be finished, so points are not earned twice for the same one.
  if (task.status !== 1) refuse('该任务已结束')
  const finishTime = Date.now()
  // Finishing at the very moment it is due still counts as in time.
  Object.assign(task, { status: finishTime <= due(task) ? 2 : 3, finishTime, finishName: account.name })
  earnByTask(world, account)
  leaveInOrder(world, task)
}
/**
 * Brings the site into line with the finished task: type 8 refills the roll and type 9 the battery
 * of the device with that snCode. Any upkeep type stops there; the rest set isClean to 0 on all
 * cubicles of the restroom.
 */
function leaveInOrder(world: World, { typeId, snCode, toiletId }: Task) {
  const device = devices(world).find(one => one.snCode === snCode)
  if (device && typeId === 8) Object.assign(device, fullRoll)
  if (device && typeId === 9) Object.assign(device, fullBattery)
  if (typeOf(typeId).upkeep) return
  for (const cubicle of cubicles(world)) if (cubicle.toiletId === toiletId) cubicle.isClean = 0
  // Comes after the loop, so that what is told again can reflect the cubicles as they now stand.
  tellAgain(world, '0x001')
}

/**
 * New tasks go to the front, an order that colleaguesWork relies on to find the oldest. Each
 * member of the team then gets a message with the same row that lists show.
 */
export function addTask(world: World, spot: Spot, given: Parameters<typeof newTask>[2]) {
  const task = newTask(world, spot, given)
  tasks(world).unshift(task)
  for (const userId of task.userIds) push(world, { command: '0x003', data1: [taskRow(world, task)] }, { userId })
  return task
}

/** The first cleaner is whoever tries the app; the others do their tasks by themselves. */
function colleaguesWork(world: World) {
  // Takes the last open task in the store that has somebody besides user 1, which is the longest
  // waiting one, as new tasks enter at the front. With none, nothing is finished, but the next
  // round is still scheduled, so the chain goes on.
  const happen = () => {
    const next = tasks(world)
      .filter(({ status, userIds }) => status === 1 && userIds.some(id => id !== 1))
      .at(-1)
    // The finisher has to be on the task's own team and is never user 1, so tasks for that user
    // alone stay open.
    const colleague = accounts(world).find(({ userId }) => userId !== 1 && next?.userIds.includes(userId))
    if (next && colleague) finishTask(world, next.id, colleague)
    colleaguesWork(world)
  }
  world.later('a colleague finishes a task', happen, 90_000)
}

/**
 * toiletIds is a comma-separated list that holds user ids instead of restroom ids when typeId is
 * 21. touchoffDate is a list as well, and the fields that allow '' use it for not set.
 */
export interface Rule {
  id: number
  typeId: number
  nickName: string
  /** 0 by the number of visits, 1 at a time of day, 3 once. */
  touchoffType: 0 | 1 | 3
  touchoffCount: number | ''
  /** Minutes that a task may take. */
  timingTime: number | ''
  touchoffTime: string
  touchoffEndtime: string
  touchoffDate: string
  singleDate?: string
  toiletIds: string
  toiletNames: string
  context: string
  announce: 0 | 1
  districtId: number
  propertyId: number | ''
  agentId: number | ''
  createId: number | ''
  modifyId: number | ''
}
interface Group {
  id: number
  districtId: number
  typeId: number
  announce: 0 | 1
}

const everyDay = '1,2,3,4,5,6,7'
export const rules = records('taskRules', (world): Rule[] => {
  // Fills in what the seeded rules share; more comes last and overrides it.
  const rule = (typeId: number, nickName: string, more: Partial<Rule>): Rule => ({
    id: world.nextId(),
    typeId,
    nickName,
    touchoffType: 1,
    touchoffCount: '',
    timingTime: '',
    touchoffTime: '09:00',
    touchoffEndtime: '18:00',
    touchoffDate: everyDay,
    toiletIds: '',
    toiletNames: '',
    context: '',
    announce: 1,
    districtId: 101,
    propertyId: 1,
    agentId: '',
    createId: 2,
    modifyId: 2,
    ...more,
  })
  return [
    rule(1, '高峰厕位清洁', {
      touchoffType: 0,
      touchoffCount: 30,
      timingTime: 20,
      touchoffTime: '',
      touchoffEndtime: '',
      toiletIds: '101111,101112',
      context: '重点清洁坐便器',
    }),
    rule(3, '早间保洁', { toiletIds: '101111,101112,101113', context: '开站前完成', touchoffDate: '3,1' }),
    rule(21, '周末巡检', { toiletIds: '1,11', context: '拍照留存', touchoffDate: '6,7', announce: 0 }),
  ]
})

/**
 * At most one group for a site and type, as groupOf looks before it adds. Its id must stay the
 * same, because the page sends it back when the switch is turned.
 */
const groups = records('taskGroups', (): Group[] => [])
/** What a site's manager sets for a type of task; made when first looked at. */
export function groupOf(world: World, districtId: number, typeId: number) {
  const found = groups(world).find(group => group.districtId === districtId && group.typeId === typeId)
  if (found) return found
  const group: Group = { id: world.nextId(), districtId, typeId, announce: 1 }
  groups(world).push(group)
  return group
}

/** Makes the tasks of a published rule when its time has come: a moment after publishing, then every few minutes. */
export function awaitRule(world: World, rule: Rule, after = 5000) {
  const happen = () => {
    // Looked at when the time comes, not when scheduled: a rule withdrawn or deleted meanwhile
    // makes nothing and its chain ends. includes goes by identity, so edits must change the rule
    // object in place.
    if (!rule.announce || !rules(world).includes(rule)) return
    const chosen = rule.toiletIds.split(',').map(Number)
    const spots = toiletsOf(world, rule.districtId)
    const { typeId, nickName: title, context, timingTime } = rule
    // An empty context is filtered out, so that no separator is left at the end. The early
    // cleaning rule gives 定时触发,_开站前完成.
    const memo = [triggers[rule.touchoffType], context].filter(Boolean).join(',_')
    // Minutes become seconds: 20 gives 1200, and an unset or zero time counts as 30 minutes, hence
    // 1800.
    const common = { typeId, title, timingTime: Number(timingTime || 30) * 60, memo }
    // For the patrol the chosen ids are people: '1,11' makes two tasks, one for each. The first
    // spot only serves to supply the site, and targetName is blanked because no single restroom is
    // meant. For other types a rule without toiletIds covers every restroom.
    if (typeId === 21)
      for (const userId of chosen) addTask(world, spots[0], { ...common, targetName: '', userIds: [userId] })
    else
      for (const spot of spots.filter(({ toilet }) => chosen.includes(toilet.id) || !rule.toiletIds)) {
        // A restroom without caretakers goes to all cleaners of the site, so that its task does
        // not come about with nobody to do it.
        const caretakers = caretakersOf(world, spot.toilet.id)
        const everybody = cleanersAt(world, rule.districtId).map(({ userId }) => userId)
        addTask(world, spot, { ...common, userIds: caretakers.length ? caretakers : everybody })
      }
    // Type 3 fires once; the others schedule themselves again in ten minutes.
    if (rule.touchoffType !== 3) awaitRule(world, rule, 600_000)
  }
  world.later('a rule comes due', happen, after)
}
/**
 * One text for each touchoffType. Standing below awaitRule does no harm, as it is read only when a
 * scheduled rule fires.
 */
const triggers = { 0: '达到设定人流量', 1: '定时触发', 3: '一次触发' }
