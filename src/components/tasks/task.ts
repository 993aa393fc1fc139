// A cleaner's task as the servers hold it. Its record goes back to them as it came: what is shown is worked out here.

/** A number that tells what the task is about; the servers name the types. */
export const taskTypes = { paper: 8, battery: 9, team: 21, paperPath: 27 }

export interface Task {
  id: number
  no?: string
  typeId: number
  title: string
  targetName?: string | null
  gender?: number
  /** 1 to do, 2 done in time, 3 done late, 4 not done, 5 revoked. */
  status: number
  createTime: number
  /** In lists the seconds left, below none when it is late, or the percent of paper or charge left. */
  onTime: number | null
  finishTime?: number | null
  finishName?: string | null
  /** The cleaners' names, with commas between them. */
  classification?: string | null
  /** Why it came about, with ",_" between the reasons. */
  memo?: string | null
  typeContent?: string | null
  appraiseStatus?: number
  appraiseMemo?: string | null
  /** Nothing or -1 without a device, 1 for hand towels. */
  deviceType?: number | string | null
  snCode?: string | null
}
export interface TaskRow {
  assignment: Task
  assignmentTypeContent: string
}

/** What its card is recognised by: cleaners read its kind there, all others its title. */
export const nameOf = ({ assignment: { targetName, title }, assignmentTypeContent }: TaskRow) =>
  [...new Set([targetName, title, assignmentTypeContent])].filter(Boolean).join(' ')

/** The rows that hold a task: the servers' lists may have empty records among them. */
export const tasksIn = (rows: TaskRow[]) => rows.filter(row => row.assignment)
/** A list may have been fetched anew since a row of it was tapped. */
export const isTaskOf =
  ({ assignment: { id } }: TaskRow) =>
  ({ assignment }: TaskRow) =>
    assignment?.id === id

/** Who looks at tasks. */
export type Viewer = 'property' | 'agent' | 'cleaner'

/** With which a home opens the list of a site's tasks, or of one cleaner's there. */
export interface TaskObj {
  districtId: number | string
  userId?: number | string
  type: 'property' | 'agent' | 'cleaning'
  uuid?: string
}

export const statusNames: Record<number, string> = { 2: '按时完成', 3: '超时完成', 4: '未完成', 5: '已撤销' }

/** No time runs for paper and batteries; who changes them at the machine ends the task. */
export const isSupply = ({ typeId }: Task) => typeId === taskTypes.paper || typeId === taskTypes.battery

/** The seconds left, or those that have passed since; one goes by on the way here. */
export function countdown({ onTime }: Task) {
  const left = onTime ?? 0
  return { seconds: left > 0 ? left - 1 : 1 - left, overdue: left <= 1 }
}

const twoDigits = (count: number) => String(count).padStart(2, '0')

/** Hours begin at 61 minutes. */
export function durationText(seconds: number, round = Math.floor) {
  const minutes = round(seconds / 60)
  if (minutes <= 60) return `${twoDigits(minutes)}分`
  return `${twoDigits(Math.floor(minutes / 60))}时${twoDigits(minutes % 60)}分`
}

/** How a task to do stands: the time or the supplies left. */
export function remaining(task: Task, round?: typeof Math.floor) {
  if (task.typeId === taskTypes.paper) return `大约剩余纸量：${task.onTime ?? '-'}%`
  if (task.typeId === taskTypes.battery) return `大约剩余电量：${task.onTime ?? '-'}%`
  const { seconds, overdue } = countdown(task)
  return (overdue ? '已超时' : '剩余时间') + durationText(seconds, round)
}

const looks: Record<number, [colour: string, icon: string]> = {
  1: ['#1c79b9', 'icon-wc'],
  2: ['#09b9da', 'urinal'],
  3: ['#f57137', 'icon-qingjicaozuo'],
  5: ['#33af5a', 'spray'],
  8: ['#3ab6a4', 'paper'],
  9: ['#3ab6a4', 'battery'],
  20: ['#3ab6a4', 'icon-a-yiweiwukuang'],
  21: ['#fd5014', 'team'],
  27: ['#3ab6a4', 'icon-zizhuanqingli'],
}
export const lookOf = ({ typeId }: Task) => looks[typeId] ?? ['#3ab6a4', 'icon-task']
