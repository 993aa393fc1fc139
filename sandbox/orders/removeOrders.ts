// The life of a removal order: devices leave a site.
import { getDate } from '../../src/utils/dates'
import { accounts, type Account } from '../people/accounts'
import { bringBack, takenIn, type Return } from './pickupOrders'
import { goodsAt, takeDown } from './siteGoods'
import { hour, siteFields, untilStaffed } from './sampleOrders'
import { sites } from '../sites/sites'
import { workedRights } from './workOrderActions'
import { namesOf } from '../people/staff'
import { workOrders, type WorkOrder } from './workOrders'
import { records, type World } from '../world'

/**
 * Models removal orders as a numbered state machine. The kind built from workOrders supplies the
 * rights, log steps and lists; ended carries an order out by opening a pickup, taking the devices
 * off the site and logging the finish. The sample orders go through the same applied, step and
 * ended calls as they are built, so creating them also changes the site's devices in the world.
 */
const [toAudit, rejected, toDispatch, working, toFetch, finished, cancelled] = [0, 1, 2, 3, 4, 5, 6]

/** What the applicant fills in. */
export const emptyRemoval = {
  districtId: '' as number | string,
  districtName: '',
  /** 1 all of a site's devices, 0 a part. */
  type: null as number | null,
  withdrawGoodsCount: null as number | string | null,
  memo: '',
  preWithdrawDate: '',
  customerContact: '',
  contactMobile: '',
  projectAddress: '',
  projectMemo: '',
}

export interface RemoveOrder extends WorkOrder, Omit<typeof emptyRemoval, 'districtId' | 'districtName'> {
  withdrawOrderNo: string
  trueWithdrawDate: string
  /**
   * This and pickupOrderNo stay unset until ended fills them in.
   */
  pickUpMode?: number
  pickupOrderNo?: string
  /** What was taken down. */
  details: object[]
}

/**
 * Shared by the rights and by untilStaffed. The two states after the staff's work are left out, so
 * no flag applies in them.
 */
const stages = { toAudit, rejected, toDispatch, working, cancelled }

export const removals = workOrders({
  // The arrow delays the lookup: removeOrders is a const declared further down and could not be
  // read yet here.
  orders: (world: World): RemoveOrder[] => removeOrders(world),
  no: 'withdrawOrderNo',
  letters: 'CJ',
  ...workedRights(stages),
  steps: {
    apply: [0, toAudit],
    pass: [1, toDispatch],
    reject: [10, rejected],
    dispatch: [2, working],
    sendBack: [10, rejected],
    cooperate: [3],
    finish: [8, toFetch],
    fetch: [6],
    stockIn: [7, finished],
    cancel: [11, cancelled],
  },
  elsewhere: { [toFetch]: order => namesOf(order.maintenanceUser) },
  hidden: ['details'],
})
const { step } = removals

/**
 * Neither logs the application nor adds the order to a list; callers do both.
 */
export const applied = (world: World, form: typeof emptyRemoval, by: Account, at?: number): RemoveOrder => ({
  ...form,
  ...removals.begun(world, by, at),
  orderState: toAudit,
  trueWithdrawDate: '',
  details: [],
})

/** What was taken down is to be fetched; once it is in the warehouse, the order is done. */
export function ended(world: World, order: RemoveOrder, given: Return, by: string, at = Date.now()) {
  const { memo, orderToExpressInput: express, pickUpDetails } = given
  // Comes before the finish step, whose log entry needs the pickup's number.
  const pickup = bringBack(world, { type: 2, order, step }, given, at)
  // Counted parts carry an empty snCode, so filter drops them.
  takeDown(world, pickUpDetails.map(({ snCode }) => snCode).filter(Boolean))
  order.details = pickUpDetails.map(line => ({ ...line, inCount: line.returnCount }))
  order.pickUpMode = express.sendMode
  order.pickupOrderNo = pickup.pickupOrderNo
  step(order, 'finish', by, {
    at,
    memo,
    orderToExpressOutput: express,
    pickupOrderNo: pickup.pickupOrderNo,
    certificates: express.fileList,
  })
  return pickup
}

function sampleOrder(world: World, state: number, nth: number) {
  const [, , agent, , , , installer] = accounts(world)
  const site = sites(world)[(nth * 3 + 1) % 15]
  // Each sample is three days older than the one before: nth 0 is 4 days old, nth 2 is 10.
  const at = Date.now() - (nth * 3 + 4) * 24 * hour
  const order = applied(
    world,
    {
      ...siteFields(site),
      type: nth % 3 ? 0 : 1,
      withdrawGoodsCount: nth % 3 ? 2 + nth : 24,
      memo: nth % 2 ? '合同到期，客户不再续签' : '场所改造，设备需全部撤出',
      preWithdrawDate: getDate(at + 4 * 24 * hour, 'date'),
      projectMemo: nth % 2 ? '货梯需提前预约' : '',
    },
    agent,
    at,
  )
  // Must come first, because untilStaffed starts its clock from the last log entry.
  step(order, 'apply', agent.name, { at })
  const staffedAt = untilStaffed(world, order, {
    step,
    until: state,
    stages,
    on: 'trueWithdrawDate',
    rejection: '撤机数量与现场不符，请核对后重新提交',
    cancellation: '客户续签合同',
  })
  // No time comes back for orders that stop before dispatch. A working order has one, but nothing
  // is taken down yet.
  if (!staffedAt || state === working) return order
  // Read before ended runs, since goodsAt lists only devices that are online and takeDown sets
  // online to 0.
  const pickUpDetails = goodsAt(world, site.id)
    .flatMap(({ details }) => details)
    .slice(0, 3)
    .map(line => ({ ...line, returnCount: 1 }))
  const express = { sendMode: nth % 2, logisticsName: '中通快递', logisticsOrderNo: `ZT${order.id}`, fileList: [] }
  const given = { memo: '设备已拆下装箱', orderToExpressInput: express, pickUpDetails }
  // With pass and dispatch three hours apart, this falls 9 hours after the application, and the
  // stock-in at 12.
  const pickup = ended(world, order, given, installer.name, staffedAt + 3 * hour)
  if (state === finished) takenIn(world, pickup, staffedAt + 6 * hour)
  return order
}

/** The newest first. */
export const removeOrders = records('removeOrders', world => {
  const states = [toAudit, working, toDispatch, rejected, toFetch, finished, cancelled]
  // Fourteen orders over seven states give each state twice, for example nth 4 and 11 for toFetch.
  return Array.from({ length: 14 }, (_, nth) => sampleOrder(world, states[nth % states.length], nth))
})
