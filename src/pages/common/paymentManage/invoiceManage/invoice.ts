// Applications for invoices as lists show them.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Badge, RecordKind } from '@/components/records/kind'
import { recordPages } from '@/components/records/recordPages'
import { openPage } from '@/framework/pages'
import { fomatMoneyStyle, getDate, type DateValue } from '@/utils'

/**
 * The optional names may be missing, and the card's head then prints an empty string after the
 * label.
 */
interface InvoiceRow {
  id: number
  applyOrderNo: string
  custerName?: string
  /** 1: a customer of the company's own; 0: of a dealer. */
  orderType: number
  /** "D": the dealer belongs to another. */
  channelNo?: string
  propertyName?: string
  agentName?: string
  superAgentName?: string
  invoiceName?: string
  invoiceMoney?: number | string
  applyUserName?: string
  applyDate?: DateValue
  scheduleUserName?: string
  applyState: number
  /**
   * These four are the flags that the entries of `actions` name, so a field renamed here has to be
   * renamed there too.
   */
  auditButton?: boolean
  invoiceConfirmButton?: boolean
  cancelButton?: boolean
  modifySubmitButton?: boolean
}

/**
 * Keyed by `applyState`. State 5 has no tab of its own, and state 3 reads 已开票 here but stands
 * under the tab 已结束.
 */
const states: Record<number, Badge> = {
  0: { label: '待审核' },
  1: { label: '待确认' },
  2: { label: '开票中' },
  3: { label: '已开票', tone: 'ok' },
  4: { label: '被驳回', tone: 'bad' },
  5: { label: '已取消', tone: 'bad' },
}

/**
 * The order of the tests matters: `channelNo` counts only once `orderType` is known not to be 1.
 * With `orderType` 0 and `channelNo` "D", agent A under B gives 渠道名称：A and 公司名称：B; with another
 * channel just 公司名称：A remains.
 */
function companies({ orderType, channelNo, propertyName, agentName, superAgentName }: InvoiceRow) {
  if (orderType === 1) return [`物业名称：${propertyName ?? ''}`, `公司名称：${agentName ?? ''}`]
  if (channelNo === 'D') return [`渠道名称：${agentName ?? ''}`, `公司名称：${superAgentName ?? ''}`]
  return [`公司名称：${agentName ?? ''}`]
}

const folder = '/pages/common/paymentManage/invoiceManage'
/**
 * The detail and all the actions open through this one maker, so they share the application's
 * number and the line with its amount.
 */
const to = recordPages<InvoiceRow>('applyOrderNo', ({ invoiceMoney }) => `开票金额 ¥${fomatMoneyStyle(invoiceMoney)}`)
const { invoiceApplyPageList } = service.invoice

/**
 * `satisfies` checks the object against `RecordKind` but keeps its own narrower type, which an
 * annotation would widen.
 */
export const invoice = {
  id: 'id',
  title: '开票管理',
  // `name` comes after the spread, so it replaces any `name` that the query brings along.
  list: query => post(invoiceApplyPageList, { ...query, name: '' }),
  tabs: {
    field: 'applyState',
    choices: [
      ['全部', -1],
      ['待审核', 0],
      ['被驳回', 4],
      ['待确认', 1],
      ['开票中', 2],
      ['已结束', 3],
    ],
  },
  filters: [
    {
      title: '客户分类',
      field: 'orderType',
      choices: [
        ['全部', -1],
        ['直营客户', 1],
        ['渠道客户', 0],
      ],
    },
    { title: '申请日期', start: 'applyDateStart', end: 'applyDateEnd' },
    { title: '确认办理日期', start: 'handleDateStart', end: 'handleDateEnd' },
    { title: '电子发票开具日期', start: 'invoicingDateStart', end: 'invoicingDateEnd' },
  ],
  search: {
    open: () => openPage(`${folder}/invoiceSearch`),
    hint: '公司名称\\销售人员\\物业\\客户名称\\开票名称搜索',
    history: 'accountInvoices',
    // Asks the same address as the list, but with -1 for state and customer kind, the value that
    // 全部 has in both choices. The tab, the kind and the dates chosen in the list therefore don't
    // narrow a search.
    load: (name, page) => post(invoiceApplyPageList, { name, page, rows: 20, applyState: -1, orderType: -1 }),
  },
  head: row => ({
    name: `客户名称：${row.custerName ?? ''}`,
    about: companies(row),
    sort: row.orderType === 1 ? '直营' : '渠道',
  }),
  // The last entry is a pair only while the application waits for somebody or was refused (0, 1,
  // 4); for state 3, say, it is `false`.
  rows: row => [
    ['申请单号', row.applyOrderNo],
    ['开票名称', row.invoiceName],
    ['开票金额', fomatMoneyStyle(row.invoiceMoney)],
    ['申请人员', row.applyUserName],
    ['申请时间', getDate(row.applyDate)],
    [0, 1, 4].includes(row.applyState) && ['待办人员', row.scheduleUserName],
  ],
  badge: row => states[row.applyState],
  open: to(`${folder}/invoiceDetail`),
  actions: [
    { flag: 'auditButton', label: '去审核', open: to(`${folder}/invoiceAudit`) },
    { flag: 'invoiceConfirmButton', label: '开票确认', open: to(`${folder}/invoiceConfirm`) },
    { flag: 'cancelButton', label: '取消', tone: 'bad', open: to(`${folder}/invoiceCancel`) },
    { flag: 'modifySubmitButton', label: '修改再提交', open: to(`${folder}/invoiceEdit`) },
  ],
} satisfies RecordKind<InvoiceRow>
