// How install, removal and move orders have come to where they are when the stand-in servers start.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { wholeAddress } from '../sites/areas'
import type { Site } from '../sites/sites'
import { staffed, type ActionStep, type Stages } from './workOrderActions'
import { staffRecord } from '../people/staff'
import type { Said, WorkOrder } from './workOrders'
import type { World } from '../world'

export const hour = 3_600_000
const day = 24 * hour

/** What an applicant says of a site. */
export const siteFields = (site: Site) => ({
  districtId: site.id,
  districtName: site.districtName,
  customerContact: '何经理',
  contactMobile: '13900001111',
  projectAddress: wholeAddress(site),
})

interface Life<Order> {
  step(order: Order, name: ActionStep, by: string, said: Said): void
  /** Where it ends, among the states in which others have it before its staff. */
  until: number
  stages: Stages
  /** The field with the day on which it is carried out. */
  on: keyof Order & string
  rejection: string
  cancellation: string
  helped?: boolean
}

/** An order that was applied for goes its way, three hours for each step. Says when its staff got it, if they did. */
export function untilStaffed<Order extends WorkOrder>(
  world: World,
  order: Order,
  { step, until, stages, on, rejection, cancellation, helped }: Life<Order>,
) {
  const [, , agent, , auditor, dispatcher, installer, helper] = accounts(world)
  let at = order.processOut.at(-1)!.operationTime
  const by = ({ name: who }: Account, name: ActionStep, more: Said) => {
    at += 3 * hour
    step(order, name, who, { at, ...more })
  }
  if (until === stages.toAudit) return
  if (until === stages.rejected) return by(auditor, 'reject', { auditState: 0, memo: rejection })
  by(auditor, 'pass', { auditState: 1 })
  if (until === stages.cancelled) return by(agent, 'cancel', { memo: cancellation })
  if (until === stages.toDispatch) return
  const date = { [on]: getDate(at + 3 * day, 'date') }
  Object.assign(order, date)
  const staff = { maintenanceUser: [staffRecord(installer)], cooperateUser: helped ? [staffRecord(helper)] : [] }
  by(dispatcher, 'dispatch', { auditState: 1, ...date, ...staffed(order, staff) })
  return at
}
