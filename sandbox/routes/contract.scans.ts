// Scans of contracts with customers: collected by their agent, decided on by somebody else.
import { customerAsked } from '../customers/customers'
import { imageContracts, type ImageContract } from '../customers/imageContracts'
import { keepFile } from '../files'
import { business, refuse, whole, type Call } from '../server'

// Takes a scanned contract from an empty record to a decision. State 0 collects pictures, 1 is
// submitted, 2 is passed and 3 is turned down; no route here leads back to 0. The collecting
// routes check the customer through customerAsked, while the deciding ones at the end ask for
// enterpriseType 1.
business.get('/contract/addContract', call => {
  const { id: propertyId } = customerAsked(call, call.query.propertyId)
  const id = call.world.nextId()
  // An id of 57 gives 'HT202657'.
  const contractNo = `HT2026${id}`
  imageContracts(call.world).push({ id, propertyId, contractNo, state: 0, auditMemo: '', contractImages: [] })
  return { contractId: id, contractNo }
})
const byNumber = (call: Call) => {
  const contract =
    imageContracts(call.world).find(({ contractNo }) => contractNo === call.query.contractNo) ?? refuse('合同不存在')
  // Called for its check alone: the contract is handed out only if the user may ask for its
  // customer.
  customerAsked(call, contract.propertyId)
  return contract
}
business.get('/contract/delete', call => {
  const contract = byNumber(call)
  // Contracts still collecting or turned down can go; submitted and passed ones stay.
  if (contract.state === 1 || contract.state === 2) refuse('合同状态已变更')
  const all = imageContracts(call.world)
  all.splice(all.indexOf(contract), 1)
})
business.get('/contract/submitAudit', call => {
  const contract = byNumber(call)
  if (contract.state) refuse('合同状态已变更')
  if (!contract.contractImages.length) refuse('上传图片不能为空')
  contract.state = 1
})
/** Once submitted, its scans stay as they are. */
function collecting(call: Call, isMeant: (contract: ImageContract) => boolean) {
  const contract = imageContracts(call.world).find(isMeant) ?? refuse('合同不存在')
  customerAsked(call, contract.propertyId)
  // Any state but 0 is refused, so a contract that was turned down takes no new pictures either.
  return contract.state ? refuse('合同状态已变更') : contract
}
business.post('/contract/contractImageUpload', async call => {
  const { image } = call.files
  const contract = collecting(call, ({ id }) => id === Number(call.body.contractId))
  // A missing or empty file is answered as JSON text with err, in the same form as a success, and
  // not through refuse.
  if (!image?.size) return whole(JSON.stringify({ err: '上传失败' }))
  const { fileId, url } = await keepFile(call.world, image)
  // The file's id is kept as text because deleting compares it strictly with the fileName of the
  // query.
  const picture = { url, fileName: String(fileId) }
  contract.contractImages.push(picture)
  return whole(JSON.stringify(picture))
})
business.get('/contract/deleteContractImage', call => {
  const is = ({ fileName }: { fileName: string }) => fileName === call.query.fileName
  // The request names no contract, so the contract is found by the picture it holds.
  const contract = collecting(call, ({ contractImages }) => contractImages.some(is))
  contract.contractImages = contract.contractImages.filter(image => !is(image))
})

const asked = ({ world, account, body }: Call) => {
  if (account.enterpriseType !== 1) refuse('您没有操作权限')
  return imageContracts(world).find(({ id }) => id === Number(body.recordId)) ?? refuse('合同不存在')
}
business.post('/submitAudit', call => {
  const contract = asked(call)
  const pass = Number(call.body.auditState) === 1
  if (contract.state !== 1) refuse('合同状态已变更')
  // Any auditState other than 1 turns the contract down and so needs a reason. Passing clears the
  // memo.
  if (!pass && !call.body.memo) refuse('审核未通过原因不能为空')
  Object.assign(contract, { state: pass ? 2 : 3, auditMemo: pass ? '' : call.body.memo })
})
business.post('/auditReason', call => {
  const contract = asked(call)
  if (contract.state !== 3) refuse('合同状态已变更')
  // An empty memo refuses before the assignment takes place, so the earlier reason survives.
  contract.auditMemo = String(call.body.memo ?? '') || refuse('审核未通过原因不能为空')
})
