// The life that all kinds of work order have in common: who may do what in which state, what each step changes and
// writes into the log, and how a list shows them. A kind says how it differs, as data.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { company, namesOf, type Staff } from '../people/staff'
import { contains, fits, pageOf, within } from '../lists'
import { refuse, type Call } from '../server'
import type { World } from '../world'

export interface LogEntry {
  operationTheme: number
  operationTime: number
  userName: string
  memo: string
  [field: string]: unknown
}

export interface WorkOrder {
  id: number
  orderState: number
  districtId: number | string
  districtName: string
  applyUserId: number
  applyUserName: string
  agentName: string
  applyTime: number
  finishDate?: number
  maintenanceUser: Staff[]
  cooperateUser: Staff[]
  processOut: LogEntry[]
}

const [auditor, dispatcher, keeper] = [5, 6, 9]
const roles = {
  applicant: (order: WorkOrder, userId: number) => order.applyUserId === userId,
  auditor: (_: WorkOrder, userId: number) => userId === auditor,
  dispatcher: (_: WorkOrder, userId: number) => userId === dispatcher,
  /** Takes things into the warehouse. */
  keeper: (_: WorkOrder, userId: number) => userId === keeper,
  /** Whoever carries the order out. */
  staff: (order: WorkOrder, userId: number) =>
    [...order.maintenanceUser, ...order.cooperateUser].some(user => user.userId === userId),
}
type Role = keyof typeof roles

/** What the log keeps of a step beside its time and operator. */
export type Said = { at?: number; memo?: string; [field: string]: unknown }

interface Kind<Order extends WorkOrder, No extends keyof Order & string, Flag extends string, Step extends string> {
  orders(world: World): Order[]
  /** The field with an order's number, and the letters with which that begins. */
  no: No
  letters: string
  /** By the flags that lists carry: who may do it, and in which states. Each action asks them again. */
  rights: Record<Flag, readonly [who: Role, ...during: number[]]>
  /** Of these nobody waits for the user. */
  optional: readonly NoInfer<Flag>[]
  /** The theme that a step has in the log, and the state to which it leads. */
  steps: Record<Step, readonly [theme: number, state?: number]>
  /** Who has it in states in which nothing can be done to the order itself. */
  elsewhere?: Record<number, string | ((order: Order) => string)>
  /** What lists leave out. */
  hidden?: readonly (keyof Order & string)[]
  /** What lists tell besides. */
  told?(order: Order): object
}

/** What a request says of a form's fields, and nothing else. */
export const fieldsOf = <Form extends object>(empty: Form, body: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(empty).map(([name, none]) => [name, body[name] ?? none])) as Form

/** The names of a range of days in a list's query. */
type Days = readonly [start: string, end: string]

export function workOrders<
  Order extends WorkOrder,
  No extends keyof Order & string,
  Flag extends string,
  Step extends string,
>(kind: Kind<Order, No, Flag, Step>) {
  const { orders, no, letters, rights, optional, steps, elsewhere = {}, hidden = [], told } = kind
  const flags = Object.keys(rights) as Flag[]

  const may = (order: Order, { userId }: Account, flag: Flag) => {
    const [who, ...during] = rights[flag]
    return during.includes(order.orderState) && roles[who](order, userId)
  }
  const isDue = (order: Order, account: Account) =>
    flags.some(flag => !optional.includes(flag) && may(order, account, flag))

  const find = (world: World, wanted: Partial<Record<string, unknown>>) =>
    orders(world).find(order =>
      wanted.id === undefined ? order[no] === wanted[no] : String(order.id) === String(wanted.id),
    )

  /** Whose turn it is, by name. */
  function waitingFor(world: World, order: Order) {
    const due = flags.find(flag => !optional.includes(flag) && rights[flag].includes(order.orderState))
    if (!due) {
      const who = elsewhere[order.orderState] ?? ''
      return typeof who === 'string' ? who : who(order)
    }
    const [who] = rights[due]
    if (who === 'staff') return namesOf(order.maintenanceUser)
    return accounts(world).find(({ userId }) => roles[who](order, userId))?.name ?? ''
  }

  const rowOf = (world: World, order: Order, account: Account) => ({
    ...order,
    ...Object.fromEntries(['processOut', ...hidden].map(field => [field, undefined])),
    ...told?.(order),
    maintenanceUserName: namesOf(order.maintenanceUser),
    cooperateUserName: namesOf(order.cooperateUser),
    scheduleUserName: waitingFor(world, order),
    ...Object.fromEntries(flags.map(flag => [flag, may(order, account, flag)])),
  })

  return {
    orders,
    find,
    rowOf,

    /** What every order holds from its beginning. */
    begun(world: World, { userId, name }: Pick<Account, 'userId' | 'name'>, at = Date.now()) {
      const id = world.nextId()
      const record = {
        id,
        [no]: `${letters}${getDate(at, 'date').replaceAll('-', '')}${id}`,
        applyUserId: userId,
        applyUserName: name,
        agentName: company,
        applyTime: at,
        maintenanceUser: [],
        cooperateUser: [],
        processOut: [],
      }
      return record as Omit<WorkOrder, 'orderState' | 'districtId' | 'districtName'> & Record<No, string>
    },

    /** The order that a request means, if the user may do this to it. */
    allowed({ world, body, account }: Call, flag: Flag) {
      const order = find(world, body) ?? refuse('工单不存在')
      return may(order, account, flag) ? order : refuse('工单状态已变更，请刷新后重试')
    },

    /** Somebody takes an order a step on. */
    step(order: Order, name: Step, by: string, { at = Date.now(), memo = '', ...more }: Said = {}) {
      const [operationTheme, state = order.orderState] = steps[name]
      order.orderState = state
      order.processOut.push({ operationTheme, operationTime: at, userName: by, memo: memo ?? '', ...more })
    },

    /** A page of a list, by state, days, word and whatever else the kind filters. */
    list(
      { world, body, account }: Call,
      {
        all,
        word = body.name,
        applied,
        finished,
        more = () => true,
      }: { all: number | null; word?: string; applied: Days; finished: Days; more?(order: Order): boolean },
    ) {
      const found = orders(world)
        .filter(
          order =>
            fits(order.orderState, body.orderState, all) &&
            within(order.applyTime, body[applied[0]], body[applied[1]]) &&
            within(order.finishDate, body[finished[0]], body[finished[1]]) &&
            more(order),
        )
        .map(order => rowOf(world, order, account))
        .filter(row =>
          contains(
            row,
            word,
            'agentName',
            'districtName',
            'applyUserName',
            'maintenanceUserName',
            'cooperateUserName',
            no,
          ),
        )
      return pageOf(found, body)
    },

    /** How many orders wait for the user. */
    due: (world: World, account: Account) => orders(world).filter(order => isDue(order, account)).length,
  }
}
