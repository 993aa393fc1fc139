// Spare parts that went into a device.
import type { Choice } from '@/common/choices'
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { asking } from '@/composables/asking'
import type { PageOf } from '@/composables/usePagedList'

export interface PartChange {
  id: number
  createTime: number
  userName: string
  accessoryName: string
  changeTypeString?: string
}

/** The changes of a device, the latest first. */
export const askChanges = (snCode: string | undefined, page: number, rows: number): PageOf<PartChange> =>
  post(service.accessory.accessoryUseLogList, { page, rows, snCode, sidx: 'id', sord: 'desc' })

/** Why a part is being changed. */
export const pickReason = asking<Choice>('/pages/common/operScan/changeParts/changeReason', { event: 'confirmReason' })
