// Customers in a list, for those who sell to them.
import { customersOf } from '../customers/customers'
import { salerOf, salers } from '../finance/sales'
import { contains, pageOf } from '../lists'
import { company } from '../people/staff'
import { mall } from '../server'
import { sites, sitesOf } from '../sites/sites'

// A word may also name one of their sites.
mall.post('/customer/managementPageList', ({ world, account, body }) => {
  // Customers stay in the list if their own name matches or that of at least one of their sites,
  // so searching for a building can bring up the company behind it.
  const found = customersOf(world, account).filter(
    customer =>
      contains(customer, body.name, 'name') ||
      sites(world).some(site => site.propertyId === customer.id && contains(site, body.name, 'districtName')),
  )
  // The app reads the key properytId in this spelling, so it is part of the answer's form.
  return pageOf(
    found.map(({ id, name }) => ({ properytId: id, name })),
    body,
  )
})

mall.post('/customer/districtPageList', ({ world, account, body }) => {
  // The rows are built for all of the user's sites before the search, because agentName and
  // salesName exist only on the row. agentName is the same on each, so a match on it keeps them
  // all.
  const found = sitesOf(world, account).map(site => {
    const { id, districtName, propertyName } = site
    return { id, districtName, propertyName, agentName: company, salesName: salerOf(salers(world), site).userName }
  })
  return pageOf(
    found.filter(row => contains(row, body.name, 'districtName', 'propertyName', 'agentName', 'salesName')),
    body,
  )
})
