// Machines that wait at a site to take the place of a faulty one.
import { Refusal } from '@/common/commonRequest'
import { scanCode } from '@/components/scanner/scanCode'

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
export const standbyStates = [
  { label: '可用', tone: 'ok' },
  { label: '待检', tone: 'wait' },
  { label: '返修', tone: 'bad' },
] as const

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

/** The check code on a machine's label: what follows the last stroke of its text. */
export async function scanLabel({ album = false } = {}) {
  const text = await scanCode({ kind: 'qr', album })
  if (!text) throw new Refusal(undefined, '识别失败，请重试！')
  return text.split('/').at(-1)
}
