// Which figures of a month a card shows, and under which names the servers send them.
import { fomatMoneyStyle } from '@/utils'

type Amount = number | string | null
/**
 * `keyof Row` lets the compiler refuse a field that the row does not have.
 */
type Named<Row> = readonly [field: keyof Row, label: string]

export interface FiguresKind<Row extends object> {
  rings: readonly { percent: keyof Row; color: string; owed: Named<Row>; repaid: Named<Row> }[]
  /** Those that unfold; two belong together. */
  more(row: Row): readonly (readonly [label: string, ...figures: unknown[]])[]
}

interface Common {
  period?: string
  overdueCustomerCount?: number
  totalCustomerCount?: number
  totalReceivableAmount?: Amount
  totalOrderAmount?: Amount
  overdueOrderCount?: number
  totalOrderCount?: number
  invoiceAmount?: Amount
}
/**
 * Builds nine optional names: 'Target' gives pendingTargetAmount, pendingRepaymentAmount and
 * pendingTargetAmountPercent, and the same for overdue and total. Repayments do not carry the kind
 * in their name. 'Receivable' also yields totalReceivableAmount, which `Common` declares too,
 * hence the `Omit` below.
 */
type Classes<Owed extends string> = {
  [
    Field in `${'pending' | 'overdue' | 'total'}${`${Owed}Amount` | 'RepaymentAmount' | `${Owed}AmountPercent`}`
  ]?: Amount
}

/** Of a sales person, or of all that a list holds. */
export interface Targets extends Common, Classes<'Target'> {}
/** Of a customer's site, or of all. */
export interface Receivables extends Common, Omit<Classes<'Receivable'>, keyof Common> {}

/**
 * Called with its row type spelled out, it has each field name checked against that row.
 */
const ring = <Row extends object>(
  color: string,
  percent: keyof Row,
  owed: Named<Row>,
  repaid: Named<Row>,
): FiguresKind<Row>['rings'][number] => ({ percent, color, owed, repaid })

/**
 * A ring names the servers' own percent field instead of having the share worked out from the two
 * amounts, so all three fields must belong to the same class: pending, overdue or total.
 */
export const targets: FiguresKind<Targets> = {
  rings: [
    ring<Targets>(
      '#49A1FF',
      'pendingTargetAmountPercent',
      ['pendingTargetAmount', '未超期及\n超期3月内回款目标'],
      ['pendingRepaymentAmount', '已回款'],
    ),
    ring<Targets>(
      '#FCDA56',
      'overdueTargetAmountPercent',
      ['overdueTargetAmount', '超期超3月回款目标'],
      ['overdueRepaymentAmount', '已回款'],
    ),
    ring<Targets>(
      '#59CA74',
      'totalTargetAmountPercent',
      ['totalTargetAmount', '本月回款目标合计'],
      ['totalRepaymentAmount', '本月已回款合计'],
    ),
  ],
  // Order counts pass through as they are, so a missing one stays undefined here; `ofCustomer`
  // turns it into 0.
  more: row => [
    ['超期客户数/总客户数', fomatMoneyStyle(row.overdueCustomerCount), fomatMoneyStyle(row.totalCustomerCount)],
    ['实际账期应回款/订单总金额', fomatMoneyStyle(row.totalReceivableAmount), fomatMoneyStyle(row.totalOrderAmount)],
    ['超期订单数/总订单数', row.overdueOrderCount, row.totalOrderCount],
    ['本月已开票金额', fomatMoneyStyle(row.invoiceAmount)],
  ],
}

/**
 * Serves one site and, through the spread in `receivables`, the sums of several: a change here
 * shows in both.
 */
const ofCustomer: FiguresKind<Receivables> = {
  rings: [
    ring<Receivables>(
      '#FFB047',
      'pendingReceivableAmountPercent',
      ['pendingReceivableAmount', '未超期及\n超期3月内应回款合计'],
      ['pendingRepaymentAmount', '已回款'],
    ),
    ring<Receivables>(
      '#58B3D3',
      'overdueReceivableAmountPercent',
      ['overdueReceivableAmount', '超期超3月应回款合计'],
      ['overdueRepaymentAmount', '已回款'],
    ),
    ring<Receivables>(
      '#E75936',
      'totalReceivableAmountPercent',
      ['totalReceivableAmount', '全部应回款合计'],
      ['totalRepaymentAmount', '已回款合计'],
    ),
  ],
  more: row => [
    ['订单总金额', fomatMoneyStyle(row.totalOrderAmount)],
    ['超期订单数/总订单数', row.overdueOrderCount ?? 0, row.totalOrderCount ?? 0],
    ['本月已开票金额', fomatMoneyStyle(row.invoiceAmount)],
  ],
}
/** A site is one customer; only of several it is worth saying how many are late. */
export const receivables = {
  ofOne: ofCustomer,
  ofAll: {
    ...ofCustomer,
    // Has to come after the spread to take the place of the `more` in it. It calls that one for
    // the remaining lines, so they follow the customer count.
    more: row => [
      ['超期客户数/总客户数', row.overdueCustomerCount ?? 0, row.totalCustomerCount ?? 0],
      ...ofCustomer.more(row),
    ],
  } satisfies FiguresKind<Receivables>,
}
