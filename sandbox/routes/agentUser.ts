// The staff of the dealer companies, to be chosen from.
import { agents } from '../people/agents'
import { contains, pageOf } from '../lists'
import { staff } from '../people/staff'
import { mall, type Call } from '../server'

const found = ({ world, body }: Call, ...fields: string[]) =>
  staff(world).filter(user => contains(user, body.name, ...fields))

mall.post('/agentUser/queryPageZandF', call => pageOf(found(call, 'userName', 'mobile', 'companyName'), call.body))

/** Those of one company, whole. */
mall.post('/agentUser/queryList', call => {
  const company = agents.find(({ id }) => id === Number(call.body.agentId))?.name
  return found(call, 'userName', 'mobile').filter(({ companyName }) => companyName === company)
})
