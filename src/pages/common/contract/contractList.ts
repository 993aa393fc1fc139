// The list of contracts, with its filters and its search.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { anyDay, dateOptions, lastMonth, ownDays, today } from '@/components/filters/filters'
import type { RecordKind } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { audited, contractTypes, expired, rejected, stopped, valid, type Contract } from './contract'
import ContractItem from './ContractItem.vue'

const { pageList } = service.contract

/**
 * The tabs send the state numbers of the contract module, with -1 for all of them, and the type
 * filter sends positions in contractTypes, with an empty string for all. The satisfies clause
 * checks the object against RecordKind but keeps its own narrower type.
 */
export const contracts = {
  id: 'id',
  title: '合同管理',
  add: { label: '+ 新增合同', open: () => openPage('/pages/common/contract/children/addContract') },
  // The blank keyword comes after the spread, so it replaces one that the query may carry.
  list: query => post(pageList, { ...query, keyword: '' }),
  tabs: {
    field: 'tab',
    choices: [
      ['全部', -1],
      ['待审', audited],
      ['驳回', rejected],
      ['正常', valid],
      ['过期', expired],
      ['终止', stopped],
    ],
  },
  filters: [
    {
      title: '日期类型',
      field: 'dateType',
      choices: [
        ['创建日期', 0],
        ['合同日期', 1],
      ],
    },
    {
      title: '合同类型',
      field: 'contractType',
      choices: [['全部', ''], ...contractTypes.map((name, type) => [name, type] as const)],
    },
    {
      title: '日期',
      start: 'beginDate',
      end: 'endDate',
      options: [anyDay, today, lastMonth, ownDays].map(option => dateOptions[option]),
      later: true,
    },
  ],
  search: {
    hint: '合同名称\\公司名称\\物业名称\\客户名称\\创建人\\销售人员\\合同编号搜索',
    entry: '搜索',
    open: () => openPage('/pages/common/contract/children/searchContract'),
    history: 'contractSearchHistory',
    // Tab -1 searches contracts in every state. None of the list's filters are passed on, so a
    // search finds contracts outside the chosen dates or type too.
    load: (keyword, page) => post(pageList, { tab: -1, keyword, page, rows: 20 }),
  },
  card: ContractItem,
} satisfies RecordKind<Contract>
