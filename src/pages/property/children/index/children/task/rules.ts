// The rules by which a site's tasks come about.
import { get, post, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import type { Team } from '@/components/cleaners/cleaner'
import { asking } from '@/composables/asking'
import { rowsIn } from '@/composables/useRows'
import { usePropertyStore } from '@/store/modules/property'

export interface Rule {
  id?: number | string
  typeId: number | string
  nickName: string
  /** 0 by the number of visits, 1 at a time of day, 3 once. */
  touchoffType: number
  touchoffCount?: number | string | null
  /** Minutes that a task may take. */
  timingTime?: number | string | null
  touchoffTime?: string | null
  touchoffEndtime?: string | null
  /** Days of the week from 1 for Monday, with commas between them. */
  touchoffDate?: string | null
  singleDate?: string | null
  /** The ids of restrooms, or of cleaners where the rule is about these. */
  toiletIds?: string | null
  context?: string | null
  /** 1: it is in force. */
  announce?: number | null
}

/** The rules for one type of task. */
export interface Group {
  id: number
  typeId: number
  typeContent: string
  /** 0 made by rules, 1 asked for by machines, which only know on and off. */
  operateStatus: number
  announce?: number | null
  propertyId?: number
  assignment: Rule[] | null
}

/** All rules of a site, by the type of their tasks. */
export const askRules = (districtId: unknown) =>
  post<Envelope<Group[] | null>>(direct.PropertyAssignmentParam.queryPropertyAssignmentParamList, {
    sidx: 'modify_time',
    typeIds: '',
    districtId,
    sord: 'asc',
  })

/** The one with an id, as these hold it. */
export const ruleIn = (groups: readonly Group[] | null | undefined, id: unknown) =>
  rowsIn(groups)
    .flatMap(({ assignment }) => rowsIn(assignment))
    .find(rule => String(rule.id) === String(id))

/** The cleaners of the current site: whom a rule names, and the others. */
export const askTeam = (ruleId: number | string = 0) =>
  get<Envelope<Team | null>>(direct.my.queryUserByPropertyAssignmentParamId, {
    propertyAssignmentParamId: ruleId,
    districtId: usePropertyStore().siteId,
  })

/** Tasks of this type are about cleaners, not about restrooms. */
export const isAboutCleaners = (typeId: unknown) => Number(typeId) === 21

export const visits = 0
export const timed = 1
export const once = 3
export const triggers = [
  {
    value: visits,
    title: '按人流量',
    label: '按人流量触发',
    help: '厕位任务的人流量指进入某个厕位的累计人次；厕所任务的人流量指进入该厕所所有厕位的累计人次之和。到达设定人流量时，自动推送相应任务。',
    left: true,
  },
  { value: timed, title: '定时', label: '定时触发', help: '到达指定时刻时，自动推送相应任务。' },
  { value: once, title: '一次', label: '一次触发', help: '只生成一次任务，按指定日期、时间生成任务' },
]
export const triggerOf = ({ touchoffType }: Rule) =>
  triggers.find(({ value }) => value === Number(touchoffType)) ?? triggers[0]

export const weekdays = ['一', '二', '三', '四', '五', '六', '日']
export const everyDay = '1,2,3,4,5,6,7'

/** The entries of a text with commas between them; an empty text has none. */
export const listed = (text?: string | null) => (text ? text.split(',') : [])

function daysText({ touchoffDate }: Rule) {
  const days = listed(touchoffDate).map(Number).sort()
  if (days.length === weekdays.length) return '每天'
  return days.length ? `每周${days.map(day => weekdays[day - 1]).join('')}` : ''
}

/** When a rule makes tasks, for how many, and how long they may take. */
export function summary(rule: Rule) {
  const { touchoffTime, touchoffEndtime, touchoffCount, timingTime, typeId } = rule
  const kind = triggerOf(rule).value
  const count = listed(rule.toiletIds).length
  const days = daysText(rule)
  const given = (value?: number | string | null) => value !== '' && value !== undefined && value !== null
  const pieces = [
    kind === timed && touchoffTime && `${touchoffTime}至${touchoffEndtime} | `,
    kind === visits && given(touchoffCount) && `${touchoffCount}人｜`,
    kind === once && `${count}人 | `,
    given(timingTime) && `${timingTime}分钟｜`,
    kind === timed && days && `${days}｜`,
    kind !== once && !isAboutCleaners(typeId) && `${count}个厕所`,
  ]
  return pieces
    .filter(Boolean)
    .join('')
    .replace(/[｜| ]+$/, '')
}

/** The ids of the restrooms, joined by commas. */
export const pickRuleToilets = asking<string>('/pages/property/children/index/children/task/sitToilet', {
  event: 'sitToilet',
  key: 'ruleToilets',
})
export const pickRuleCleaners = asking<(number | string)[]>('/pages/property/children/index/children/task/sitCleaner', {
  event: 'sitCleaner',
  key: 'ruleCleaners',
})
