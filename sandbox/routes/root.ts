// What waits for the user's approval.
import { customers, wholeCustomer, wholeSite } from '../customers/customers'
import { imageContracts } from '../customers/imageContracts'
import { inboxCounts, inboxOf } from '../finance/inbox'
import { pageOf } from '../lists'
import { business, refuse, whole } from '../server'
import { sites } from '../sites/sites'

business.get('/getMyMarks', ({ world, account }) => inboxCounts(world, account))
// queryType picks one of the lists that inboxOf returns. An unknown or missing type gives an empty
// page instead of an error.
business.post('/myHandle', ({ world, account, body }) =>
  whole({ code: 0, err: '', ...pageOf(inboxOf(world, account)[Number(body.queryType)] ?? [], body) }),
)

/** A contract with its customer, for those who approve it. */
business.get('/getContractDetails', ({ world, query }) => {
  const contract = imageContracts(world).find(({ id }) => id === Number(query.recordId)) ?? refuse('合同不存在')
  // The contract's propertyId is the customer's id. The same id then selects the sites, so the
  // answer holds all sites of the customer, not just those that the contract might concern.
  const customer = customers(world).find(({ id }) => id === contract.propertyId) ?? refuse('客户不存在')
  return {
    properytEntity: wholeCustomer(world, customer),
    districtEntities: sites(world)
      .filter(({ propertyId }) => propertyId === customer.id)
      .map(wholeSite),
    contract,
  }
})
