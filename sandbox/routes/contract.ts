// Contracts between agents and their customers.
import {
  addressOf,
  contractAsked,
  contractFiles,
  contracts,
  contractsOf,
  filesOf,
  step,
  stopReasons,
  takeForm,
  todosOf,
  wholeContract,
} from '../customers/contracts'
import { customersOf, wholeCustomer } from '../customers/customers'
import { agents } from '../people/agents'
import { contains, fits, pageOf } from '../lists'
import { mall, refuse, worldOf, type Call } from '../server'
import { timeAt } from '../sites/eventRepairs'

// Runs a contract from entry to its end, with each step added to its records. It starts in status
// 0, auditing moves it to 2 or back to 1, an update returns it from 1 to 0, and stopping takes it
// from 2 to 4. Renewing enters a new contract and marks the old one. Uploaded files are kept as
// data URLs and served by a route of their own.
mall.post('/contract/todoCount', ({ world, account }) => ({ count: todosOf(world, account) }))

const searched = ['contractName', 'contractAgentName', 'customerAgentName', 'propertyName', 'saleName', 'contractNo']
// Contracts are completed by wholeContract before filtering, since the search runs over fields of
// the completed form.
mall.post('/contract/pageList', call => {
  const { world, account, body } = call
  const { tab, keyword, dateType, contractType, beginDate, endDate } = body
  const found = contractsOf(world, account)
    .map(contract => wholeContract(call, contract))
    .filter(contract => {
      // The contract's own dates, or the day on which it was entered.
      const [first, last] = Number(dateType)
        ? [contract.startDate, contract.endDate]
        : [contract.createTime.slice(0, 10), contract.createTime.slice(0, 10)]
      // A contract stays if its span overlaps the one asked for. One from 2026-01-10 to 2026-03-10
      // matches a search from 2026-03-01 to 2026-04-01, as it ends after the beginning and starts
      // before the end. An open side of the search sets no limit.
      return (
        fits(contract.contractStatus, tab, -1) &&
        fits(contract.contractType, contractType) &&
        contains(contract, keyword, ...searched) &&
        (!beginDate || last >= beginDate) &&
        (!endDate || first <= endDate)
      )
    })
  const { page, rows, records } = pageOf(found, body)
  return { page, rows, total: records }
})
mall.post('/contract/detail', call => wholeContract(call, contractAsked(call)))

mall.post('/contract/companyList', () => agents.map(({ id, name }) => ({ agentId: id, agentName: name })))
mall.post('/contract/propertyList', ({ world, account, body }) => {
  // The keyword is applied after the rows are renamed, because propertyName and saleName exist
  // only there.
  const found = customersOf(world, account)
    .filter(customer => fits(customer.agentId, body.agentId))
    .map(customer => {
      const { id, name, agentName, userName } = wholeCustomer(world, customer)
      return { propertyId: id, propertyName: name, customerName: name, agentName, saleName: userName }
    })
    .filter(row => contains(row, body.keyword, 'propertyName', 'agentName', 'saleName'))
  const { page, rows, records } = pageOf(found, body)
  return { page, rows, total: records }
})

/**
 * Shared by adding and renewing. The form is spread first, so id, number, status and owner always
 * come from here. Whoever enters the contract is both its creator and its seller, which is what
 * own looks at later.
 */
function begin(call: Call) {
  const id = call.world.nextId()
  const { userId, name } = call.account
  contracts(call.world).unshift({
    ...takeForm(call),
    id,
    contractNo: `HT2026${id}`,
    status: 0,
    createId: userId,
    saleId: userId,
    createTime: timeAt(),
    renewed: 0,
    records: [step(0, name)],
  })
}
mall.post('/contract/add', begin)
mall.post('/contract/update', call => {
  const contract = contractAsked(call)
  // Only a contract that was turned back can be edited; saving submits it again.
  if (contract.status !== 1) refuse('合同状态已变更')
  Object.assign(contract, takeForm(call), { status: 0 })
  contract.records.push(step(0, call.account.name))
})
/** Only those whose contract it is may end or prolong it. */
const own = (call: Call) => {
  const contract = contractAsked(call)
  return [contract.createId, contract.saleId].includes(call.account.userId) ? contract : refuse('您没有操作权限')
}
mall.post('/contract/renew', call => {
  const old = own(call)
  // Only a contract in status 2 can be renewed, and only once.
  if (old.status !== 2 || old.renewed) refuse('合同状态已变更')
  // Comes before the old contract is marked, so a form that is refused leaves it open to another
  // try.
  begin(call)
  old.renewed = 1
})
mall.post('/contract/audit', call => {
  const contract = contractAsked(call)
  const { operationType, remark = '' } = call.body
  if (!wholeContract(call, contract).todoFlag || contract.status !== 0) refuse('合同状态已变更')
  if (Number(operationType) === 2 && !remark) refuse('请输入驳回原因')
  // The numbers cross over: operation 1 approves and gives status 2, operation 2 turns back and
  // gives status 1. The record below keeps the operation, not the status.
  contract.status = Number(operationType) === 1 ? 2 : 1
  contract.records.push(step(Number(operationType), call.account.name, remark))
})
mall.get('/contract/stopReasonDict', () => stopReasons.map(content => ({ content })))
mall.post('/contract/stop', call => {
  const contract = own(call)
  const { stopReasonType, stopReason } = call.body
  if (contract.status !== 2) refuse('合同状态已变更')
  // The type must be one of stopReasons but is only checked; the text in stopReason is what gets
  // stored.
  if (!stopReasons.includes(stopReasonType) || !stopReason) refuse('请输入终止原因')
  Object.assign(contract, { status: 4, stopReason })
  contract.records.push(step(3, call.account.name, stopReason))
})
mall.post('/contract/delete', call => {
  const all = contracts(call.world)
  all.splice(all.indexOf(own(call)), 1)
})

/**
 * Both ways of uploading end here, with the content already a data URL, so one route can serve
 * them all.
 */
const keep = (call: Call, fileName: string, content: string) => {
  const file = { fileId: call.world.nextId(), fileName, content }
  contractFiles(call.world).push(file)
  return { fileId: file.fileId, url: addressOf(call, file) }
}
mall.app.get('/contractFile/:id/:name', c => {
  // This route sits on the app itself and gets no Call, so the world is found through the host
  // header.
  const file = filesOf(worldOf(c.req.header('host'))).find(({ fileId }) => fileId === Number(c.req.param('id')))
  if (!file) return c.notFound()
  // 'data:image/png;base64,iVBO' splits into the type 'image/png', the coding ';base64' and the
  // rest. Without the coding the rest is percent-decoded, so 'a%20b' becomes 'a b'. The s flag
  // lets the content span several lines.
  const [, type, coding, content] = file.content.match(/^data:([^;,]*)(;base64)?,(.*)$/s) ?? []
  return c.body(coding ? Buffer.from(content, 'base64') : decodeURIComponent(content), 200, { 'content-type': type })
})
mall.post('/contract/uploadFileBase64', call => {
  const { fileName, fileBase64 } = call.body
  return fileName && fileBase64 ? keep(call, fileName, fileBase64) : refuse('请选择文件')
})
mall.post('/contract/uploadFile', async call => {
  const { file } = call.files
  // A file of zero bytes is refused like a missing one.
  if (!file?.size) refuse('请选择文件')
  const content = Buffer.from(await file.arrayBuffer()).toString('base64')
  return keep(call, file.name, `data:${file.type};base64,${content}`)
})
