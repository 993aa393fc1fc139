// Projects that dealers file: handed out by the dispatcher, decided on by whom they are given.
import { agents } from '../people/agents'
import { accounts, type Account } from '../people/accounts'
import { refuse, type Call } from '../server'
import { areaOf } from '../sites/areas'
import { records, type World } from '../world'

/**
 * Keeps project reports on their way from filing through handing out to a decision. fileReport
 * puts a new one at the head of the store in state 0, and the samples cover the four states.
 * reportsOf says who sees a report, withRights what the user may do to it at present, and
 * reportFor combines both before a report is changed. orderState drives those rights, while
 * processList records how the report got there.
 */
interface Step {
  /** 0 filed, 1 handed out, 2 passed, 3 refused. */
  operationTheme: 0 | 1 | 2 | 3
  operationTime: number
  userName: string
  memo: string
}
export interface ProjectReport {
  id: number
  reportNo: string
  agentId: number
  /** None when a partner without an account has filed it. */
  applyUserId?: number
  applyAgentName: string
  applyUserName: string
  applyMobile: string
  districtName: string
  contactUserName: string
  contactMobile: string
  /**
   * Text as YYYY-MM-DD, whereas createTime and finishDate are milliseconds.
   */
  preconfirmDate: string
  preconfirmPercent: string
  province: string
  city: string
  contyseat: string
  address: string
  productMemo: string
  memo: string
  createTime: number
  finishDate?: number
  /** 0 to be handed out, 1 to be decided on, 2 passed, 3 refused. */
  orderState: 0 | 1 | 2 | 3
  /**
   * Empty until the report is handed out. From then on it decides who sees the report and who may
   * pass or refuse it.
   */
  auditUserId?: number
  processList: Step[]
}

/**
 * User ids. The dispatcher's counts for rights as well; the auditor's only fills the samples,
 * since live rights go by auditUserId.
 */
const [dispatcher, auditor] = [6, 5]
const day = 86_400_000

export const step = (
  operationTheme: Step['operationTheme'],
  userName: string,
  memo = '',
  operationTime = Date.now(),
) => ({
  operationTheme,
  operationTime,
  userName,
  memo,
})

/**
 * Eight names for fourteen samples: the first eight get 一期, and from the ninth on they start over
 * with 二期, so no two samples share a name.
 */
const places =
  '钱江新城综合体,西站枢纽商业,云栖会展中心,湖滨步行街,城北文体中心,南星桥客运站,奥体万象城,拱宸书院'.split(',')

export const projectReports = records('projectReports', (world): ProjectReport[] => {
  // Returns the whole account, not just its name. The users 3, 5, 6 and 18 must exist, or building
  // the samples fails.
  const nameOf = (id: number) => accounts(world).find(({ userId }) => userId === id)!
  return Array.from({ length: 14 }, (_, nth) => {
    const { userId, name, mobile } = nameOf(nth % 3 === 2 ? 18 : 3)
    // The states take turns: the sample with nth at 6 gets 2, so it has been filed, handed out and
    // passed.
    const orderState = ([0, 1, 2, 3] as const)[nth % 4]
    // The youngest sample is three days old, so handing out after one day and a decision after two
    // both lie in the past. Higher nth means older, which puts the newest first, as fileReport
    // does too.
    const createTime = Date.now() - (nth + 1) * 3 * day
    const at = (days: number) => createTime + days * day
    // The area calls its district countyseat but a report calls it contyseat, so it is taken out
    // here and put back under the other key.
    const { countyseat, ...area } = areaOf(nth % 3 ? '杭州市' : '上海市', nth)
    const id = world.nextId()
    return {
      id,
      reportNo: `BB2026${id}`,
      agentId: agents[0].id,
      applyUserId: userId,
      applyAgentName: agents[0].name,
      applyUserName: `${name[0]}经理`,
      applyMobile: mobile,
      districtName: `${places[nth % places.length]}${nth < places.length ? '一期' : '二期'}`,
      contactUserName: ['何主任', '陆经理', '顾女士'][nth % 3],
      contactMobile: String(13_600_002_000 + nth),
      preconfirmDate: new Date(createTime + 60 * day).toISOString().slice(0, 10),
      preconfirmPercent: `${50 + (nth % 5) * 10}%`,
      ...area,
      contyseat: countyseat,
      address: `江陵路 ${18 + nth} 号`,
      productMemo: `壁挂分纸机 ${20 + nth} 台\n大卷纸 ${100 + nth * 10} 箱`,
      memo: nth % 2 ? '客户希望先试用一个月' : '',
      createTime,
      finishDate: orderState > 1 ? at(2) : undefined,
      orderState,
      auditUserId: orderState ? auditor : undefined,
      processList: [
        step(0, name, '', createTime),
        ...(orderState ? [step(1, nameOf(dispatcher).name, '请尽快核实', at(1))] : []),
        ...(orderState === 2 ? [step(2, nameOf(auditor).name, '', at(2))] : []),
        ...(orderState === 3 ? [step(3, nameOf(auditor).name, '该项目已有其他合作商报备', at(2))] : []),
      ],
    }
  })
})

