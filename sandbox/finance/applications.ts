// Applications for invoices. Sales staff ask for them, the head of their department and the finance staff decide, and the
// office issues the invoice.
import { getDate } from '../../src/utils/dates'
import { lifeOf, type LogEntry } from '../life'
import { centsOf, total, yuan } from '../money'
import { accounts, type Account } from '../people/accounts'
import { namesOf } from '../people/staff'
import { refuse, type Call } from '../server'
import { records, type World } from '../world'
import { customerOf, invoiceCustomers, isOpen, lineRow, salesTo, type InvoiceCustomer } from './customers'
import { salers, sales, type Sale } from './sales'
import { invoiceItems, titlesFor } from './titles'
import { workflowOf } from './workflows'

const [toAudit, toConfirm, issuing, issued, rejected, cancelled] = [0, 1, 2, 3, 4, 5]

type Line = ReturnType<typeof lineRow> & Record<string, unknown>
const titleFields = [
  'invoiceName',
  'identificationNumber',
  'accountName',
  'accountBank',
  'accountNo',
  'invoiceContact',
  'invoiceAddress',
] as const

/**
 * Holds copies of the sale lines it asks for, while the lines in the books carry the marks:
 * applied with this application's id, and invoicedAt once issue has run. Both sides meet by line
 * id through linesOf, so a step that ends an application must change the books too, as cancel and
 * issue do.
 */
export interface Application extends Record<(typeof titleFields)[number], string> {
  id: number
  applyOrderNo: string
  customerId: number
  orderType: 0 | 1
  jinideName: string
  agentId: number
  invoiceDate: string
  invoiceType: 0 | 1
  memo: string
  details: Line[]
  receivableNoS: string[]
  mallOrderNos: string[]
  applyUserId: number
  applyUserName: string
  applyDate: number
  applyState: number
  handleDate?: number
  invoicingDate?: number
  processOut: LogEntry[]
}

/**
 * Takes the title fields alone from whatever it is given, so other keys of a request body do not
 * slip through. A missing or null field becomes an empty text.
 */
const titleOf = (from: Partial<Record<string, unknown>>) =>
  Object.fromEntries(titleFields.map(name => [name, from[name] ?? ''])) as Pick<
    Application,
    (typeof titleFields)[number]
  >

const heads = [5]

/**
 * The applicant can cancel until finance has confirmed, and again after a rejection, but can
 * resubmit only after a rejection. None of these buttons is meant for an application that has
 * reached issuing. An agent without a workflow has no finance staff here. Unlike the other steps,
 * copy names no new state.
 */
export const life = lifeOf({
  state: 'applyState',
  log: (application: Application) => application.processOut,
  people: (world, { applyUserId, applyUserName, agentId }) => ({
    applicant: [{ userId: applyUserId, userName: applyUserName }],
    head: accounts(world)
      .filter(({ userId }) => heads.includes(userId))
      .map(({ userId, name }) => ({ userId, userName: name })),
    finance: workflowOf(world, agentId)?.financeUser ?? [],
  }),
  rights: {
    auditButton: ['head', toAudit],
    invoiceConfirmButton: ['finance', toConfirm],
    cancelButton: ['applicant', toAudit, toConfirm, rejected],
    modifySubmitButton: ['applicant', rejected],
  },
  optional: ['cancelButton'],
  steps: {
    apply: [0, toAudit],
    pass: [1, toConfirm],
    confirm: [2, issuing],
    issue: [3, issued],
    reject: [5, rejected],
    cancel: [6, cancelled],
    resubmit: [7, toAudit],
    copy: [8],
  },
})
const { step } = life

const linesOf = (world: World, { details }: Application) => {
  const ids = details.map(({ id }) => id)
  return sales(world)
    .flatMap(({ lines }) => lines)
    .filter(({ id }) => ids.includes(id))
}

/** Without a head of department who has to decide, it is the finance staff's turn at once. */
function begin(world: World, application: Application, name: 'apply' | 'resubmit', by: Account, at?: number) {
  step(application, name, { userId: by.userId, userName: by.name }, { memo: application.memo, at })
  // Comes after step, whose table sends apply and resubmit to toAudit and would undo it. An agent
  // without any workflow skips the head of department as well.
  if (!workflowOf(world, application.agentId)?.departAuditSwitch) application.applyState = toConfirm
}

/** The office writes the invoice and sends it as a file. */
export function issue(world: World, application: Application, at = Date.now()) {
  // Whatever is not waiting for its invoice is left alone, so a second call neither logs again nor
  // moves the date.
  if (application.applyState !== issuing) return
  const name = `电子发票${application.applyOrderNo}.pdf`
  step(
    application,
    'issue',
    { userName: '冯财务' },
    { at, invoiceUrl: [{ name, url: `https://invoices.example/${name}` }] },
  )
  application.invoicingDate = at
  for (const line of linesOf(world, application)) Object.assign(line, { applied: undefined, invoicedAt: at })
}

