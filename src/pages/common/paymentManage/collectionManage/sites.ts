// The customers of a sales person, site by site, with what they owed in a month and have repaid.
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { Choices, Query } from '@/components/filters/filters'
import NumberRange from '@/components/filters/NumberRange.vue'
import type { RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import SiteCard from './components/SiteCard.vue'
import { receivables, type Receivables } from './components/figures'

export interface SiteRow extends Receivables {
  salerUserId: number
  districtId: number
  propertyId: number
  /** 0: it gets one bill a month. */
  paperSalesType?: number
  billType?: string
  customerName?: string
  propertyName?: string
  districtName?: string
  agentName?: string
}

const { salerRepaymentCustomerStatisticsPage, salerRepaymentCustomerStatistics: url } = service.salerRepayment

/** Whose they are, and of which month: `owner`. The servers name the terms of payment. */
export const sites = (owner: Query, terms: Choices = []) =>
  ({
    id: 'districtId',
    title: '回款目标汇总',
    list: query => post<Envelope<{ rows: SiteRow[] }>>(salerRepaymentCustomerStatisticsPage, query),
    filters: [
      {
        title: '应回款金额',
        widget: NumberRange,
        all: { startTotalReceivableAmount: '', endTotalReceivableAmount: '' },
      },
      { title: '回款账期', field: 'billType', choices: [['全部', ''], ...terms] },
      {
        title: '应回款筛选',
        field: 'overdueStatus',
        choices: [
          ['全部', ''],
          ['未超期及超期3月内', '0'],
          ['超期超3月', '1'],
        ],
      },
    ],
    search: {
      hint: '公司名称\\物业\\站点\\客户名称\\开票名称搜索',
      open: () => openPage('/pages/common/paymentManage/collectionManage/collectionTargetSearch', owner),
      history: 'accountcollectionTargets',
      load: (queryStr, page) => post(salerRepaymentCustomerStatisticsPage, { ...owner, queryStr, page, rows: 20 }),
    },
    card: SiteCard,
  }) satisfies RecordKind<SiteRow>

export const siteSums = { kind: receivables.ofAll, title: '应回款数据汇总', url }
