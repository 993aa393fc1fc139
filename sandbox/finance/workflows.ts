// Who decides on invoice applications, company by company.
import { agents } from '../people/agents'
import { staff, type Staff } from '../people/staff'
import { records, type World } from '../world'

export interface Workflow {
  id: number
  agentId: number
  /** 1: the head of the applicant's department decides first. */
  departAuditSwitch: 0 | 1
  financeUser: Staff[]
  /** They hear of it. */
  duplicateUser: Staff[]
}

export const workflows = records('workflows', world => {
  const people = (...ids: number[]) => staff(world).filter(({ userId }) => ids.includes(userId))
  return agents.map(({ id }): Workflow => ({
    id: 70 + id,
    agentId: id,
    departAuditSwitch: 1,
    financeUser: people(10),
    duplicateUser: id === 1 ? people(3) : [],
  }))
})
export const workflowOf = (world: World, agentId: unknown) =>
  workflows(world).find(workflow => workflow.agentId === Number(agentId))