export function confirm(
  world: World,
  application: Application,
  by: { userId: number; name: string },
  memo = '',
  at = Date.now(),
) {
  step(application, 'confirm', { userId: by.userId, userName: by.name }, { memo, at })
  application.handleDate = at
  const copied = workflowOf(world, application.agentId)?.duplicateUser ?? []
  const userIds = copied.map(({ userId }) => userId)
  if (copied.length) step(application, 'copy', { userName: namesOf(copied) }, { at, userIds })
}

export function cancel(world: World, application: Application, by: Account, memo: string, at = Date.now()) {
  step(application, 'cancel', { userId: by.userId, userName: by.name }, { memo, at })
  // With step alone the lines would stay bound to a cancelled application.
  for (const line of linesOf(world, application)) line.applied = undefined
}

/** Whether the books allow an invoice in another name than the customer's. */
export const mayBeTransferred = (world: World, orderNos: readonly string[]) =>
  sales(world)
    .filter(({ orderNo }) => orderNos.includes(orderNo))
    .every(({ transferred }) => transferred)

/** What an application says of its invoice, checked as the office would. */
function checked(world: World, customer: InvoiceCustomer, body: Call['body'], found: Line[], orderNos: string[]) {
  if (!/^\d{4}-\d\d-\d\d$/.test(body.invoiceDate)) refuse('请选择发票日期')
  if (![0, 1].includes(body.invoiceType)) refuse('请选择开票类别')
  if (!body.invoiceName || !body.identificationNumber) refuse('请补充完整开票信息')
  if (body.invoiceName !== customer.jinideName && !mayBeTransferred(world, orderNos)) refuse('应收单尚未转销')
  const given = body.details as Line[]
  if (!given.every(({ makeInvoiceNameId }) => makeInvoiceNameId)) refuse('开票明细中的开票物品名称不能为空')
  // Prices and counts are those of the books, whatever the phone says.
  const named = found.map(line => {
    // Each line in found needs a partner with the same id in body.details, or taking the names
    // from it fails. apply ensures this by choosing the lines by those ids.
    const { makeInvoiceNameId, makeInvoiceName, makeInvoiceNormsId, makeInvoiceNorms } = given.find(
      ({ id }) => id === line.id,
    )!
    return { ...line, makeInvoiceNameId, makeInvoiceName, makeInvoiceNormsId, makeInvoiceNorms }
  })
  // Adding up in whole cents keeps the comparison exact: 0.10 and 0.20 make 30 cents, whereas
  // plain decimals would give 0.30000000000000004. The phone has to send its sum in the very form
  // that yuan gives.
  const money = total(named, ({ taxTotalPrice }) => centsOf(taxTotalPrice))
  if (body.invoiceCount !== named.length || body.invoiceMoney !== yuan(money)) refuse('开票金额与应收单不符')
  return {
    ...titleOf(body),
    invoiceDate: body.invoiceDate as string,
    invoiceType: body.invoiceType as 0 | 1,
    memo: (body.memo ?? '') as string,
    details: named,
  }
}

/**
 * Changes nothing until all checks have passed: the lines are marked and the application is listed
 * only after checked has returned, so a refused request leaves the books as they were.
 */
export function apply({ world, account, body }: Call) {
  const customer = customerOf(world, body.customerId) ?? refuse('客户不存在')
  if (!customer.jinideName) refuse('请录入客户名称')
  const asked = salesTo(world, customer).filter(({ receivableNo }) => body.receivableNoS?.includes(receivableNo))
  const ids = (body.details as Line[]).map(({ id }) => id)
  const lines = asked.flatMap(({ lines }) => lines).filter(line => ids.includes(line.id) && isOpen(line))
  // A line that is unknown, not open or named twice makes the counts differ: ids 7, 7 and 8 are
  // three but find only two lines. One such id refuses the whole request.
  if (!ids.length || lines.length !== ids.length) refuse('应收单已申请开票，请重新选择')
  const orderNos = asked.map(({ orderNo }) => orderNo)
  const form = checked(world, customer, body, lines.map(lineRow), orderNos)
  const application = applied(world, customer, asked, form, account)
  for (const line of lines) line.applied = application.id
  applications(world).unshift(application)
}

/**
 * Makes the application and its first log entry, but leaves marking the lines and listing it to
 * the callers. asked must not be empty, as the first sale's agent decides the workflow for all of
 * them, and the customer needs a jinideName. The order number is KP, the day without dashes and
 * the id.
 */
function applied(
  world: World,
  { id: customerId, orderType, jinideName }: InvoiceCustomer,
  asked: Sale[],
  form: Pick<Application, (typeof titleFields)[number] | 'invoiceDate' | 'invoiceType' | 'memo' | 'details'>,
  by: Account,
  at = Date.now(),
) {
  const id = world.nextId()
  const application: Application = {
    ...form,
    id,
    applyOrderNo: `KP${getDate(at, 'date').replaceAll('-', '')}${id}`,
    customerId,
    orderType,
    jinideName: jinideName!,
    agentId: asked[0].saler.agentId,
    receivableNoS: asked.map(({ receivableNo }) => receivableNo),
    mallOrderNos: asked.map(({ orderNo }) => orderNo),
    applyUserId: by.userId,
    applyUserName: by.name,
    applyDate: at,
    applyState: toAudit,
    processOut: [],
  }
  begin(world, application, 'apply', by, at)
  return application
}

