// Contracts with property companies, from the application to their end.
import { samplePicture } from '../files'
import { accounts, type Account } from '../people/accounts'
import { agents } from '../people/agents'
import { refuse, type Call } from '../server'
import { timeAt } from '../sites/eventRepairs'
import { records, type World } from '../world'
import { customers, customersOf } from './customers'

/**
 * Builds the sample contracts of a world and turns stored contracts into what users get to see.
 * contractsOf narrows the store to what an account may see, contractAsked picks one of those, and
 * wholeContract adds names, labels and duties that are worked out at each call and not stored.
 * takeForm goes the other way: it checks a request's body and returns the fields that a contract
 * takes from it, without id, status or history. That history is a list of entries made by step.
 */
interface Step {
  /** 0 applied, 1 passed, 2 rejected, 3 stopped. */
  operationType: number
  operationTypeStr: string
  userName: string
  nodeName: string
  remark: string
  operateTime: string
}
/**
 * wholeContract leaves the content out of its answers and gives the address from addressOf in its
 * place.
 */
export interface StoredFile {
  fileId: number
  fileName: string
  /** As an address of its own. */
  content: string
}
/** Readers tell what a file is by the end of its address. */
export const addressOf = ({ origin }: Call, { fileId, fileName }: StoredFile) =>
  `${origin}/contractFile/${fileId}/${encodeURIComponent(fileName)}`
export interface Contract {
  id: number
  contractNo: string
  contractName: string
  /** 0 to be audited, 1 rejected, 2 in force, 3 expired, 4 stopped. */
  status: 0 | 1 | 2 | 4
  /**
   * Index into types. 0 is a real kind, 租赁, so a plain truth test can't tell whether it was filled
   * in.
   */
  contractType: number
  customerAgentId: number
  propertyId: number
  createId: number
  saleId: number
  createTime: string
  startDate: string
  /**
   * Must be written as YYYY-MM-DD: it is compared as text, and wholeContract appends T00:00 to
   * parse it.
   */
  endDate: string
  /**
   * A number in the samples; takeForm passes on what the form sent without converting it.
   */
  amount: number | string
  contact: string
  expireRemind: number
  remindDays: number
  stopReason?: string
  renewed: 0 | 1
  files: StoredFile[]
  records: Step[]
}
const auditor = 5
export const stopReasons = ['客户提前解约', '合同信息有误', '站点撤机', '其他']
const types = ['租赁', '售卖', '其他']
/**
 * Indexed by the result of stateNow, hence the entry for 3, which is worked out and not stored.
 */
const states = ['待审核', '已驳回', '正常', '已过期', '已终止']

const day = (from: number) => timeAt(Date.now() + from * 86_400_000).slice(0, 10)
const nameOf = (world: World, id: number) => accounts(world).find(({ userId }) => userId === id)?.name ?? ''
/**
 * The type picks the label by position, and only the two audit results, 1 and 2, name a node. The
 * default time is taken at each call; an empty string does not trigger it, which lets
 * wholeContract show a step that has yet to happen.
 */
export const step = (type: number, userName: string, remark = '', at = timeAt()): Step => ({
  operationType: type,
  operationTypeStr: ['提交申请', '审核通过', '审核驳回', '终止合同'][type],
  userName,
  nodeName: type === 1 || type === 2 ? '合同审核' : '',
  remark,
  operateTime: at,
})

/**
 * The last two numbers are days from today, so the samples don't age. The fourth ended 35 days ago
 * and is stored as 2, which makes stateNow report it as 3.
 */
const samples: [name: string, state: Contract['status'], from: number, to: number][] = [
  ['设备租赁合同', 0, 10, 375],
  ['厕纸机采购合同', 1, 3, 368],
  ['年度耗材供应合同', 2, -200, 165],
  ['空气检测器租赁合同', 2, -400, -35],
  ['试点站点合作协议', 4, -300, 65],
]
/**
 * Two sellers times five samples make ten contracts. The nth sample belongs to the nth customer,
 * so the store of customers must hold at least five.
 */
export const contracts = records('contracts', (world): Contract[] =>
  [3, 7].flatMap(seller =>
    samples.map(([name, status, from, to], nth) => {
      const id = world.nextId()
      const at = timeAt(Date.now() - (nth + 1) * 86_400_000)
      return {
        id,
        contractNo: `HT2026${id}`,
        contractName: name,
        status,
        contractType: nth % 3,
        customerAgentId: agents[0].id,
        propertyId: customers(world)[nth].id,
        createId: seller,
        saleId: seller,
        createTime: at,
        startDate: day(from),
        endDate: day(to),
        amount: 12_800.5 * (nth + 1),
        contact: '何经理',
        expireRemind: nth % 2 ? 0 : 1,
        remindDays: 30,
        stopReason: status === 4 ? '站点关闭，提前解约' : undefined,
        renewed: 0,
        files: [picture(world, `${name}.png`), list(world)],
        records: [
          step(0, nameOf(world, seller), '', at),
          ...(status === 1 ? [step(2, '孙审核', '金额与附件不一致', at)] : []),
          ...(status === 2 || status === 4 ? [step(1, '孙审核', '', at)] : []),
          ...(status === 4 ? [step(3, nameOf(world, seller), '站点关闭，提前解约', at)] : []),
        ],
      }
    }),
  ),
)
function picture(world: World, fileName: string): StoredFile {
  const { fileId, url } = samplePicture(world, '合同')
  return { fileId, fileName, content: url }
}

