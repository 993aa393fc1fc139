// On which terms somebody gets commission for a site.
import type { CardRow } from '@/components/records/kind'

type Amount = number | string | null
export interface Terms {
  /** The place of a method in the list; an empty text or null is no choice. */
  marketingMethod?: number | '' | null
  marketingProportion?: Amount
  deductMethod?: number | '' | null
  /** Per cent or yuan. */
  deductProportion?: Amount
}
/** One of the goods for each piece of which something is paid. */
export interface PaidGood {
  spuName: string
  spuNo: string
  moneyOrRate?: Amount
}

const methods = ['单箱/单台', '收款金额', '空箱子']
const deductions = ['扣除费率', '扣除金额']
export const perPiece = 0

const choicesOf = (names: string[]) => names.map((value, key) => ({ key, value }))
export const marketingMethods = choicesOf(methods)
export const deductMethods = choicesOf(deductions)
/** For filters, after "all". */
export const orAll = (choices: { key: number; value: string }[]) => [
  ['全部', -1] as const,
  ...choices.map(({ key, value }) => [value, key] as const),
]

export const methodName = ({ marketingMethod }: Terms) => methods[marketingMethod as number]
export const deductionName = ({ deductMethod }: Terms) => deductions[deductMethod as number]
export const formatMarketingType = (terms: Terms) => methodName(terms) ?? '请选择'
export const formatDeductType = (terms: Terms) => deductionName(terms) ?? '请选择'

const deductionLabels = ['扣除费率（%）', '扣除金额（元）']
export const deductionLabel = ({ deductMethod }: Terms) => deductionLabels[deductMethod as number]
export function deductionRow(terms: Terms): CardRow | false {
  const label = deductionLabel(terms)
  return !!label && [label, terms.deductProportion]
}
