// An application for a marketing customer, as its form and its detail know it.
import { get, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Missing } from '@/components/forms/checks'
import type { FileRecord } from '@/components/attachments/photos'
import { rowsIn } from '@/composables/useRows'
import type { ProcessEntry, Themes } from '../ProcessLog.vue'
import { perPiece, type PaidGood, type Terms } from '../terms/terms'

/** The terms for one site. */
export const emptyCustomer = () => ({
  districtId: '' as number | string,
  districtName: '',
  propertyName: '',
  marketingMethod: '' as Terms['marketingMethod'],
  marketingProportion: null as number | string | null,
  deductMethod: '' as Terms['deductMethod'],
  deductProportion: null as number | string | null,
  spuDetails: [] as PaidGood[] | null,
})
export type Customer = ReturnType<typeof emptyCustomer>

export interface CustomerRecord {
  id: number
  orderNo: string
  customers?: Customer[] | null
  certificates?: FileRecord[] | null
  memo?: string | null
  processOut?: ProcessEntry[] | null
}
export const fetchCustomer = (orderNo?: string) =>
  get<Envelope<CustomerRecord | null>>(service.marketingCustermer.lookDetails, { orderNo })

/**
 * Without an order the form starts with one empty site; with an order its customers go through
 * rowsIn alone and no blank site is added. A null memo becomes an empty text.
 */
export const applicationOf = (order?: CustomerRecord) => ({
  marketingCustomers: order ? rowsIn(order.customers) : [emptyCustomer()],
  fileList: rowsIn(order?.certificates),
  memo: order?.memo ?? '',
})
export type Application = ReturnType<typeof applicationOf>

/**
 * These numbers belong to this kind of application only. In the themes of an expense bill 2 is a
 * confirmation, here it is a rejection, so the two tables cannot stand in for each other.
 */
export const themes: Themes = {
  0: ['申请'],
  1: ['审核通过', '备注'],
  2: ['审核驳回', '驳回原因'],
  3: ['确认通过', '备注'],
  4: ['确认驳回', '备注'],
  6: ['取消', '取消原因'],
}

/**
 * Zero counts as filled in. It has to, because 0 is a real choice for both marketingMethod and
 * deductMethod, and a plain falsy test would report those choices as missing.
 */
const isEmpty = (value: unknown) => value === '' || value === null || value === undefined
/** No commission at all was never meant. */
const isUnset = (value: unknown) => isEmpty(value) || Number(value) === 0

/** Each rule looks at all sites before the next one does. */
export function missing(customers: readonly Customer[], returned = false): Missing[] {
  // Reports the first site that breaks the rule. When none does, findIndex gives -1 and the
  // message is false, so the entry stays in the list but says nothing.
  const rule = (isBroken: (customer: Customer) => boolean, message: string): Missing => {
    const nth = customers.findIndex(isBroken)
    return [`customer-${nth}`, nth >= 0 && message]
  }
  // Strict comparison matters: perPiece is 0, and a loose one would also take the empty text of an
  // unchosen method for it.
  const paysByPiece = ({ marketingMethod }: Customer) => marketingMethod === perPiece
  // Finds the last site paid by piece that has a good without an amount, and in that site the
  // first such good. If sites 0 and 2 both have one, the message names the good of site 2.
  const unpriced = customers
    .map((customer, nth) => ({
      nth,
      good: paysByPiece(customer) && customer.spuDetails?.find(({ moneyOrRate }) => isUnset(moneyOrRate)),
    }))
    .filter(({ good }) => good)
    .at(-1)
  // With no sites only the first entry carries a message, since every search below comes back
  // empty. In the limit of 100, !deductMethod holds for 0, the rate: 120 is refused there but
  // passes with method 1, the amount in yuan.
  return [
    ['customers', !customers.length && '请选择客户名称'],
    rule(({ districtId }) => isEmpty(districtId), '请选择客户名称'),
    rule(({ marketingMethod }) => isEmpty(marketingMethod), '请选择方式'),
    rule(
      customer => !paysByPiece(customer) && isUnset(customer.marketingProportion),
      returned ? '请输入营销费率比例' : '请输入提成比例',
    ),
    rule(({ deductMethod }) => isEmpty(deductMethod), '请选择扣除方式'),
    rule(({ deductProportion }) => isEmpty(deductProportion), '请输入扣除费率或金额'),
    // An amount in yuan may have become a rate.
    rule(
      ({ deductMethod, deductProportion }) => !deductMethod && Number(deductProportion) > 100,
      '扣除费率不能大于100%',
    ),
    rule(customer => paysByPiece(customer) && !customer.spuDetails?.length, '请设置商品'),
    [`customer-${unpriced?.nth}`, unpriced?.good && `【${unpriced.good.spuName}】提成不能为空`],
  ]
}
