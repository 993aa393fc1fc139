// A monthly bill as the servers send it, and what its holder can do with it.
import { post, quietDataOf, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { getDate } from '@/utils'

export interface Bill {
  billNo: string
  /** Its month, such as 202603. */
  billPeriod: number | string
  /** None when nobody has ordered on account in that month. */
  billState: number | null
  /** When the month is billed. */
  billTime?: number | string | null
  /** Until when its holder has to look at it. */
  billUpdateTime?: number | string | null
  unPaidMoney: number
  paidMoney: number | null
  /** On its way. */
  paidConfirmationMoney: number | null
  orderCount: number | null
  /** Mailboxes that receive it. */
  mailCount: number | null
  userName?: string
}
export const [running, billing, billed, toPay, settled] = [0, 1, 2, 3, 4]

export const monthText = (period?: number | string | null) =>
  `${String(period ?? '').slice(0, 4)}年${String(period ?? '').slice(4, 6)}月`

/** The month that lies so many after another one, both as 2026-03. */
export function monthAfter(month: string, by: number) {
  const [year, number] = month.split('-').map(Number)
  return getDate(new Date(year, number - 1 + by), 'date').slice(0, 7)
}

export interface Step {
  label: string
  tone?: 'blue' | 'green' | 'orange'
  /** Nothing to do but wait, or nothing any more. */
  rests?: true
}
const steps: Record<number, Step | undefined> = {
  [running]: { label: '提前还款', tone: 'blue' },
  [billing]: { label: '出账中', rests: true },
  [billed]: { label: '账单确认无误', tone: 'green' },
  [toPay]: { label: '去付款', tone: 'orange' },
  [settled]: { label: '已结清', tone: 'blue', rests: true },
}
/** What comes next; nothing where there is nothing to pay. */
export function stepOf({ billState, unPaidMoney }: Pick<Bill, 'billState' | 'unPaidMoney'>) {
  if (billState === null || ([running, toPay].includes(billState) && !Number(unPaidMoney))) return
  return steps[billState]
}
/** Names its payment, as long as nobody knows whether it was made: each that the servers hear of changes these sums. */
export const dueOf = ({ billNo, paidMoney, paidConfirmationMoney }: Bill) =>
  `bill ${billNo} ${paidMoney ?? 0} ${paidConfirmationMoney ?? 0}`

/** A bill with its amounts as they are now, if the servers tell. */
export async function billNow({ billNo, billPeriod }: Pick<Bill, 'billNo' | 'billPeriod'>) {
  const month = await quietDataOf(
    post<Envelope<{ myBill?: Bill; otherBill?: Bill[] | null } | null>>(service.bills.queryBill, {
      bill_period: billPeriod,
    }),
  )
  return [month?.myBill, ...(month?.otherBill ?? [])].find(bill => bill?.billNo === billNo)
}
