// What waits for somebody's decision, what they have decided, and what they get copies of, of all kinds of application.
import { getDate } from '../../src/utils/dates'
import type { LogEntry } from '../life'
import type { Account } from '../people/accounts'
import { records, type World } from '../world'
import { applications, life } from './applications'

interface Item {
  id: number
  flowName: string
  readFlag: 0 | 1
  createTime: string
  state: number
  accessPath: string
}
interface Flow<Thing extends { id: number }> {
  /** Shows one, whose id follows. */
  path: string
  name(thing: Thing): string
  all(world: World): Thing[]
  log(thing: Thing): LogEntry[]
  isDue(world: World, thing: Thing, account: Account): boolean
  /** What its log calls submissions, passes and rejections. */
  themes: { submitted: number[]; passed: number[]; rejected: number[] }
}

const invoices: Flow<ReturnType<typeof applications>[number]> = {
  path: '/pages/common/paymentManage/invoiceManage/invoiceDetail?id=',
  name: ({ jinideName }) => `开票申请 - ${jinideName}`,
  all: applications,
  log: ({ processOut }) => processOut,
  isDue: life.isDue,
  themes: { submitted: [0, 7], passed: [1, 2], rejected: [5] },
}

/** Who has read what. */
const read = records('readItems', () => new Set<string>())
const mark = ({ userId }: Account, path: string, id: number) => `${userId} ${path}${id}`
export const markInvoiceRead = (world: World, account: Account, id: number) =>
  read(world).add(mark(account, invoices.path, id))

function itemsOf<Thing extends { id: number }>(flow: Flow<Thing>, world: World, account: Account) {
  const { submitted, passed, rejected } = flow.themes
  return flow.all(world).flatMap(thing => {
    const log = flow.log(thing)
    const decided = log.some(
      ({ userId, operationTheme }) => userId === account.userId && [...passed, ...rejected].includes(operationTheme),
    )
    const isCopied = log.some(({ userIds }) => (userIds as number[] | undefined)?.includes(account.userId))
    const tabs = [flow.isDue(world, thing, account), decided, isCopied]
    if (!tabs.some(Boolean)) return []
    const last = log.map(({ operationTheme }) => submitted.includes(operationTheme)).lastIndexOf(true)
    const since = log.slice(last)
    const passes = since.filter(({ operationTheme }) => passed.includes(operationTheme)).length
    const isRejected = since.some(({ operationTheme }) => rejected.includes(operationTheme))
    const time = log[last].operationTime
    const item: Item = {
      id: thing.id,
      flowName: flow.name(thing),
      readFlag: read(world).has(mark(account, flow.path, thing.id)) ? 1 : 0,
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
  const all = itemsOf(invoices, world, account).sort((one, other) => other.time - one.time)
  return [0, 1, 2].map(tab => all.filter(({ tabs }) => tabs[tab]).map(({ item }) => item))
}
export const inboxCounts = (world: World, account: Account) => {
  const [due, , copied] = inboxOf(world, account)
  return { toBeProcessed: due.length, makeaCopyFor: copied.filter(({ readFlag }) => !readFlag).length }
}
