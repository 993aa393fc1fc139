// An expense bill, as its forms and its detail know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Missing } from '@/components/forms/checks'
import { rowsIn } from '@/composables/useRows'
import type { DateValue } from '@/utils'
import type { ProcessEntry, Themes } from '../ProcessLog.vue'
import type { PaidGood, Terms } from '../terms/terms'

export type Amount = number | string | null

export interface OrderLine {
  id: number | string
  spuName?: string
  skuLable?: string
  picUrl?: string | null
  goodsType?: number
  count?: number
  price?: number | string
  detailTheoryAmount?: Amount
  /** 0: it may be claimed. */
  marketingState?: number
}
/** Said of a line on which there is no commission to claim; the servers don't tell why. */
export const whyNotClaimed = ({ marketingState }: OrderLine) => (marketingState === 0 ? undefined : '不可申请提成')

/** An order of the mall with those of its lines for which commission is claimed. */
export interface MallOrder {
  orderNoMGO: string
  districtName?: string
  totalMoney?: Amount
  createTime?: DateValue
  orderTime?: DateValue
  payTime?: DateValue
  orderDetailOutputList?: OrderLine[] | null
}

/** What is claimed on the terms for a site. */
export const emptyClaim = () => ({
  districtId: '' as number | string,
  districtName: '',
  marketingCustomerId: '' as number | string,
  marketingMethod: '' as Terms['marketingMethod'],
  marketingProportion: null as Amount,
  deductMethod: '' as Terms['deductMethod'],
  deductProportion: null as Amount,
  spuList: [] as PaidGood[] | null,
  mallOrderList: [] as MallOrder[] | null,
  customTheoryAmount: 0 as Amount,
  customActualAmount: 0 as Amount,
})
export type Claim = ReturnType<typeof emptyClaim>

/** Who gets the commission, with what it comes to. */
export interface Payee {
  /** 0: nobody yet. */
  userAccountId: number | string
  accountName?: string
  accountBank?: string
  accountNo?: string
  theoryAmount?: Amount
  actualAmount?: Amount
}
/** A transfer between companies, of the chain through which it is paid. */
export interface Leg {
  companyPaymentAccountId: number | string
  paymentAccount?: string
  receiveAccount?: string
  accountBank?: string
  accountNo?: string
  serviceEquationFee?: Amount
  paymentAmount?: Amount
  agentName?: string
}

export interface Bill {
  customList: Claim[]
  userAccount: Payee
  paymentList: Leg[]
}
export type BillRecord = { [Field in keyof Bill]?: Bill[Field] | null } & {
  marketingNo: string
  processList?: ProcessEntry[] | null
}

export const fetchBill = (marketingNo?: string) =>
  get<Envelope<BillRecord | null>>(service.marketingExpenses.marketingOrderScan, { marketingNo })

/** Whatever else the servers keep in a bill goes back to them. */
export const billOf = (record?: BillRecord): Bill => ({
  ...record,
  customList: record ? rowsIn(record.customList) : [emptyClaim()],
  userAccount: record?.userAccount ?? { userAccountId: 0, theoryAmount: 0, actualAmount: 0 },
  paymentList: rowsIn(record?.paymentList),
})

export const themes: Themes = {
  0: ['申请'],
  1: ['审核通过', '备注'],
  2: ['确认办理', '备注'],
  3: ['付款确认', '备注', true],
  4: ['审核驳回', '驳回原因'],
  5: ['确认驳回', '驳回原因'],
  6: ['付款驳回', '驳回原因'],
  8: ['取消', '取消原因'],
}

export const hasPayee = ({ userAccount: { userAccountId } }: Bill) => !!userAccountId && String(userAccountId) !== '0'

export function missing(bill: Bill): Missing[] {
  const { customList, paymentList } = bill
  const siteless = customList.findIndex(({ districtId }) => !districtId)
  const orderless = customList.findIndex(({ mallOrderList }) => !mallOrderList?.length)
  return [
    [`claim-${siteless}`, (siteless >= 0 || !customList.length) && '请添加客户提成信息'],
    [`claim-${orderless}`, orderless >= 0 && '明细不能为空'],
    ['payee', !hasPayee(bill) && '个人收款信息不能为空'],
    ['legs', !paymentList.length && '公司方收付款信息不能为空'],
  ]
}
