// The orders of a customer's site, with what was paid and invoiced of each in a month.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Query } from '@/components/filters/filters'
import NumberRange from '@/components/filters/NumberRange.vue'
import type { RecordKind } from '@/components/records/kind'
import { rowsIn } from '@/composables/useRows'
import { openPage } from '@/framework/pages'
import { fomatMoneyStyle, getDate, type DateValue } from '@/utils'

type Amount = number | string | null
/**
 * Rows are read as the servers send them, so each name must match theirs letter for letter. Only
 * the order number is sure to be there after `ask`.
 */
interface OrderRow {
  orderNo: string
  userName?: string
  orderTime?: DateValue
  totalReceivableAmount?: Amount
  totalOrderAmount?: Amount
  totalRepaymentAmount?: Amount
  unpayAmout?: Amount
  invoiceAmount?: Amount
  uninvoiceAmount?: Amount
  overdueTime?: DateValue
  overdueDays?: number
  totalDays?: number
  payTime?: DateValue
}

/** The site, whose customer it is, and the month; for some also one of its bills. */
export interface SiteKey {
  salerUserId: string
  period: string
  propertyId: string
  districtId: string
  billNo?: string
}

const { salerRepaymentCustomerOrderPage } = service.salerRepayment
/**
 * Both the list and the search go through here, so neither gets a row without a number. The rows
 * are replaced inside the reply, which keeps its envelope for the caller; a reply without data
 * passes unchanged.
 */
async function ask(query: Query) {
  const reply = await post<Envelope<{ rows: OrderRow[] }>>(salerRepaymentCustomerOrderPage, query)
  const { data } = reply.data
  // Without a number a row stands for no order.
  if (data?.rows) data.rows = rowsIn(data.rows).filter(({ orderNo }) => orderNo)
  // After the filter a page can hold fewer rows than the 20 that a search asks for.
  return reply
}
const both = (one?: Amount, other?: Amount) => `${fomatMoneyStyle(one)} / ${fomatMoneyStyle(other)}`

/**
 * `site` goes into the search alone; the list sends just the query it is given.
 */
export const orders = (site: Partial<SiteKey>) =>
  ({
    id: 'orderNo',
    title: '回款目标明细',
    list: ask,
    filters: [
      { title: '订单金额', widget: NumberRange, all: { startTotalOrderAmount: null, endTotalOrderAmount: null } },
      {
        title: '应回款金额',
        widget: NumberRange,
        all: { startTotalReceivableAmount: null, endTotalReceivableAmount: null },
      },
      {
        title: '超期天数',
        widget: NumberRange,
        all: { startOverdueDays: null, endOverdueDays: null },
        hints: ['最小天数', '最大天数'],
      },
      {
        title: '开票状态',
        field: 'orderInvoiceState',
        choices: [
          ['全部', ''],
          ['未开票', '0'],
          ['部分开票', '1'],
          ['全部开票', '2'],
        ],
      },
      {
        title: '超期状态',
        field: 'overdueStatus',
        choices: [
          ['全部', ''],
          ['未超期', '0'],
          ['已超期', '1'],
        ],
      },
    ],
    search: {
      hint: '下单人员\\预下单人员\\订单编号搜索',
      // Hands on a copy of the site, which a search needs to stay within it.
      open: () => openPage('/pages/common/paymentManage/collectionManage/collectionTargetDetailSearch', { ...site }),
      history: 'accounttargetDetails',
      // The site is spread first, so it cannot override the word or the page. What was chosen in
      // the filters above is not sent along.
      load: (queryStr, page) => ask({ ...site, queryStr, page, rows: 20, applyState: -1, orderType: -1 }),
    },
    // A missing name leaves nothing after the label instead of 'undefined'.
    head: ({ orderNo, userName, orderTime }) => ({
      name: `订单编号：${orderNo}`,
      about: [`下单人员：${userName ?? ''}`, `下单时间：${getDate(orderTime)}`],
    }),
    // Unknown days stay empty rather than 0: without a count of late days, a term of 30 reads ' /
    // 30'. The payment time takes two lines, the date above the hour, and a dash stands where
    // there is none.
    rows: order => [
      ['实际账期应回款/订单总金额', both(order.totalReceivableAmount, order.totalOrderAmount)],
      ['本月已回款/剩余未回款', both(order.totalRepaymentAmount, order.unpayAmout)],
      ['本月已开票/剩余未开票', both(order.invoiceAmount, order.uninvoiceAmount)],
      ['最晚应回款日期', getDate(order.overdueTime, 'date')],
      ['超期天数/回款周期', `${order.overdueDays ?? ''} / ${order.totalDays ?? ''}`],
      ['回款时间', order.payTime ? `${getDate(order.payTime, 'date')}\n${getDate(order.payTime, 'h:m:s')}` : '-'],
    ],
    open: ({ orderNo }) => openPage('/pages/common/order/orderDetails', { orderNo }),
  }) satisfies RecordKind<OrderRow>
