// Sales staff with what their customers were to repay in a month.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Query } from '@/components/filters/filters'
import type { RecordKind } from '@/components/records/kind'
import { rowsIn } from '@/composables/useRows'
import { openPage } from '@/framework/pages'
import SalerCard from './components/SalerCard.vue'
import { targets, type Targets } from './components/figures'

export interface Saler extends Targets {
  userId: number
  userName: string
  agentId?: number
  agentName?: string
}

const { salerRepaymentPage, salerRepaymentStatistics: url } = service.salerRepayment

/** The rows are those of the month asked for, whatever they say themselves. */
async function ask(query: Query) {
  const reply = await post<Envelope<{ rows: Saler[] }>>(salerRepaymentPage, query)
  for (const row of rowsIn(reply.data.data?.rows)) row.period = String(query.period)
  return reply
}

/** `found` is what a search asks for beside its word. */
export const salers = (found?: Query) =>
  ({
    id: 'userId',
    title: '回款管理',
    list: ask,
    search: {
      hint: '公司名称\\销售人员搜索',
      open: ({ period }) => openPage('/pages/common/paymentManage/collectionManage/collectionSearch', { period }),
      history: 'accountcollections',
      load: (queryStr, page) => ask({ ...found, queryStr, page, rows: 20 }),
    },
    card: SalerCard,
  }) satisfies RecordKind<Saler>

export const salerSums = { kind: targets, title: '回款目标数据汇总', url }
