// Lists that newer pages choose from.
import { agents } from '../people/agents'
import { contains } from '../lists'
import { accounts } from '../people/accounts'
import { business } from '../server'

/** What the labels of floors begin with. */
business.get('/newInterface/getFloorFirstName', () => ['B', 'F', 'M'])

business.get('/newInterface/getAgents', () => agents.map(({ id, name }) => ({ agentId: id, agentName: name })))

/** Who can look after a customer. */
business.get('/newInterface/getSales', ({ world, query }) =>
  accounts(world)
    .filter(({ enterpriseType }) => enterpriseType === 1)
    .map(({ userId, name, mobile }) => ({ salesId: userId, userName: name, mobile, companyName: agents[0].name }))
    .filter(person => contains(person, query.searchParam, 'userName', 'mobile', 'companyName')),
)
