// An install order as its detail and its forms know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { FileRecord } from '@/components/forms/photos'
import type { DispatchUser } from '@/components/people/staff'
import type { Receiver, SalesOrder } from '@/components/sales/salesOrder'

/** The servers tell flags as numbers; a form chooses them as texts. */
export type Flag = 0 | 1 | '0' | '1' | '' | null

const flagNames: Record<string, string> = { 0: '否', 1: '是' }
export const flagName = (flag?: Flag) => flagNames[String(flag)] ?? ''

export const installTypes: Record<string, string> = { 0: '正式装机', 1: '测试装机' }

export interface DeviceLine {
  deviceTypeId?: number | ''
  deviceTypeName?: string
  installCount?: number | string
  installPositionId?: number | ''
  installPositionName?: string
  installMaterialId?: number | ''
  installMaterialName?: string
  consumablesId?: number | ''
  consumablesName?: string
  consumablesMemo?: string
  consumablesCount?: number | string
  deviceRemoveFlag?: Flag
  deviceRemoveFlagName?: string
  useElectricityFlag?: Flag
  useElectricityFlagName?: string
  devicePayFlag?: Flag
  devicePayFlagName?: string
  consumablesPayFlag?: Flag
  consumablesPayFlagName?: string
}

type Device = Pick<DeviceLine, 'deviceTypeId'>
const isOneOf =
  (...types: number[]) =>
  ({ deviceTypeId }: Device) =>
    types.includes(Number(deviceTypeId || NaN))
/** Spare ones are sent along. */
export const hasSpares = isOneOf(1, 2, 3, 4, 5, 6)
/** It gives out paper or soap. */
export const usesConsumables = isOneOf(1, 2, 3, 4, 5, 6, 9)
export const needsPower = isOneOf(7, 8, 10, 28)
/** Of these consumables a memo says what they are. */
export const describedConsumables = 27

interface Express {
  sendMode: number
  deliverName?: string
  deliverNumber?: string
  logisticsName?: string
  logisticsOrderNo?: string
  fileList?: FileRecord[]
}

interface Item {
  materielFullName: string
  specifications?: string
  snCode?: string
}

export interface ProcessEntry {
  operationTheme: number
  operationTime?: number
  userName: string
  memo?: string
  trueInstallDate?: string
  maintenanceUserName?: string
  cooperateUserName?: string
  /** Of a distribution: 1 or null done, 0 refused, 2 not needed. */
  auditState?: number | null
  installDistributeDetails?: (Item & { outWarehouseName: string; outCount: number; payFlag?: number | null })[]
  installToOutWarehouses?: { orderNo: string; outWarehouseType: number }[] | null
  orderToExpressOutput?: Express
  deliveryOrderNo?: string
  pickupOrderNo?: string
  pickUpDetails?: (Item & { warehouseName: string; returnCount: number })[]
  certificates?: FileRecord[]
}

export interface InstallRecord {
  id: number
  installOrderNo: string
  districtId: number
  districtName: string
  installType?: number | null
  hopeInstallDate?: string
  customerContact?: string
  contactMobile?: string
  projectAddress?: string
  projectMemo?: string
  installOrderDetails?: DeviceLine[]
  maintenanceUser?: DispatchUser[] | null
  cooperateUser?: DispatchUser[] | null
  mallOrderNo?: string
  customerOrderOutput?: SalesOrder
  addressInfo?: Receiver
  processOut?: ProcessEntry[]
}

export const fetchOrder = (installOrderNo?: string) =>
  get<Envelope<InstallRecord | null>>(service.installOrder.lookDetails, { installOrderNo })
