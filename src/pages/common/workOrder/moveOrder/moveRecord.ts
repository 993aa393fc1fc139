// A move order as its detail and its forms know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { FileRecord } from '@/components/attachments/photos'
import type { DispatchUser } from '@/components/people/staff'
import type { MoveLine } from './lines/moveLines'

/**
 * Gives the shapes of a move order: the steps it went through, the blank form and the record
 * fetched by its number. Form and record both derive from `emptyMove`, so a field added there
 * reaches both. Each call of `emptyMove` makes a new `detailsInputs` array, so forms don't share
 * their lines.
 */
export interface ProcessEntry {
  operationTheme: number
  operationTime?: number | null
  userName?: string
  /** Whether an audit or a dispatch was passed. */
  auditState?: number | boolean | string | null
  memo?: string | null
  trueRelocationDate?: string
  maintenanceUserName?: string
  cooperateUserName?: string
  trueRelocationCount?: number
  certificates?: FileRecord[] | null
}

/** What the applicant fills in. */
export const emptyMove = () => ({
  districtId: '' as number | string,
  districtName: '',
  relocationReason: '',
  hopeRelocationDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  projectMemo: '',
  detailsInputs: [] as MoveLine[],
})
export type Move = ReturnType<typeof emptyMove>

/**
 * Any field of the form may be absent or null here, so fill the gaps before using a record as a
 * `Move`.
 */
export type MoveRecord = { [Field in keyof Move]?: Move[Field] | null } & {
  id: number
  orderNo: string
  maintenanceUser?: DispatchUser[] | null
  cooperateUser?: DispatchUser[] | null
  processOut?: ProcessEntry[] | null
}

/**
 * The data itself may be null, which callers must handle apart from a failed request.
 */
export const fetchMove = (orderNo?: string) =>
  get<Envelope<MoveRecord | null>>(service.moveOrder.lookDetails, { orderNo })
