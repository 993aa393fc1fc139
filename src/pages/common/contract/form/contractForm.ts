// What a contract's form holds, and with what it begins.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Missing } from '@/components/forms/checks'
import { missingFields } from '@/components/forms/checks'
import { filledFrom, without } from '@/components/forms/held'
import type { Contract, ContractFile } from '../contract'

type Id = number | string
/** A further field is a line here, and its cell. */
export const newContract = {
  customerAgentId: '' as Id,
  customerAgentName: '',
  propertyId: '' as Id,
  propertyName: '',
  /** Follows from the property. */
  customerName: '',
  contractName: '',
  amount: '' as number | string,
  contractType: '' as Id,
  contact: '',
  startDate: '',
  endDate: '',
  expireRemind: 1,
  remindDays: 30 as number | string,
  files: [] as ContractFile[],
}
export type ContractForm = typeof newContract

export const formOf = (contract: Contract): ContractForm => ({
  ...filledFrom(newContract, contract),
  expireRemind: Number(contract.expireRemind) ? 1 : 0,
  remindDays: contract.remindDays || 30,
  files: (contract.files ?? []).map(({ fileId, fileName, fileUrl }) => ({ fileId, fileName, fileUrl })),
})

const isDays = (days: number | string) => /^[1-9]\d*$/.test(String(days))
/** The servers know the names of the parties themselves. Nonsense left in a reminder that was turned off stays here. */
export const recordOf = (form: ContractForm) => ({
  ...without(form, 'customerAgentName', 'propertyName', 'customerName', 'files'),
  remindDays: isDays(form.remindDays) ? form.remindDays : newContract.remindDays,
  fileIds: form.files.map(({ fileId }) => fileId),
})

export const missingIn = (form: ContractForm): readonly Missing[] => [
  ...missingFields(form, {
    customerAgentId: '请选择所属公司',
    propertyId: '请选择所属物业',
    contractType: '请选择合同类型',
    startDate: '请选择开始日期',
    endDate: '请选择结束日期',
  }),
  ['endDate', form.endDate < form.startDate && '结束日期不能小于开始日期'],
  ['remindDays', !!form.expireRemind && !isDays(form.remindDays) && '请输入提醒日期(天)'],
  ['files', !form.files.length && '请上传附件'],
]

const isLeap = (year: number) => (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0
const two = (part: number) => String(part).padStart(2, '0')

/** A renewal begins the day after the old end and runs until that day a year later. */
export function renewedDates(endDate?: string | null) {
  const end = endDate ?? ''
  const parts = end.slice(0, 10).split('-')
  const [year, month, day] = parts.map(Number)
  if (parts.length !== 3 || [year, month, day].some(Number.isNaN)) return { startDate: end, endDate: end }
  const next = new Date(year, month - 1, day + 1)
  const last = month === 2 && day === 29 && !isLeap(year + 1) ? 28 : day
  return {
    startDate: `${next.getFullYear()}-${two(next.getMonth() + 1)}-${two(next.getDate())}`,
    endDate: `${year + 1}-${two(month)}-${two(last)}`,
  }
}

export const fetchContract = (id?: Id) => post<Envelope<Contract | null>>(service.contract.detail, { id })
