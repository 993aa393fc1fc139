// Faults of devices as they were reported, and how each was dealt with.
import type { CardKind } from '@/components/records/kind'
import { asking } from '@/composables/asking'
import { openPage } from '@/framework/pages'

/** By the number under which the servers know them. */
export const repairStates: readonly { label: string; tone?: 'ok' | 'bad' }[] = [
  { label: '待维修', tone: 'bad' },
  { label: '已修复', tone: 'ok' },
  { label: '延迟维修' },
]

export interface Repair {
  id: number | string
  snCode: string
  state: number
  processTime?: string
  processPeople?: string
  processPeoplePhone?: string
  installAddress?: string
  problem?: string
}
export const repairCard = (isEdit: boolean): CardKind<Repair> => ({
  head: ({ snCode }) => ({ name: snCode }),
  rows: repair => [
    ['记录时间', repair.processTime],
    ['记录人', [repair.processPeople, repair.processPeoplePhone].filter(Boolean).join(' ')],
    ['安装位置', repair.installAddress],
    ['问题描述', repair.problem],
  ],
  badge: ({ state }) => repairStates[state],
  open: ({ id }) => openPage('/pages/common/repair/repair-record-detail', { isEdit, recordId: id }),
})

export interface Resolve {
  id: number | string
  recordrNo?: string
  state?: number
  memo?: string | null
  problem?: string | null
  imageList?: { url: string }[] | null
  /** The component at fault, and the part of it. */
  assembly?: string | null
  assemblyName?: string | null
  assemblyFault?: string | null
  assemblyFaultName?: string | null
  accessoryId?: number | string | null
  accessoryName?: string | null
  chipCode?: string | null
  processPeople?: string
  processPeoplePhone?: string
  processTime?: string
}

/** A spare part that was put in. */
export interface Part {
  accessoryId?: number | string | null
  accessoryName?: string | null
  /** It bears a number of its own, which is kept. */
  codeStatus?: unknown
}
/** False: none. */
export const pickPart = asking<Part | false>('/pages/common/repair/selectParts', { event: 'confirmPart' })