export function resubmit({ world, account, body }: Call) {
  const application = life.allow(world, find(world, body.id), account, 'modifySubmitButton')
  const customer = customerOf(world, application.customerId)!
  // Lines and order numbers come from the application itself, so a new try can change the title,
  // date, type, memo and item names but not what is invoiced. A refusal in checked leaves it
  // unchanged. begin has to follow, because it logs the new memo.
  Object.assign(application, checked(world, customer, body, application.details, application.mallOrderNos))
  begin(world, application, 'resubmit', account)
}

export const find = (world: World, id: unknown) => applications(world).find(one => one.id === Number(id))

/** The books, with what the first applications have asked for. */
export function bookedSales(world: World) {
  // Called only for its effect: building the first applications marks their lines in sales. Read
  // before that, the books would show those lines without these marks.
  applications(world)
  return sales(world)
}

/** Sales staff see their own. */
export const seenBy = (world: World, { userId }: Account) =>
  salers(world).some(saler => saler.userId === userId)
    ? applications(world).filter(({ applyUserId }) => applyUserId === userId)
    : applications(world)

export const applicationsDue = (world: World, account: Account) =>
  seenBy(world, account).filter(application => life.isDue(world, application, account)).length

const sums = ({ details, receivableNoS }: Application) => ({
  invoiceCount: details.length,
  invoiceMoney: yuan(total(details, ({ taxTotalPrice }) => centsOf(taxTotalPrice))),
  receivableCount: receivableNoS.length,
})
export function applicationRow(world: World, application: Application, account: Account) {
  const { channelNo, customerName, agentName, superAgentName } = customerOf(world, application.customerId)!
  // Later spreads win: details and processOut are blanked after the whole application has been
  // copied in, and JSON leaves such keys out, which keeps the lists short. applicationDetail keeps
  // both.
  return {
    ...application,
    ...{ details: undefined, processOut: undefined },
    ...{ channelNo, agentName, superAgentName },
    ...sums(application),
    custerName: application.jinideName,
    propertyName: customerName,
    scheduleUserName: life.waitingFor(world, application),
    ...life.flags(world, application, account),
  }
}
export const applicationDetail = (application: Application) => ({ ...application, ...sums(application) })

/** The newest first: one in each state, and enough that are done to fill a second page. */
export const applications = records('applications', (world): Application[] => {
  // These two go by position, the third and the fifth account, so reordering the accounts changes
  // who acts here. The next two go by userId.
  const [, , manager, , head] = accounts(world)
  const saler = accounts(world).find(({ userId }) => userId === 18)!
  const finance = accounts(world).find(({ userId }) => userId === 10)!
  const day = 86_400_000
  const [name] = invoiceItems(world)
  // Customers without a sale or a title are dropped, since the first of each is used below without
  // a check.
  const customers = invoiceCustomers(world).filter(
    customer => customer.id !== 3101 && salesTo(world, customer).length && titlesFor(world, customer.id, 0).length,
  )
  const states = [toAudit, toConfirm, rejected, issuing, issued, cancelled]
  return customers.slice(0, 14).map((customer, nth) => {
    // The first six customers get one state each and the rest are issued, so 14 customers make
    // nine issued applications.
    const state = states[nth] ?? issued
    const [sale] = salesTo(world, customer)
    const [title] = titlesFor(world, customer.id, 0)
    // From 1 to 14 days ago, so the list is newest first without sorting, and the hours added
    // below still lie in the past.
    const at = Date.now() - (nth + 1) * day
    const details = sale.lines.map(line => ({
      ...lineRow(line),
      makeInvoiceNameId: name.key,
      makeInvoiceName: name.value,
    }))
    const form = {
      ...titleOf({ ...title }),
      invoiceDate: getDate(at, 'date'),
      invoiceType: 0 as const,
      memo: nth % 2 ? '请尽快开具' : '',
      details,
    }
    const by = nth % 2 ? saler : manager
    const application = applied(world, customer, [sale], form, by, at)
    // Has to come before cancel and issue, which set these marks anew.
    for (const line of sale.lines) Object.assign(line, { applied: application.id, invoicedAt: undefined })
    const as = ({ userId, name }: Account) => ({ userId, userName: name })
    if (state === rejected) step(application, 'reject', as(head), { at: at + 3_600_000, memo: '开票名称有误，请核对' })
    if (state === cancelled) cancel(world, application, by, '客户暂不需要发票', at + 3_600_000)
    // Passed after one hour, confirmed after two, issued after three. The order counts, since
    // issue does nothing until confirm has led to issuing.
    if ([toConfirm, issuing, issued].includes(state)) step(application, 'pass', as(head), { at: at + 3_600_000 })
    if ([issuing, issued].includes(state)) confirm(world, application, finance, '', at + 7_200_000)
    if (state === issued) issue(world, application, at + 10_800_000)
    return application
  })
})
