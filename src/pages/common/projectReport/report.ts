// Projects that dealers pursue: filed with the company, so that nobody else is given them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { withoutEmpty } from '@/components/filters/filters'
import type { Badge, RecordKind } from '@/components/records/kind'
import { recordPages } from '@/components/records/recordPages'
import { asking } from '@/composables/asking'
import { openPage } from '@/framework/pages'
import { getDate, type DateValue } from '@/utils'

export interface ReportRow {
  id: number
  reportNo: string
  agentId?: number
  applyUserName: string
  applyAgentName: string
  districtName: string
  preconfirmDate?: string
  createTime?: DateValue
  finishDate?: DateValue
  orderState: number
  /**
   * Named as flags by the two actions below, which open the audit and the distribution.
   */
  isAudit?: boolean
  isDistribute?: boolean
}

/** Somebody who may decide on a project. */
export interface AuditUser {
  id: number | string
  name: string
  mobile?: string
  companyName?: string
}

/**
 * The badges, the tabs and the rows all take their numbers from these constants, so a changed
 * number has to be changed only here.
 */
const [waiting, audited, passed, refused] = [0, 1, 2, 3]
/**
 * State 2 reads 已完成 on a card but 已通过 on its tab; both mean the same `passed`.
 */
const states: Record<number, Badge> = {
  [waiting]: { label: '待确认' },
  [audited]: { label: '审核中' },
  [passed]: { label: '已完成', tone: 'ok' },
  [refused]: { label: '未通过', tone: 'bad' },
}

const folder = '/pages/common/projectReport'
/**
 * Openers made by this take an optional second argument that picks what the page is given: the
 * detail gets `reportNo`, the distribution `id` and `agentId`, while the audit passes no picker.
 */
const to = recordPages<ReportRow>('districtName', 'reportNo')
/**
 * Answers with a list of people, not with a single one.
 */
export const pickAuditUser = asking<AuditUser[]>(`${folder}/userList`, {
  event: 'updatedAuditUsers',
  key: 'checkedAuditUsers',
})

const { districtReportListByPage } = service.districtReportPre

export const projectReport: RecordKind<ReportRow> = {
  id: 'id',
  title: '项目报备',
  add: { label: '+项目报备申请', open: () => openPage(`${folder}/addReport`) },
  // The tab 全部 stands for null here, not for a number as the other tabs do, and the query goes
  // through `withoutEmpty` before it is sent.
  list: query => post(districtReportListByPage, withoutEmpty(query)),
  tabs: {
    field: 'orderState',
    choices: [
      ['全部', null],
      ['待确认', waiting],
      ['审核中', audited],
      ['未通过', refused],
      ['已通过', passed],
    ],
  },
  filters: [
    { title: '申请日期', start: 'startCreateDate', end: 'endCreateDate' },
    { title: '完成日期', start: 'startModifyTime', end: 'endModifyTime' },
  ],
  search: {
    hint: '项目名称\\申请人\\申请单号搜索',
    open: () => openPage(`${folder}/reportSearch`),
    history: 'reportlist',
    // Sends nothing but the text, the page and its size of 20, so neither the open tab nor the
    // date ranges limit what is found.
    load: (queryStr, page) => post(districtReportListByPage, { queryStr, page, rows: 20 }),
  },
  head: report => ({ name: report.applyUserName, about: [report.applyAgentName] }),
  // The finishing date is a row only for a project that has passed or been refused; in states 0
  // and 1 the entry is `false`.
  rows: report => [
    ['申请单号', report.reportNo],
    ['项目名称', report.districtName],
    ['预计成交日期', report.preconfirmDate],
    ['申请时间', getDate(report.createTime)],
    [passed, refused].includes(report.orderState) && ['完成时间', getDate(report.finishDate)],
  ],
  badge: report => states[report.orderState],
  open: to(`${folder}/reportDetail`, ({ reportNo }) => ({ reportNo })),
  actions: [
    { flag: 'isAudit', label: '审核', tone: 'info', open: to(`${folder}/reportAudit`) },
    {
      flag: 'isDistribute',
      label: '分发',
      open: to(`${folder}/reportConfirm`, ({ id, agentId }) => ({ id, agentId })),
    },
  ],
}
