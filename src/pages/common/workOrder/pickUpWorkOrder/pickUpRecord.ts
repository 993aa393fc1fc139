// A pick-up order as its detail and its forms know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { FileRecord } from '@/components/attachments/photos'
import type { GoodsLine } from '../goods/goods'

/** Something that is fetched from a site. */
export interface FetchedGood extends GoodsLine {
  /** 0 one of the site's goods, 2 added by hand from the catalogue. */
  type?: number
  materielDefinitionId?: number | string | null
  materielIndexId?: number | string | null
  inCount?: number | null
  inWarehouseName?: string | null
}

export interface ProcessEntry {
  operationTheme: number
  operationTime?: number | null
  userName?: string
  memo?: string | null
  picS?: FileRecord[] | null
  warehouseOrderList?: { warehouseOrderType: number; warehouseOrderNo: string }[] | null
  /** What went into the warehouses. */
  subpickupGoodsList?: FetchedGood[] | null
}

export interface PickUpRecord {
  id: number
  pickupOrderNo: string
  districtId?: number | string | null
  districtName?: string | null
  prePickupDate?: string | null
  /** 1: fetched by the company's own staff; others come by courier. */
  sendMode?: number | null
  deliverName?: string
  logisticsId?: number | string | null
  logisticsName?: string | null
  logisticsOrderNo?: string | null
  pickupGoodsList?: FetchedGood[] | null
  memo?: string | null
  picS?: FileRecord[] | null
  installOrderNo?: string | null
  processList?: ProcessEntry[] | null
}

export const fetchPickUp = (pickupOrderNo?: string) =>
  get<Envelope<PickUpRecord | null>>(service.pickupOrder.pickupScan, { pickupOrderNo })

export const inCount = (line: FetchedGood) => line.inCount
