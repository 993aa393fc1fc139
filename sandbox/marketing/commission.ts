// How much commission a customer's terms yield, and what each company has to pay for it to arrive. All in cents.
import { centsOf } from '../money'

/** What was agreed on for a site. */
export interface Terms {
  /** 0 an amount for each piece, 1 a share of what was paid, 2 the same for empty boxes. */
  marketingMethod: 0 | 1 | 2
  marketingProportion: number | string | null
  /** 0 a share of the commission is kept, 1 an amount in yuan. */
  deductMethod: 0 | 1
  deductProportion: number | string | null
}
/** One of the goods for whose pieces something is paid. */
export interface PaidGood {
  spuName: string
  spuNo: string
  moneyOrRate: number | string
}

/** So many per cent of an amount. */
const share = (cents: number, percent: unknown) => Math.round((cents * centsOf(percent ?? 0)) / 10_000)

export const lineCommission = (
  { marketingMethod, marketingProportion }: Terms,
  goods: readonly PaidGood[],
  line: { spuNo: string; price: number; count: number },
) =>
  marketingMethod === 0
    ? centsOf(goods.find(({ spuNo }) => spuNo === line.spuNo)?.moneyOrRate ?? 0) * line.count
    : share(centsOf(line.price) * line.count, marketingProportion)

/** What is left for the payee. */
export const afterDeduction = ({ deductMethod, deductProportion }: Terms, cents: number) =>
  Math.max(0, cents - (deductMethod === 0 ? share(cents, deductProportion) : centsOf(deductProportion ?? 0)))

/**
 * The money goes from company to company until the last one pays the payee. Each transfer has to cover the fees of those
 * that follow. Fees are per cent, with their sign or without.
 */
export const transfers = (actual: number, fees: readonly (number | string | null | undefined)[]) =>
  fees.reduceRight<number[]>((later, fee) => {
    const wanted = later[0] ?? actual
    return [wanted + share(wanted, parseFloat(String(fee)) || 0), ...later]
  }, [])