/** Administrators and the dispatcher see all, the others what they filed or are to decide on. */
export const reportsOf = (world: World, { userId, roleType, enterpriseType }: Account) =>
  enterpriseType !== 1
    ? refuse('您没有查看项目报备的权限')
    : projectReports(world).filter(
        report => roleType === 0 || userId === dispatcher || [report.applyUserId, report.auditUserId].includes(userId),
      )

/**
 * The rights are worked out for one user on a copy and not stored. They depend on different
 * states, so at most one of them is true, and neither once the report is decided.
 */
export const withRights = (report: ProjectReport, { userId }: Account) => ({
  ...report,
  isDistribute: report.orderState === 0 && userId === dispatcher,
  isAudit: report.orderState === 1 && userId === report.auditUserId,
})

/** The report in question, if the user may do this to it now. */
export function reportFor({ world, account, body }: Call, right: 'isAudit' | 'isDistribute') {
  const report = reportsOf(world, account).find(({ id }) => id === Number(body.id)) ?? refuse('项目报备不存在')
  // Hands back the stored report and not the copy with rights, so that changes made by the caller
  // last. A report that has moved on since the user's page was loaded is refused here.
  return withRights(report, account)[right] ? report : refuse('项目报备状态已变更')
}

/** What the form asks for; the first word of each is its name. */
export const fields = [
  ['applyAgentName', '申请者公司名称'],
  ['applyUserName', '申请者姓名及称谓'],
  ['applyMobile', '申请者联系手机', 'tel'],
  ['districtName', '终端客户项目完整名称'],
  ['contactUserName', '终端客户联系人及称谓'],
  ['contactMobile', '终端客户联系手机', 'tel'],
  ['preconfirmDate', '终端客户预计成交日期', 'date'],
  ['preconfirmPercent', '预计项目成功比例'],
  ['province', '所在省份'],
  ['city', '所在城市'],
  ['contyseat', '所在区县'],
  ['address', '项目所在地详细地址'],
  ['productMemo', '预计合作产品（设备名称+耗材名称+数量+单位）'],
] as const

export function fileReport({ world, body }: Call) {
  // Finds the first gap in the order of the form; mere spaces count as empty. The memo isn't among
  // the fields and may stay blank.
  const missing = fields.find(([name]) => !String(body[name] ?? '').trim())
  if (missing) refuse(`请填写${missing[1]}`)
  const id = world.nextId()
  // Copies the listed fields only, so other keys in the body can't set things like orderState.
  const entered = Object.fromEntries(fields.map(([name]) => [name, String(body[name]).trim()]))
  // An unknown company name falls back to the first agent. A userId that is missing, 0 or no
  // number leaves applyUserId empty, and such a report is seen by administrators, the dispatcher
  // and later its auditor.
  projectReports(world).unshift({
    ...(entered as Pick<ProjectReport, (typeof fields)[number][0]>),
    memo: String(body.memo ?? ''),
    id,
    reportNo: `BB2026${id}`,
    agentId: agents.find(({ name }) => name === entered.applyAgentName)?.id ?? agents[0].id,
    applyUserId: Number(body.userId) || undefined,
    createTime: Date.now(),
    orderState: 0,
    processList: [step(0, entered.applyUserName)],
  })
}
