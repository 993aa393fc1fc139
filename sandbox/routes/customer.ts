// Customers in a list, for those who sell to them.
import { customersOf } from '../customers/customers'
import { contains, pageOf } from '../lists'
import { mall } from '../server'
import { sites } from '../sites/sites'

// A word may also name one of their sites.
mall.post('/customer/managementPageList', ({ world, account, body }) => {
  const found = customersOf(world, account).filter(
    customer =>
      contains(customer, body.name, 'name') ||
      sites(world).some(site => site.propertyId === customer.id && contains(site, body.name, 'districtName')),
  )
  return pageOf(
    found.map(({ id, name }) => ({ properytId: id, name })),
    body,
  )
})
