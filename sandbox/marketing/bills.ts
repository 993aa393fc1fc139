// Expense bills: the commission that is claimed on orders of the mall, and its way through the companies to the payee.
import { getDate } from '../../src/utils/dates'
import { samplePicture, type FileRecord } from '../files'
import { lifeOf, type LogEntry } from '../life'
import { centsOf, total, yuan } from '../money'
import type { Account } from '../people/accounts'
import { company } from '../people/staff'
import { refuse, type Call } from '../server'
import { records, type World } from '../world'
import { companyAccounts, userAccounts, type CompanyAccount, type UserAccount } from './accounts'
import { claimableOrders, priced, type Claim, type ClaimableOrder } from './claims'
import { transfers } from './commission'
import { customerOrders, life as customerLife, validTerms, type Agreed } from './customers'
import { cast, peopleOf, someone } from './people'

/**
 * The numbers hold for bills alone: 1 waits for finance here, but means rejected among marketing
 * customers, so the two lists cannot stand in for each other.
 */
const [rejected, toAudit, toConfirm, toPay, done, cancelled] = [-1, 0, 1, 2, 3, 4]

type Row = Omit<Agreed, 'spuDetails' | 'propertyName'> & {
  spuList: Agreed['spuDetails']
  mallOrderList: ClaimableOrder[]
  customTheoryAmount: number
  customActualAmount: number
}
export interface Bill {
  id: number
  marketingNo: string
  customList: Row[]
  userAccount: Omit<UserAccount, 'userId'> & { theoryAmount: number; actualAmount: number }
  paymentList: (CompanyAccount & { paymentAmount: number })[]
  applyUserId: number
  applyUserName: string
  applyAgentName: string
  applyTime: number
  cancelTime?: number
  finishTime?: number
  orderState: number
  processList: LogEntry[]
}

/**
 * A right names a part from peopleOf and then the states in which it holds. The applicant may
 * cancel until finance has confirmed; toPay and done are not listed. The second number of a step
 * is the state it leads to, so reject, sendBack and refusePayment all end in rejected.
 */
export const life = lifeOf({
  state: 'orderState',
  log: (bill: Bill) => bill.processList,
  people: (world, bill: Bill) => peopleOf(world, bill),
  rights: {
    isAudit: ['head', toAudit],
    isConfirm: ['finance', toConfirm],
    isPayment: ['finance', toPay],
    isReCommit: ['applicant', rejected],
    isCancle: ['applicant', toAudit, toConfirm, rejected],
  },
  optional: ['isCancle'],
  steps: {
    apply: [0, toAudit],
    pass: [1, toConfirm],
    confirm: [2, toPay],
    pay: [3, done],
    reject: [4, rejected],
    sendBack: [5, rejected],
    refusePayment: [6, rejected],
    cancel: [8, cancelled],
  },
})
const { step } = life

/** Lines of orders that a bill has claimed, until it is turned back or given up. */
export function claimed(world: World, all = bills(world)) {
  // The result is a snapshot: bills that come later are unknown to the function returned, so
  // whoever checks a form has to call claimed anew. The samples hand in their own unfinished list,
  // as bills(world) is still being made then.
  const ids = all
    .filter(({ orderState }) => orderState !== rejected && orderState !== cancelled)
    .flatMap(({ customList }) => customList)
    .flatMap(({ mallOrderList }) => mallOrderList)
    .flatMap(({ orderDetailOutputList }) => orderDetailOutputList.map(({ id }) => id))
  const taken = new Set(ids)
  return (id: number) => taken.has(id)
}

/** Terms as bills hold them. */
export const rowOf = ({ spuDetails, propertyName: _, ...terms }: Agreed) => ({ ...terms, spuList: spuDetails })

interface Asked {
  marketingCustomerId?: unknown
  mallOrderList?: Claim[] | null
}
/** What rows come to. Whoever has not chosen terms or orders yet claims nothing. */
export function billTotals(world: World, rows: readonly Asked[], isTaken: (id: number) => boolean) {
  // Unfinished rows are skipped here, whereas checked refuses a row without orders. Deductions are
  // made row by row: with 20 yuan kept on each, rows of 100 and 50 yuan leave 80 + 30 = 110.
  const found = rows
    .filter(({ marketingCustomerId, mallOrderList }) => marketingCustomerId && mallOrderList?.length)
    .map(row => priced(world, row.marketingCustomerId, row.mallOrderList, isTaken))
  return { theoryAmount: yuan(total(found, one => one.theory)), actualAmount: yuan(total(found, one => one.actual)) }
}

