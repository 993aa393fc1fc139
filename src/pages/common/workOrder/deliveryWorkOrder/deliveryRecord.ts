// A delivery order as its detail knows it.
import type { FileRecord } from '@/components/attachments/photos'
import type { GoodsLine } from '../goods/goods'
import type { Courier } from '@/components/transport/express'

export interface ProcessEntry {
  operationTheme: number
  operationTime?: number | null
  userName?: string
  memo?: string | null
  /** What left the warehouse for it. */
  warehouseOrderList?: { warehouseOrderType: number; warehouseOrderNo: string }[] | null
  picS?: FileRecord[] | null
}

export interface DeliveryRecord extends Courier {
  districtName?: string
  sendMode?: number | null
  deliverName?: string
  mobile?: string
  deliverGoodsList?: GoodsLine[] | null
  memo?: string | null
  picS?: FileRecord[] | null
  /** 0: an install order has asked for the goods. */
  orderType?: number | null
  installOrderNo?: string | null
  processList?: ProcessEntry[] | null
}
