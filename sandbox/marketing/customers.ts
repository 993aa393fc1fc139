// Marketing customers: for which sites somebody gets commission, and on which terms. Confirmed ones are what bills stand on.
import { getDate } from '../../src/utils/dates'
import { samplePicture, type FileRecord } from '../files'
import { company } from '../people/staff'
import { lifeOf, type LogEntry } from '../life'
import type { Account } from '../people/accounts'
import { refuse, type Call } from '../server'
import { sites } from '../sites/sites'
import { records, type World } from '../world'
import type { PaidGood, Terms } from './commission'
import { cast, peopleOf, someone } from './people'

const [toAudit, rejected, toConfirm, done, cancelled] = [0, 1, 2, 3, 4]

/** The terms for one site. */
export interface Agreed extends Terms {
  marketingCustomerId: number
  districtId: number
  districtName: string
  propertyName: string
  spuDetails: PaidGood[]
}
export interface CustomerOrder {
  id: number
  orderNo: string
  customers: Agreed[]
  certificates: FileRecord[]
  memo: string
  applyUserId: number
  applyUserName: string
  agentName: string
  applyTime: number
  cancelTime?: number
  finishTime?: number
  orderState: number
  processOut: LogEntry[]
}

/**
 * The applicant may withdraw an order until finance has confirmed it. No right lists done, so
 * terms on which bills may already stand are not reopened by way of these rights. reject and
 * sendBack both lead to the state in which the applicant may submit again.
 */
export const life = lifeOf({
  state: 'orderState',
  log: (order: CustomerOrder) => order.processOut,
  people: (world, order: CustomerOrder) => peopleOf(world, order),
  rights: {
    auditButton: ['head', toAudit],
    confirmButton: ['finance', toConfirm],
    modifySubmitButton: ['applicant', rejected],
    cancelButton: ['applicant', toAudit, rejected, toConfirm],
  },
  optional: ['cancelButton'],
  steps: {
    apply: [0, toAudit],
    pass: [1, toConfirm],
    reject: [2, rejected],
    confirm: [3, done],
    sendBack: [4, rejected],
    cancel: [6, cancelled],
  },
})
const { step } = life

/**
 * Number turns null and '' into 0, so both are ruled out first. 0 and '2.50' pass; -1, undefined
 * and 'abc' do not, the last two because NaN >= 0 is false.
 */
const isAmount = (value: unknown) => value !== null && value !== '' && Number(value) >= 0

/** What a form says of a site, with the site's own names. */
function agreed(world: World, given: Partial<Agreed>): Agreed {
  const site = sites(world).find(({ id }) => id === Number(given.districtId)) ?? refuse('请选择客户名称')
  const { marketingMethod, marketingProportion = null, deductMethod, deductProportion = null } = given
  // includes compares strictly, so a method sent as text, '1' instead of 1, is refused just like a
  // missing one. That is why the exclamation marks in the result below hold.
  if (![0, 1, 2].includes(marketingMethod!)) refuse('请选择方式')
  if (![0, 1].includes(deductMethod!)) refuse('请选择扣除方式')
  if (!isAmount(deductProportion)) refuse('请输入扣除费率或金额')
  const spuDetails = given.spuDetails ?? []
  if (marketingMethod === 0) {
    if (!spuDetails.length) refuse('请设置商品')
    // Here free is the first of the goods without a usable amount, and the message names it; an
    // amount of 0 is allowed.
    const free = spuDetails.find(({ moneyOrRate }) => !isAmount(moneyOrRate))
    if (free) refuse(`【${free.spuName}】提成不能为空`)
  } else if (!(Number(marketingProportion) <= 100 && isAmount(marketingProportion))) refuse('提成比例应在0至100之间')
  // Only a share is bounded. An amount in yuan may exceed the commission, since afterDeduction
  // stops at 0.
  if (deductMethod === 0 && Number(deductProportion) > 100) refuse('扣除费率应在0至100之间')
  // An id that the form brings along is kept, so terms stay the same ones when a rejected order is
  // submitted again; new ones draw a number. Fields are listed one by one, so nothing else that a
  // form says of a site gets into the order.
  return {
    marketingCustomerId: given.marketingCustomerId ?? world.nextId(),
    districtId: site.id,
    districtName: site.districtName,
    propertyName: site.propertyName,
    marketingMethod: marketingMethod!,
    marketingProportion,
    deductMethod: deductMethod!,
    deductProportion,
    spuDetails,
  }
}

type Form = Pick<CustomerOrder, 'memo'> & { marketingCustomers: Partial<Agreed>[]; fileList: FileRecord[] }

function checked(world: World, { marketingCustomers = [], fileList = [], memo = '' }: Partial<Form>) {
  const customers = marketingCustomers.map(customer => agreed(world, customer))
  if (!customers.length) refuse('请选择客户名称')
  // A site may stand only once in an order, but several orders can hold terms for it, as they do
  // for site 101 in the samples.
  if (new Set(customers.map(({ districtId }) => districtId)).size < customers.length) refuse('站点重复，请重新选择')
  // The default in the parameters stands in for undefined only; a memo of null becomes '' here.
  return { customers, certificates: fileList, memo: memo ?? '' }
}

