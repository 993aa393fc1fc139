// A cleaner as those see them who lead a site's team.
import { get, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import type { TaskCounts } from '@/components/cleaners/taskCounts'

export interface Member {
  userId: number
  /** The property company, under the servers' own spelling. */
  properytId: number
  name: string
  sex?: string | null
  mobile?: string | null
  age?: number | null
  idcard?: string | null
  headUrl?: string | null
  /** See `states`; 2 waits for an answer, 3 was turned down. */
  state: number
  /** Of today. */
  totalTask?: number | null
  onTimeTask?: number | null
  overTimeTask?: number | null
  cancelTask?: number | null
  readyTask?: number | null
  /** The short names of the restrooms that they look after. */
  toiletS?: string[] | null
}

export const states: Record<number, { label: string; colour: string }> = {
  0: { label: '在班', colour: 'var(--ok)' },
  1: { label: '下班', colour: 'var(--text-quiet)' },
  2: { label: '未审核', colour: 'var(--danger)' },
  3: { label: '未通过审核', colour: 'var(--danger)' },
  99: { label: '未打卡', colour: 'var(--text-quiet)' },
}

export const isWoman = ({ sex }: Pick<Member, 'sex'>) => sex === '女'

/** How their tasks of today have ended. */
export const taskCounts = ({ onTimeTask, overTimeTask, cancelTask, readyTask }: Member): TaskCounts => [
  onTimeTask,
  overTimeTask,
  cancelTask,
  readyTask,
]

export const askMembers = (districtId: number | string) =>
  get<Envelope<Member[] | null>>(direct.property.getMembers, { districtId })
