// What an applicant fills in, and what must not be missing from it.
import { firstMissing, missingFields, type Missing } from '@/components/forms/checks'
import { heldOf } from '@/components/forms/held'
import {
  describedConsumables,
  emptyApplication,
  flagName,
  noConsumables,
  usesConsumables,
  type DeviceLine,
  type InstallRecord,
} from '../orderRecord'

/** It may be one that the servers know already. */
export type Application = Partial<ReturnType<typeof emptyApplication>> &
  Partial<Pick<InstallRecord, 'id' | 'installOrderNo'>> & { installOrderDetails: DeviceLine[] }

/** A new application, or the one that an order holds: what it never got stays absent. */
export function applicationOf(order?: InstallRecord): Application {
  if (!order) return { ...emptyApplication(), installOrderDetails: [] }
  const { id, installOrderNo, installOrderDetails } = order
  return {
    id,
    installOrderNo,
    ...heldOf(emptyApplication(), order),
    installOrderDetails: (installOrderDetails ?? []).map(line => ({
      ...line,
      devicePayFlagName: flagName(line.devicePayFlag),
      consumablesPayFlagName: flagName(line.consumablesPayFlag),
    })),
  }
}

const isPaid = (line: DeviceLine) =>
  Number(line.devicePayFlag) === 1 || (usesConsumables(line) && Number(line.consumablesPayFlag) === 1)

/** What is paid for has been sold: the application names the sales order. */
export const needsSalesOrder = ({ installOrderDetails }: Application) => installOrderDetails.some(isPaid)

const asNumber = (typed?: number | string) => typed && Number(typed)

/** What is sent: what the form no longer shows would stay with the order, be it a sales order or paid rolls. */
export const sentOf = (form: Application): Application => ({
  ...form,
  mallOrderNo: needsSalesOrder(form) ? form.mallOrderNo : '',
  installOrderDetails: form.installOrderDetails.map(line => ({
    ...line,
    installCount: asNumber(line.installCount),
    ...(usesConsumables(line) ? { consumablesCount: asNumber(line.consumablesCount) } : noConsumables),
  })),
})

const fields = {
  districtId: '请选择项目名称',
  installType: '请选择装机类型',
  hopeInstallDate: '请选择期望安装日期',
  customerContact: '请输入客户联系人',
  contactMobile: '请输入联系人电话',
  projectAddress: '请输入项目地址',
}
const device = [
  ['deviceTypeId', '请选择设备类型'],
  ['installCount', '请输入安装数量'],
  ['installPositionId', '请选择安装位置'],
  ['installMaterialId', '请选择安装位置材质'],
  ['devicePayFlag', '请选择设备是否付费'],
] as const
const consumables = [
  ['consumablesId', '请选择耗材类型'],
  ['consumablesMemo', '请输入耗材备注说明'],
  ['consumablesCount', '请输入耗材数量'],
  ['deviceRemoveFlag', '原设备是否拆除'],
  ['consumablesPayFlag', '请选择耗材是否付费'],
] as const

function missingOf(line: DeviceLine) {
  const described = Number(line.consumablesId) === describedConsumables
  const asked = usesConsumables(line) ? consumables.filter(([field]) => described || field !== 'consumablesMemo') : []
  return firstMissing(line, [...device, ...asked])
}

export const missing = (form: Application): Missing[] => [
  ...missingFields(form, fields),
  ...form.installOrderDetails.map((line, nth) => [`device-${nth}`, missingOf(line)] as const),
  ['sales', needsSalesOrder(form) && !form.mallOrderNo && '请选择关联的销售订单信息'],
]