/**
 * The byte order mark at the front lets spreadsheet programs read the Chinese text as UTF-8. Each
 * call draws a new id, because files are looked up by id alone across contracts.
 */
const list = (world: World): StoredFile => ({
  fileId: world.nextId(),
  fileName: '设备清单.csv',
  content: 'data:text/csv,\uFEFF设备,数量\n智慧分纸机器人,12\n泡沫洗手机,6\n',
})

export const contractFiles = records('contractFiles', (): StoredFile[] => [])

/**
 * Expiry is found on reading, so nothing has to update contracts at midnight. Dates in this form
 * sort as text; one that ends today is still in force, and one that ended yesterday gives 3. Other
 * states stay as stored.
 */
const stateNow = ({ status, endDate }: Contract) => (status === 2 && endDate < day(0) ? 3 : status)

/** Whoever has a part in it: its parties, and who is to audit it. */
const waitsFor = (contract: Contract, userId: number) =>
  (contract.status === 0 && userId === auditor) || (contract.status === 1 && userId === contract.createId)

export const contractsOf = (world: World, { userId, enterpriseType, roleType }: Account) =>
  contracts(world).filter(
    ({ createId, saleId }) => enterpriseType === 1 && (roleType === 0 || [auditor, createId, saleId].includes(userId)),
  )
/**
 * A contract that the account may not see gets the same refusal as one that doesn't exist.
 */
export const contractAsked = (call: Call) =>
  contractsOf(call.world, call.account).find(({ id }) => id === Number(call.body.id)) ?? refuse('合同不存在')

export function wholeContract(call: Call, contract: Contract) {
  const { world, account } = call
  const { userId } = account
  const state = stateNow(contract)
  const property = customers(world).find(({ id }) => id === contract.propertyId)
  // Without a zone the text is read as local midnight. With remindDays at 30, an end on 2026-01-31
  // leads back to 2026-01-01.
  const remindsAt = new Date(`${contract.endDate}T00:00`).getTime() - contract.remindDays * 86_400_000
  // While this holds, the answer's history ends with an extra entry for the auditor, without a
  // time. It goes into a new array, so the stored records don't grow with each reading.
  const isOpen = contract.status === 0
  return {
    ...contract,
    files: contract.files.map(({ fileId, fileName, ...file }) => ({
      fileId,
      fileName,
      fileUrl: addressOf(call, { fileId, fileName, ...file }),
    })),
    contractStatus: state,
    contractStatusStr: states[state],
    contractTypeStr: types[contract.contractType],
    contractAgentName: agents[0].name,
    customerAgentName: agents.find(({ id }) => id === contract.customerAgentId)?.name ?? '',
    propertyName: property?.name ?? '',
    customerName: property?.name ?? '',
    saleName: nameOf(world, contract.saleId),
    remindTime: contract.expireRemind ? timeAt(remindsAt).slice(0, 10) : '',
    todoFlag: waitsFor(contract, userId) ? 1 : 0,
    todoUserNames: isOpen ? nameOf(world, auditor) : contract.status === 1 ? nameOf(world, contract.createId) : '',
    records: isOpen
      ? [...contract.records, { ...step(1, nameOf(world, auditor), '', ''), operationTypeStr: '待审核' }]
      : contract.records,
  }
}
export const todosOf = (world: World, { userId }: Account) =>
  contracts(world).filter(contract => waitsFor(contract, userId)).length

/**
 * Files that no contract holds come first, then those of the contracts, so a form may name either
 * kind by id.
 */
export const filesOf = (world: World) => [...contractFiles(world), ...contracts(world).flatMap(({ files }) => files)]

/** What a form says, once it is complete. */
export function takeForm({ world, account, body }: Call) {
  const { fileIds = [], startDate = '', endDate = '' } = body
  const files = filesOf(world)
  // Keeps the order of the ids and drops unknown ones silently. The comparison is strict, so an id
  // sent as text finds nothing.
  const chosen = (fileIds as number[]).flatMap(id => files.find(({ fileId }) => fileId === id) ?? [])
  // Start and end may fall on the same day. The kind is compared with an empty string because
  // Number('') would turn a blank choice into 0, a real kind.
  if (!startDate || !endDate || endDate < startDate || body.contractType === '' || !chosen.length)
    refuse('合同信息不完整')
  // Looked up among the account's own customers, so sales staff can't file a contract for a
  // colleague's. What follows relies on refuse not returning.
  const property =
    customersOf(world, account).find(({ id }) => id === Number(body.propertyId)) ?? refuse('请选择所属物业')
  return {
    contractName: String(body.contractName ?? ''),
    customerAgentId: Number(body.customerAgentId) || refuse('请选择所属公司'),
    propertyId: property.id,
    amount: body.amount,
    contractType: Number(body.contractType),
    contact: String(body.contact ?? ''),
    startDate,
    endDate,
    expireRemind: Number(body.expireRemind),
    remindDays: Number(body.remindDays) || 0,
    files: chosen,
  }
}
