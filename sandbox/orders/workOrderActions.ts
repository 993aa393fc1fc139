// What install, removal and move orders have in common: somebody applies for them, others audit and dispatch them, and
// staff carry them out.
import { mall, refuse, type Call } from '../server'
import { namesOf, type Staff } from '../people/staff'
import { fieldsOf, type WorkOrder } from './workOrders'
import type { World } from '../world'

type Flag = 'auditButton' | 'dispatchButton' | 'cooperateWithButton' | 'cancelButton'
export type ActionStep = 'pass' | 'reject' | 'dispatch' | 'sendBack' | 'cooperate' | 'cancel'

interface Worked<Order extends WorkOrder> {
  allowed(call: Call, flag: Flag): Order
  step(order: Order, name: ActionStep, by: string, said?: object): void
}

/** The states through which such an order goes. */
export interface Stages {
  toAudit: number
  rejected: number
  toDispatch: number
  working: number
  cancelled: number
  /** An application can be kept for later. */
  draft?: number
  /** Its staff have it already, but cannot begin. */
  preparing?: number[]
}
export function workedRights({ toAudit, rejected, toDispatch, working, draft, preparing = [] }: Stages) {
  const open = draft === undefined ? [rejected] : [draft, rejected]
  return {
    rights: {
      auditButton: ['auditor', toAudit],
      modifySubmitButton: ['applicant', ...open],
      cooperateWithButton: ['staff', ...preparing, working],
      dispatchButton: ['dispatcher', toDispatch],
      finishButton: ['staff', working],
      cancelButton: ['applicant', ...open, toAudit, toDispatch],
    },
    optional: ['cooperateWithButton', 'cancelButton'],
  } as const
}

/** Takes an application in: into a new order or, with an id, into one that its applicant may still change. */
export function takeIn<Order extends WorkOrder, Form extends object>(
  call: Call,
  kind: { allowed(call: Call, flag: 'modifySubmitButton'): Order; orders(world: World): Order[] },
  empty: Form,
  applied: (world: World, form: Form, by: Call['account']) => Order,
): Order {
  const { world, account, body } = call
  if (!body.districtId) refuse('请选择项目名称')
  const form = fieldsOf(empty, body)
  if (body.id) return Object.assign(kind.allowed(call, 'modifySubmitButton'), form)
  const order = applied(world, form, account)
  kind.orders(world).unshift(order)
  return order
}

/** Puts the chosen staff into an order; returns how its log names them. */
export function staffed(
  order: WorkOrder,
  { maintenanceUser = [], cooperateUser = [] }: { maintenanceUser?: Staff[]; cooperateUser?: Staff[] },
) {
  if (!maintenanceUser.length) refuse('请选择运维人员')
  Object.assign(order, { maintenanceUser, cooperateUser })
  return { maintenanceUserName: namesOf(maintenanceUser), cooperateUserName: namesOf(cooperateUser) }
}

/** A pass, or a rejection with its reason. */
export function decided({ body }: Call) {
  const pass = String(body.auditState) === '1'
  if (!pass && !body.memo) refuse('请输入驳回原因')
  return { pass, said: { memo: body.memo as string, auditState: Number(pass) } }
}

export function serveActions<Order extends WorkOrder>(
  path: string,
  { allowed, step }: Worked<Order>,
  {
    day: [sent, kept],
    cooperate,
    reasons,
    dispatched,
  }: {
    /** The day on which it is carried out: as the app sends it, and as the order keeps it. */
    day: readonly [sent: string, kept: keyof Order & string]
    cooperate: string
    reasons: string[]
    /** What happens once it is dispatched. */
    dispatched?(call: Call, order: Order): void
  },
) {
  mall.post(`${path}/audit`, call => {
    const order = allowed(call, 'auditButton')
    const { pass, said } = decided(call)
    step(order, pass ? 'pass' : 'reject', call.account.name, said)
  })

  mall.post(`${path}/dispatch`, call => {
    const order = allowed(call, 'dispatchButton')
    const { pass, said } = decided(call)
    if (!pass) return step(order, 'sendBack', call.account.name, said)
    const date = call.body[sent] || refuse('请选择日期')
    const names = staffed(order, call.body)
    Object.assign(order, { [kept]: date })
    step(order, 'dispatch', call.account.name, { ...said, [kept]: date, ...names })
    dispatched?.(call, order)
  })

  mall.post(`${path}/${cooperate}`, call => {
    const order = allowed(call, 'cooperateWithButton')
    const names = staffed(order, call.body)
    step(order, 'cooperate', call.account.name, { memo: call.body.memo, ...names })
  })

  mall.get(`${path}/cancelReason`, () => [...reasons, '其他原因'])
  mall.post(`${path}/cancel`, call => {
    const order = allowed(call, 'cancelButton')
    step(order, 'cancel', call.account.name, { memo: call.body.memo || refuse('请选择取消原因') })
  })
}
