// A removal order as its detail and its forms know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { FileRecord } from '@/components/attachments/photos'
import type { GoodsLine } from '../goods/goods'
import type { Courier } from '@/components/transport/express'
import type { DispatchUser } from '@/components/people/staff'

export interface ProcessEntry {
  /**
   * Decides the step's title, which of the fields below are shown, and whether its certificates
   * are.
   */
  operationTheme: number
  operationTime?: number | null
  userName?: string
  memo?: string | null
  trueWithdrawDate?: string
  maintenanceUserName?: string
  cooperateUserName?: string
  /**
   * With sendMode 0 the courier's rows are shown in the log, with 1 only the way of fetching.
   */
  orderToExpressOutput?: (Courier & { sendMode: number }) | null
  /**
   * Goes before the number in the order itself when the closing step links to the pick-up order.
   */
  pickupOrderNo?: string
  installToOutWarehouses?: { orderNo: string; outWarehouseType: number }[] | null
  certificates?: FileRecord[] | null
}

/** What the applicant fills in. */
export const emptyRemoval = () => ({
  districtId: '' as number | string,
  districtName: '',
  /** 1 all of a site's devices, 0 a part. */
  type: null as number | null,
  withdrawGoodsCount: null as number | string | null,
  memo: '',
  preWithdrawDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  projectMemo: '',
})
/**
 * Derived from the blank form, so a field added there is part of this type and of RemoveRecord at
 * once. The casts in the form matter: without them a null start would not allow a number later.
 */
export type Removal = ReturnType<typeof emptyRemoval>

export interface RemoveRecord extends Removal {
  id: number
  withdrawOrderNo: string
  maintenanceUser?: DispatchUser[] | null
  cooperateUser?: DispatchUser[] | null
  details?: (GoodsLine & { inCount?: number | null })[] | null
  pickupOrderNo?: string | null
  processOut?: ProcessEntry[] | null
}

/**
 * The envelope may hold null instead of a record, so callers have to check before they read from
 * it.
 */
export const fetchRemoval = (withdrawOrderNo?: string) =>
  get<Envelope<RemoveRecord | null>>(service.withdrawOrder.lookDetails, { withdrawOrderNo })