/** How much each of the companies has to transfer. */
export function paidThrough<Leg extends { serviceEquationFee?: number | string }>(actualAmount: unknown, legs: Leg[]) {
  // Legs have to be in the order in which the money travels. For 100 yuan and fees of '6%', 1.5
  // and 0, reckoned from the end: the last sends 100.00, the one before it 101.50, the first
  // 101.50 + 6.09 = 107.59.
  const amounts = transfers(
    centsOf(actualAmount ?? 0),
    legs.map(({ serviceEquationFee }) => serviceEquationFee),
  )
  return legs.map((leg, nth) => ({ ...leg, paymentAmount: yuan(amounts[nth]) }))
}

type Form = Partial<Pick<Bill, 'userAccount' | 'paymentList'>> & { customList?: Asked[] }

/** A bill as it was asked for, if its amounts are what it comes to. */
function checked(world: World, form: Form, by: Account, all?: Bill[]) {
  const { customList = [], userAccount, paymentList = [] } = form
  const isTaken = claimed(world, all)
  const rows = customList.map(({ marketingCustomerId, mallOrderList }): Row => {
    if (!mallOrderList?.length) refuse('明细不能为空')
    const found = priced(world, marketingCustomerId, mallOrderList, isTaken)
    const [customTheoryAmount, customActualAmount] = [yuan(found.theory), yuan(found.actual)]
    return { ...rowOf(found.terms), mallOrderList: found.mallOrderList, customTheoryAmount, customActualAmount }
  })
  const lines = rows.flatMap(({ mallOrderList }) => mallOrderList.flatMap(order => order.orderDetailOutputList))
  if (!rows.length) refuse('请添加客户提成信息')
  // What isTaken knows comes from other bills. The same line in two rows would pass priced twice,
  // so ids are compared over the whole bill: 5, 7, 5 gives a set of two for three lines.
  if (new Set(lines.map(({ id }) => id)).size < lines.length) refuse('同一商品不能重复申请提成')
  const payee =
    userAccounts(world).find(one => one.userAccountId === userAccount?.userAccountId && one.userId === by.userId) ??
    refuse('个人收款信息不能为空')
  // Names and fees come from the stored companies. The form's order is kept, for paidThrough
  // reckons along it and the comparison below goes by position.
  const legs = paymentList.map(
    leg =>
      companyAccounts(world).find(one => one.companyPaymentAccountId === leg.companyPaymentAccountId) ??
      refuse('公司方收付款信息已失效'),
  )
  if (!legs.length) refuse('公司方收付款信息不能为空')
  const totals = billTotals(world, rows, isTaken)
  const paid = paidThrough(totals.actualAmount, legs)
  // Amounts agree when the form carries what billTotals and paidThrough gave; the text '80' is
  // refused beside the number 80. userAccount is certainly there, since no payee is found without
  // one.
  const agrees =
    userAccount!.theoryAmount === totals.theoryAmount &&
    userAccount!.actualAmount === totals.actualAmount &&
    paid.every(({ paymentAmount }, nth) => paymentAmount === paymentList[nth].paymentAmount)
  if (!agrees) refuse('提成金额已变更，请重新计算后提交')
  return { customList: rows, userAccount: { ...payee, userId: undefined, ...totals }, paymentList: paid }
}

function applied(world: World, form: Form, by: Account, at = Date.now(), all?: Bill[]) {
  const id = world.nextId()
  const bill: Bill = {
    ...checked(world, form, by, all),
    id,
    marketingNo: `DJ${getDate(at, 'date').replaceAll('-', '')}${id}`,
    applyUserId: by.userId,
    applyUserName: by.name,
    applyAgentName: company,
    applyTime: at,
    orderState: toAudit,
    processList: [],
  }
  step(bill, 'apply', someone(by), { at })
  return bill
}

export function submit({ world, account, body }: Call) {
  if (!body.marketingNo) return void bills(world).unshift(applied(world, body, account))
  const bill = life.allow(world, findByNo(world, body.marketingNo), account, 'isReCommit')
  // A rejected bill does not count in claimed, so its own lines are free for it again. That holds
  // until the step below puts it back to toAudit; checked after that, they would be taken by the
  // bill itself. checked returns just three parts, so number, applicant and applyTime stay.
  Object.assign(bill, checked(world, body, account))
  step(bill, 'apply', someone(account))
}

export function pay(bill: Bill, by: Account, memo = '', picS: FileRecord[] = [], at = Date.now()) {
  step(bill, 'pay', someone(by), { memo, picS, at })
  bill.finishTime = at
}
export function cancel(bill: Bill, by: Account, memo: string, at = Date.now()) {
  step(bill, 'cancel', someone(by), { memo, at })
  bill.cancelTime = at
}

export const find = (world: World, id: unknown) => bills(world).find(bill => bill.id === Number(id))
const findByNo = (world: World, marketingNo: unknown) =>
  bills(world).find(bill => bill.marketingNo === String(marketingNo))

