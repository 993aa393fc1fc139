// How things travel back to the warehouse.
import type { Missing } from '@/components/forms/checks'
import type { FileRecord } from '@/components/attachments/photos'
import type { LogRow } from '@/components/records/log'

export interface Express {
  /** 1: fetched by the company's own staff; 0: sent by courier. */
  sendMode: number
  logisticsId: number | string
  logisticsName: string
  logisticsOrderNo: string
  fileList: FileRecord[]
}
/**
 * Each call makes a new object with its own `fileList`, so two forms never share pictures. As it
 * stands, `missingExpress` finds nothing missing.
 */
export const ownTransport = (): Express => ({
  sendMode: 1,
  logisticsId: '',
  logisticsName: '',
  logisticsOrderNo: '',
  fileList: [],
})

/**
 * An entry whose field is filled stays in the list with false for its text. An id of 0 counts as
 * not chosen.
 */
export const missingExpress = ({ sendMode, logisticsId, logisticsOrderNo }: Express): Missing[] =>
  sendMode === 1
    ? []
    : [
        ['logisticsId', !logisticsId && '请选择快递公司'],
        ['logisticsOrderNo', !logisticsOrderNo && '请输入快递单号'],
      ]

export interface Courier {
  logisticsName?: string
  logisticsOrderNo?: string
}
/**
 * Without a record both rows still come, their values undefined.
 */
export const courierRows = (express?: Courier | null): LogRow[] => [
  ['快递公司', express?.logisticsName],
  ['快递单号', express?.logisticsOrderNo],
]
