// What waits for somebody's decision, what they have decided, and what they get copies of, of all kinds of application.
import { getDate } from '../../src/utils/dates'
import type { LogEntry } from '../life'
import type { Account } from '../people/accounts'
import { bills, life as billLife } from '../marketing/bills'
import { customerOrders, life as customerLife } from '../marketing/customers'
import { records, type World } from '../world'
import { applications, life } from './applications'

/**
 * Merges three kinds of application into one inbox for an account. A `Flow` describes for one kind
 * how to list, name and key its things and how to read its log, so that `itemsOf` can treat them
 * alike. It flags for each thing which tabs it belongs to; `inboxOf` joins and sorts the results,
 * then deals them out. What has been read is kept by world in a set that the functions made by
 * `reader` fill and `itemsOf` consults.
 */
interface Item {
  id: number | string
  flowName: string
  readFlag: 0 | 1
  createTime: string
  state: number
  accessPath: string
}
interface Flow<Thing extends object> {
  /** Shows one, whose key follows. */
  path: string
  key(thing: Thing): number | string
  name(thing: Thing): string
  all(world: World): Thing[]
  log(thing: Thing): LogEntry[]
  isDue(world: World, thing: Thing, account: Account): boolean
  /** What its log calls submissions, passes and rejections. */
  themes: { submitted: number[]; passed: number[]; rejected: number[] }
}

/**
 * The numbers in `themes` hold for this flow's log alone: 2 is a pass here, but a rejection for
 * marketing customers.
 */
const invoices: Flow<ReturnType<typeof applications>[number]> = {
  path: '/pages/common/paymentManage/invoiceManage/invoiceDetail?id=',
  key: ({ id }) => id,
  name: ({ jinideName }) => `开票申请 - ${jinideName}`,
  all: applications,
  log: ({ processOut }) => processOut,
  isDue: life.isDue,
  themes: { submitted: [0, 7], passed: [1, 2], rejected: [5] },
}

const marketingCustomers: Flow<ReturnType<typeof customerOrders>[number]> = {
  path: '/pages/common/marketingExpenses/customers/customerOrderDetail?orderNo=',
  key: ({ orderNo }) => orderNo,
  name: ({ customers }) => `提成客户 - ${customers.map(({ districtName }) => districtName).join('、')}`,
  all: customerOrders,
  log: ({ processOut }) => processOut,
  isDue: customerLife.isDue,
  themes: { submitted: [0], passed: [1, 3], rejected: [2, 4] },
}
const expenseBills: Flow<ReturnType<typeof bills>[number]> = {
  path: '/pages/common/marketingExpenses/expenses/expensesDetail?marketingNo=',
  key: ({ marketingNo }) => marketingNo,
  name: ({ customList }) => `提成单据 - ${customList.map(({ districtName }) => districtName).join('、')}`,
  all: bills,
  log: ({ processList }) => processList,
  isDue: billLife.isDue,
  themes: { submitted: [0], passed: [1, 2, 3], rejected: [4, 5, 6] },
}

/** Who has read what. */
const read = records('readItems', () => new Set<string>())
/**
 * The path is part of the mark because different kinds may have equal keys. Marking and looking up
 * must build the same text.
 */
const mark = ({ userId }: Account, path: string, key: number | string) => `${userId} ${path}${key}`
const reader =
  <Thing extends object>({ path, key }: Flow<Thing>) =>
  (world: World, account: Account, thing: Thing) =>
    read(world).add(mark(account, path, key(thing)))
export const markInvoiceRead = reader(invoices)
export const markCustomerRead = reader(marketingCustomers)
export const markBillRead = reader(expenseBills)

function itemsOf<Thing extends object>(flow: Flow<Thing>, world: World, account: Account) {
  const { submitted, passed, rejected } = flow.themes
  return flow.all(world).flatMap(thing => {
    const log = flow.log(thing)
    // Looks through the whole log, so a decision from before a resubmission still counts.
    const decided = log.some(
      ({ userId, operationTheme }) => userId === account.userId && [...passed, ...rejected].includes(operationTheme),
    )
    const isCopied = log.some(({ userIds }) => (userIds as number[] | undefined)?.includes(account.userId))
    const tabs = [flow.isDue(world, thing, account), decided, isCopied]
    if (!tabs.some(Boolean)) return []
    // Only what follows the latest submission determines the state. Invoice themes 0, 1, 5, 7, 1
    // give index 3, so the earlier rejection no longer matters. The log needs at least one
    // submission, as `log[last]` is read below.
    const last = log.map(({ operationTheme }) => submitted.includes(operationTheme)).lastIndexOf(true)
    const since = log.slice(last)
    const passes = since.filter(({ operationTheme }) => passed.includes(operationTheme)).length
    // Without a rejection one pass gives state 1, two give 3 and none gives 0; a rejection after
    // one pass gives 4, one straight away 2.
    const isRejected = since.some(({ operationTheme }) => rejected.includes(operationTheme))
    const time = log[last].operationTime
    const item: Item = {
      id: flow.key(thing),
      flowName: flow.name(thing),
      readFlag: read(world).has(mark(account, flow.path, flow.key(thing))) ? 1 : 0,
      createTime: getDate(time),
      // Odd numbers are passes, even ones rejections.
      state: isRejected ? 2 * passes + 2 : Math.max(0, 2 * passes - 1),
      accessPath: flow.path,
    }
    return [{ tabs, time, item }]
  })
}

/** By tab: to be decided, decided, copied; the newest first. */
export function inboxOf(world: World, account: Account) {
  const all = [
    ...itemsOf(invoices, world, account),
    ...itemsOf(marketingCustomers, world, account),
    ...itemsOf(expenseBills, world, account),
  ].sort((one, other) => other.time - one.time)
  // A thing can stand in several tabs, for instance decided and copied; filtering keeps the order
  // of the sort.
  return [0, 1, 2].map(tab => all.filter(({ tabs }) => tabs[tab]).map(({ item }) => item))
}
export const inboxCounts = (world: World, account: Account) => {
  // What is due counts whether read or not; copies count only until they are read.
  const [due, , copied] = inboxOf(world, account)
  return { toBeProcessed: due.length, makeaCopyFor: copied.filter(({ readFlag }) => !readFlag).length }
}
