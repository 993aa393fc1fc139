// What waits for the user's approval.
import { customers, wholeCustomer, wholeSite } from '../customers/customers'
import { imageContracts } from '../customers/imageContracts'
import { business, refuse } from '../server'
import { sites } from '../sites/sites'
import { records } from '../world'

/** By user id. */
export const marks = records('marks', (): Record<number, { toBeProcessed: number; makeaCopyFor: number }> => ({
  3: { toBeProcessed: 2, makeaCopyFor: 1 },
}))

business.get(
  '/getMyMarks',
  ({ world, account }) => marks(world)[account.userId] ?? { toBeProcessed: 0, makeaCopyFor: 0 },
)

/** A contract with its customer, for those who approve it. */
business.get('/getContractDetails', ({ world, query }) => {
  const contract = imageContracts(world).find(({ id }) => id === Number(query.recordId)) ?? refuse('合同不存在')
  const customer = customers(world).find(({ id }) => id === contract.propertyId) ?? refuse('客户不存在')
  return {
    properytEntity: wholeCustomer(world, customer),
    districtEntities: sites(world)
      .filter(({ propertyId }) => propertyId === customer.id)
      .map(wholeSite),
    contract,
  }
})