function applied(world: World, form: Partial<Form>, by: Account, at = Date.now()) {
  const id = world.nextId()
  const order: CustomerOrder = {
    ...checked(world, form),
    id,
    orderNo: `TC${getDate(at, 'date').replaceAll('-', '')}${id}`,
    applyUserId: by.userId,
    applyUserName: by.name,
    agentName: company,
    applyTime: at,
    orderState: toAudit,
    processOut: [],
  }
  step(order, 'apply', someone(by), { memo: order.memo, at })
  return order
}

export function submit({ world, account, body }: Call) {
  if (!body.id) return void customerOrders(world).unshift(applied(world, body, account))
  const order = life.allow(world, find(world, body.id), account, 'modifySubmitButton')
  // checked finishes before anything is assigned, so a refused form leaves the order untouched.
  // orderNo, applicant and applyTime remain those of the first application, and the step below
  // sends it to the head once more.
  Object.assign(order, checked(world, body))
  step(order, 'apply', someone(account), { memo: order.memo })
}

export function confirm(order: CustomerOrder, by: Account, memo = '', at = Date.now()) {
  step(order, 'confirm', someone(by), { memo, at })
  order.finishTime = at
}
export function cancel(order: CustomerOrder, by: Account, memo: string, at = Date.now()) {
  step(order, 'cancel', someone(by), { memo, at })
  order.cancelTime = at
}

export const find = (world: World, id: unknown) => customerOrders(world).find(order => order.id === Number(id))

/** Several sites stand in one field; only a single one has its terms in the list. */
export function customerRow(world: World, order: CustomerOrder, account: Account) {
  const { customers } = order
  // With several sites, only is undefined, and the three fields below become null instead of
  // showing the terms of one of them.
  const [only] = customers.length === 1 ? customers : []
  return {
    ...order,
    ...{ customers: undefined, certificates: undefined, processOut: undefined },
    districtName: customers.map(({ districtName }) => districtName).join('/'),
    propertyName: customers.map(({ propertyName }) => propertyName).join('/'),
    marketingMethod: only?.marketingMethod ?? null,
    deductMethod: only?.deductMethod ?? null,
    deductProportion: only?.deductProportion ?? null,
    scheduleUserName: life.waitingFor(world, order),
    ...life.flags(world, order, account),
  }
}

/** What bills may claim commission on. */
export const validTerms = (world: World) =>
  customerOrders(world)
    .filter(({ orderState }) => orderState === done)
    .flatMap(({ customers }) => customers)
/**
 * Terms whose order is not done are not found, even if their id exists, and priced then refuses
 * the claim.
 */
export const termsBy = (world: World, marketingCustomerId: unknown) =>
  validTerms(world).find(terms => terms.marketingCustomerId === Number(marketingCustomerId))

/** The newest first: one in each state, and enough that are done to fill a second page. */
export const customerOrders = records('customerOrders', (world): CustomerOrder[] => {
  const { manager, saler, head, finance } = cast(world)
  const day = 86_400_000
  const goods: PaidGood[] = [
    { spuName: '大卷厕纸', spuNo: 'SPU-700g×12', moneyOrRate: '2.50' },
    { spuName: '智慧分纸机器人', spuNo: 'SPU-FZ-200', moneyOrRate: '35.00' },
  ]
  const termsFor = (districtId: number, nth: number): Partial<Agreed> => {
    // The method goes by thirds and the deduction by halves: 4 gives method 1 with 6 per cent
    // kept, 5 gives method 2 with 20 yuan kept.
    const marketingMethod = ([0, 1, 2] as const)[nth % 3]
    return {
      districtId,
      marketingMethod,
      marketingProportion: marketingMethod ? '5.50' : null,
      deductMethod: nth % 2 ? 1 : 0,
      deductProportion: nth % 2 ? '20.00' : '6.00',
      spuDetails: marketingMethod ? [] : goods,
    }
  }
  const states = [toAudit, toConfirm, rejected, cancelled]
  return Array.from({ length: 16 }, (_, nth) => {
    const at = Date.now() - (nth + 1) * day
    const by = nth % 2 ? manager : saler
    // States are listed for nth 0 to 3, so twelve of the sixteen are done. Of these, nth 4 to 6
    // are for site 101 and reach termsFor as 6 to 8, which gives that site methods 0, 1 and 2.
    const state = states[nth] ?? done
    // The first site has terms for everything.
    const ids = nth === 0 ? [105, 106] : [nth < 7 && nth > 3 ? 101 : 100 + nth]
    const order = applied(
      world,
      {
        marketingCustomers: ids.map(id => termsFor(id, nth + 2)),
        fileList: nth % 3 ? [] : [samplePicture(world, '协议')],
        memo: nth % 2 ? '按年度框架协议执行' : '',
      },
      by,
      at,
    )
    const later = (hours: number) => at + hours * 3_600_000
    if (state === rejected) step(order, 'reject', someone(head), { at: later(1), memo: '扣除费率与协议不符' })
    if (state === cancelled) cancel(order, by, '客户已终止合作', later(1))
    // Done orders go through toConfirm as well, so pass comes an hour after the application and
    // confirm an hour after that.
    if (state === toConfirm || state === done) step(order, 'pass', someone(head), { at: later(1) })
    if (state === done) confirm(order, finance, '', later(2))
    return order
  })
})
