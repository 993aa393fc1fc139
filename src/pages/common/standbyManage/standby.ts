// Machines that wait at a site to take the place of a faulty one.
import type { Badge } from '@/components/records/kind'

declare module '@/framework/events' {
  interface AppEvents {
    /** The standby machines of a site have changed. */
    updateStandbyList: true
  }
}

export interface Standby {
  id: number | string
  snCode: string
  /** 0 for toilet paper, 1 for hand towels. */
  deviceType: number
  state: number
  onlineState?: boolean | number
  memo?: string | null
  districtId: number | string
}

export const bothKinds = 2
export const kindName = (type: unknown) => (Number(type) === 0 ? '厕纸机' : '擦手纸机')

/** By the number under which the servers know them. */
export const standbyStates: readonly Badge[] = [
  { label: '可用', tone: 'ok' },
  { label: '待检' },
  { label: '返修', tone: 'bad' },
]

export type Counts = Partial<
  Record<'quotaCount' | 'useableCount' | 'checkCount' | 'returnCount' | 'needCount', number | null>
>
export const counters: readonly (readonly [field: keyof Counts, label: string, tone: string])[] = [
  ['quotaCount', '定额', 'info'],
  ['useableCount', '可用', 'ok'],
  ['checkCount', '待检', 'wait'],
  ['returnCount', '返修', 'bad'],
  ['needCount', '待添加', 'none'],
]
/** How much of the quota that is, in whole percents. */
export const shareOf = (counts: Counts, field: keyof Counts) => {
  if (field === 'quotaCount') return 100
  return counts.quotaCount ? Math.trunc(((counts[field] ?? 0) / counts.quotaCount) * 100) : 0
}

/** What is printed behind the last stroke of a label's text. */
export const checkCodeIn = (text: string) => text.split('/').at(-1) ?? ''
