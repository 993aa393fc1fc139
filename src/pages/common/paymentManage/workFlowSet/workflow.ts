// Who decides on a company's invoice applications.
import { get, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { DispatchUser } from '@/components/people/staff'
import { asking } from '@/composables/asking'
import { getStored } from '@/platform/storage'

export interface Agent {
  agentId: number
  agentName: string
}
/** The servers keep more in it, and get it back whole. */
export interface Workflow {
  agentId?: number
  /** 1: the head of the applicant's department decides first. */
  departAuditSwitch?: number
  financeUser?: DispatchUser[] | null
  duplicateUser?: DispatchUser[] | null
}
export type Part = 'financeUser' | 'duplicateUser'

/** The user's own company, if they have one. */
export const ownAgent = () => getStored('accountInfo') ?? {}
export const fetchAgents = () => get<Envelope<Agent[] | null>>(service.agent.getAgents)

export async function fetchWorkflow(agentId?: number) {
  const reply = await get<Envelope<Workflow | null>>(service.workFlowSet.getWorkFlowByAgentId, { agentId })
  // A company for which nobody has decided yet begins with nobody.
  if (succeeded(reply)) reply.data.data ??= { agentId, departAuditSwitch: 0 }
  return reply
}

const folder = '/pages/common/paymentManage/workFlowSet'
export const pickAgent = asking<Agent>(`${folder}/agentList`, { event: 'agentUpdate', isEntry: false })
/** The company whose people are listed; two pages of one kind may lie on each other. */
export const pickUserAgent = asking<Agent>(`${folder}/userAgentList`, { event: 'userAagentUpdate' })
export const pickUsers = asking<{ type: Part; checkUserList: DispatchUser[] }>(`${folder}/userList`, {
  event: 'updateUsers',
  key: 'checkedUsers',
})
