// Contracts with property companies: as lists show them, and what their parties may do.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { anyDay, dateOptions, lastMonth, ownDays, today } from '@/components/filters/filters'
import type { RecordKind, Tone } from '@/components/records/kind'
import { openPage } from '@/framework/pages'
import { fomatMoneyStyle, formatMoney } from '@/utils'
import ContractItem from './ContractItem.vue'

export interface ContractFile {
  fileId: number | string
  fileName: string
  fileUrl: string
}
export interface ContractStep {
  operationType: number
  operationTypeStr?: string
  userName?: string
  nodeName?: string
  remark?: string
  /** None: it is still to come. */
  operateTime?: string
}
export interface Contract {
  id: number | string
  contractNo?: string
  contractName?: string
  contractStatus: number
  contractStatusStr?: string
  contractType?: number | string | null
  contractTypeStr?: string
  contractAgentName?: string
  customerAgentId?: number | string | null
  customerAgentName?: string
  propertyId?: number | string | null
  propertyName?: string
  customerName?: string
  saleId?: number | string
  saleName?: string
  createId?: number | string
  createTime?: string
  startDate?: string
  endDate?: string
  amount?: number | string | null
  contact?: string
  expireRemind?: number | null
  remindDays?: number | string | null
  remindTime?: string
  todoFlag?: number
  todoUserNames?: string
  renewed?: number
  stopReason?: string
  files?: ContractFile[] | null
  records?: ContractStep[] | null
}

export const contractTypes = ['租赁', '售卖', '其他']
export const [audited, rejected, valid, expired, stopped] = [0, 1, 2, 3, 4]
export const stateTones: readonly (Tone | undefined)[] = [undefined, 'bad', 'ok', undefined, 'bad']

/** Two decimals; what is no number stays as it came. */
export const amountOf = ({ amount }: Contract) =>
  Number.isNaN(Number(amount ?? 0)) ? String(amount) : fomatMoneyStyle(formatMoney(amount))

/** What a user may do with a contract. */
export function rightsOf({ contractStatus, todoFlag, renewed, createId, saleId }: Contract, userId: unknown) {
  const isParty = [createId, saleId].some(id => String(id) === String(userId))
  const runs = [valid, expired].includes(contractStatus)
  const waits = todoFlag === 1
  return {
    audit: contractStatus === audited && waits,
    update: contractStatus === rejected && waits,
    renew: runs && renewed !== 1 && isParty,
    stop: runs && isParty,
    remove: isParty,
  }
}

const { pageList } = service.contract

export const contracts = {
  id: 'id',
  title: '合同管理',
  add: { label: '+ 新增合同', open: () => openPage('/pages/common/contract/children/addContract') },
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
    load: (keyword, page) => post(pageList, { tab: -1, keyword, page, rows: 20 }),
  },
  card: ContractItem,
} satisfies RecordKind<Contract>
