// What commission has come to, site by site.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Query } from '@/components/filters/filters'
import NumberRange from '@/components/filters/NumberRange.vue'
import type { RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { getDate, type DateValue } from '@/utils'
import { billStates } from '../expenses/expense'

export interface SiteTotal {
  districtId: number
  districtName: string
  saleUserName?: string
  marketingCount?: number
  mallOrderActualAmount?: number | string
  lastAmount?: number | string
  createTime?: DateValue
}
/**
 * Sums over everything the query matches, where SiteTotal has the figures of a single site.
 */
export interface Totals {
  marketingCustomerCount?: number
  marketingCount?: number
  mallOrderActualAmount?: number | string
}

/** Amounts are typed as texts; what reads as no number stays as it is. */
const amount = (typed: unknown) => (typed === '' || Number.isNaN(Number(typed)) ? typed : Number(typed))
/**
 * Converts the range only if the query has costMin; other queries pass through untouched. Both
 * ends are converted together: "100" and an empty text become 100 and an empty text, so an open
 * end stays open. The result is a copy, and the caller's query keeps the texts as typed.
 */
const asked = (query: Query) =>
  'costMin' in query ? { ...query, costMin: amount(query.costMin), costMax: amount(query.costMax) } : query

const { pageList, summary } = service.marketingBill
/**
 * Runs the query through the same conversion as the list, so that the summary and the pages are
 * asked with equal amounts.
 */
export const fetchTotals = (query: Query) => post<Envelope<Totals | null>>(summary, asked(query))

/**
 * Keys of billStates: 2 is being paid and 3 is finished. They are the states named in several
 * below.
 */
const [toPay, paid] = [2, 3]

export const siteTotals = {
  id: 'districtId',
  title: '汇总',
  // The name is emptied before the range is converted; the order of the two does not matter, as
  // asked only touches the two costs.
  list: query => post(pageList, asked({ ...query, name: '' })),
  filters: [
    { title: '查询日期', start: 'createTimeStart', end: 'createTimeEnd' },
    { title: '提成金额', widget: NumberRange, all: { costMin: '', costMax: '' }, between: '-' },
    {
      title: '单据状态',
      field: 'orderStateS',
      choices: [-1, 0, 1, 2, 3, 4].map(state => [billStates[state].label, state] as const),
      several: [toPay, paid],
    },
  ],
  search: {
    open: () => openPage('/pages/common/marketingExpenses/total/searchDistrict'),
    hint: '公司名称\\站点名称\\销售人员搜索',
    history: 'districtOrders',
    // Sends neither dates, amounts nor states, so a search covers sites that the filters of the
    // list would leave out. Without a range there is nothing for asked to convert.
    load: (name, page) => post(pageList, { name, page, rows: 20 }),
  },
  // The fallbacks keep the word "undefined" out of the texts when a name is absent; the label then
  // stands alone.
  head: row => ({ name: `站点名称：${row.districtName ?? ''}`, about: [`销售人员：${row.saleUserName ?? ''}`] }),
  rows: row => [
    ['累用提报次数', row.marketingCount],
    ['累计提成(元)：', row.mallOrderActualAmount],
    ['最近提成(元)：', row.lastAmount],
    ['最近提报时间：', getDate(row.createTime)],
  ],
} satisfies RecordKind<SiteTotal>
