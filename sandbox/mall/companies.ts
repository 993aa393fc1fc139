// Who sells to whom: the headquarters to agents, these to property companies.
import { contains, pageOf } from '../lists'
import type { Account } from '../people/accounts'
import type { Call } from '../server'
import { sitesOf } from '../sites/sites'
import { records, type World } from '../world'

export const headquarters = '维莫拉智能科技有限公司'
/** The company of all agents who can sign in. */
export const ownCompany = { agentId: 1, agentName: '浙江洁云设备服务有限公司' }

export const agentsBelow = records('agentsBelow', () => [
  { id: 2, name: '上海净界科技有限公司' },
  { id: 3, name: '南京清源保洁用品有限公司' },
  { id: 4, name: '苏州雅洁环境科技有限公司' },
])

/** The property companies at whose sites an agent works. */
export function customersOf(world: World, account: Account) {
  const names = new Map(sitesOf(world, account).map(({ propertyId, propertyName }) => [propertyId, propertyName]))
  return [...names].map(([id, name]) => ({ id, name }))
}

/** The same, as they are searched for by name. */
export const customersFound = ({ world, account, body }: Call) =>
  pageOf(
    customersOf(world, account).filter(customer => contains(customer, body.name, 'name')),
    body,
  )