export function billRow(world: World, bill: Bill, account: Account) {
  const { customList, userAccount } = bill
  // Setting fields to undefined hides the long lists that the first spread copies, and JSON drops
  // such fields. Put before that spread, they would be overwritten by the bill.
  return {
    ...bill,
    ...{ customList: undefined, userAccount: undefined, paymentList: undefined, processList: undefined },
    customName: customList.map(({ districtName }) => districtName).join('、'),
    theoryAmount: userAccount.theoryAmount,
    actualAmount: userAccount.actualAmount,
    scheduleUserName: life.waitingFor(world, bill),
    ...life.flags(world, bill, account),
  }
}

/** The newest first: one in each state, and enough that are paid to fill a second page. */
export const bills = records('marketingBills', (world): Bill[] => {
  const { manager, saler, head, finance } = cast(world)
  const all: Bill[] = []
  const states = [toAudit, toConfirm, toPay, rejected, cancelled]
  const terms = validTerms(world)
  // Goes from the oldest to the newest, so that unshift leaves the newest in front and a bill
  // finds in all what the older ones have claimed. nth 13 lies 14 days back, nth 0 one day.
  for (let nth = 13; nth >= 0; nth--) {
    const agreed = terms[nth % terms.length]
    const claim = claimableOrders(world, agreed, claimed(world, all))
      .map(order => ({
        ...order,
        orderDetailOutputList: order.orderDetailOutputList.filter(({ marketingState }) => marketingState === 0),
      }))
      .find(({ orderDetailOutputList }) => orderDetailOutputList.length)
    // With no free line left at this site the bill is skipped, as checked would refuse it, so
    // there can be fewer than 14.
    if (!claim) continue
    const by = nth % 2 ? manager : saler
    const rows = [{ marketingCustomerId: agreed.marketingCustomerId, mallOrderList: [claim] }]
    const totals = billTotals(world, rows, claimed(world, all))
    const account = userAccounts(world).find(({ userId }) => userId === by.userId)!
    const at = Date.now() - (nth + 1) * 86_400_000
    // The amounts come from the same functions that checked uses, so the two agree. Between one
    // and three companies take part, by 1 + nth % 3.
    const form = {
      customList: rows,
      userAccount: { ...account, ...totals },
      paymentList: paidThrough(totals.actualAmount, companyAccounts(world).slice(0, 1 + (nth % 3))),
    }
    const bill = applied(world, form, by, at, all)
    const state = states[nth] ?? done
    const later = (hours: number) => at + hours * 3_600_000
    if (state === rejected) step(bill, 'reject', someone(head), { at: later(1), memo: '请核对收款人' })
    if (state === cancelled) cancel(bill, by, '重复申请', later(1))
    // Steps are taken one after another, as in real use: a paid bill is passed, confirmed and paid
    // one, two and three hours after its application.
    if ([toConfirm, toPay, done].includes(state)) step(bill, 'pass', someone(head), { at: later(1) })
    if ([toPay, done].includes(state)) step(bill, 'confirm', someone(finance), { at: later(2) })
    if (state === done) pay(bill, finance, '已付款', [samplePicture(world, '回单')], later(3))
    all.unshift(bill)
  }
  return all
})

/** How much waits for somebody. */
export const commissionDue = (world: World, account: Account) => ({
  marketingCustermerCount: customerOrders(world).filter(order => customerLife.isDue(world, order, account)).length,
  marketingOrderCount: bills(world).filter(bill => life.isDue(world, bill, account)).length,
})

/** By site: how often commission was claimed, and how much. The newest bills come first. */
export function siteTotals(included: Bill[]) {
  const rows = included.flatMap(({ customList, applyTime, applyUserName, applyAgentName }) =>
    customList.map(row => ({ ...row, applyTime, applyUserName, applyAgentName })),
  )
  // A Set keeps the order of insertion, so sites come by their newest bill, and the first row of a
  // site is its latest. Were the bills sorted otherwise, lastAmount and createTime would belong to
  // some other bill.
  const ids = [...new Set(rows.map(({ districtId }) => districtId))]
  return ids.map(id => {
    const own = rows.filter(({ districtId }) => districtId === id)
    const [latest] = own
    return {
      districtId: id,
      districtName: latest.districtName,
      saleUserName: latest.applyUserName,
      agentName: latest.applyAgentName,
      marketingCount: own.length,
      mallOrderActualAmount: yuan(total(own, ({ customActualAmount }) => centsOf(customActualAmount))),
      lastAmount: latest.customActualAmount,
      createTime: latest.applyTime,
      customerIds: own.map(({ marketingCustomerId }) => marketingCustomerId),
    }
  })
}
