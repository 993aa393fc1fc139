// An install order as its detail and its forms know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { FileRecord } from '@/components/attachments/photos'
import type { DispatchUser } from '@/components/people/staff'
import type { Receiver, SalesOrder } from '@/components/sales/salesOrder'

/** The servers tell flags as numbers; a form chooses them as texts. */
export type Flag = 0 | 1 | '0' | '1' | '' | null

const flagNames: Record<string, string> = { 0: '否', 1: '是' }
export const flagName = (flag?: Flag) => flagNames[String(flag)] ?? ''

export const installTypes: Record<string, string> = { 0: '正式装机', 1: '测试装机' }

/** What only a device with consumables is asked for. */
export const noConsumables = {
  consumablesId: '' as number | '',
  consumablesName: '',
  consumablesMemo: '',
  consumablesCount: '' as number | string,
  deviceRemoveFlag: '' as Flag,
  deviceRemoveFlagName: '',
  consumablesPayFlag: '' as Flag,
  consumablesPayFlagName: '',
}

/** A line of an application: devices of one type, and where and how they go up. */
export const emptyLine = () => ({
  deviceTypeId: '' as number | '',
  deviceTypeName: '',
  installCount: '' as number | string,
  installPositionId: '' as number | '',
  installPositionName: '',
  installMaterialId: '' as number | '',
  installMaterialName: '',
  ...noConsumables,
  devicePayFlag: '' as Flag,
  devicePayFlagName: '',
  useElectricityFlag: '' as Flag,
  useElectricityFlagName: '',
})
export type DeviceLine = Partial<ReturnType<typeof emptyLine>>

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

/** What an applicant fills in. */
export const emptyApplication = () => ({
  districtId: '' as number | string,
  districtName: '',
  installType: '' as number | string | null,
  hopeInstallDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  installOrderDetails: [] as DeviceLine[] | null,
  projectMemo: '',
  mallOrderNo: '',
})

/** Of an order that the servers hold, what was never filled in is absent. */
export type InstallRecord = Partial<ReturnType<typeof emptyApplication>> & {
  id: number
  installOrderNo: string
  maintenanceUser?: DispatchUser[] | null
  cooperateUser?: DispatchUser[] | null
  customerOrderOutput?: SalesOrder
  addressInfo?: Receiver
  processOut?: ProcessEntry[]
}

export const fetchOrder = (installOrderNo?: string) =>
  get<Envelope<InstallRecord | null>>(service.installOrder.lookDetails, { installOrderNo })
