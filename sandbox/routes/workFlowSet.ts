// Who decides on invoice applications.
import { workflowOf } from '../finance/workflows'
import { mayManageWorkflows } from '../people/rights'
import { mall, refuse } from '../server'

mall.get(
  '/workFlowSet/getWorkFlowByAgentId',
  ({ world, query }) => workflowOf(world, query.agentId) ?? refuse('代理商不存在'),
)
mall.post('/workFlowSet/update', ({ world, account, body }) => {
  // Since refuse throws, a request that fails one of these checks leaves the workflow as it was.
  if (!mayManageWorkflows(account)) refuse('您没有设置工作流的权限')
  const workflow = workflowOf(world, body.agentId) ?? refuse('代理商不存在')
  if (!body.financeUser?.length) refuse('请选择财务人员')
  // The switch turns on for 1 and for the text "1"; a missing value becomes NaN and so 0. Without
  // duplicateUser, the stored list is emptied rather than kept.
  Object.assign(workflow, {
    departAuditSwitch: Number(body.departAuditSwitch) === 1 ? 1 : 0,
    financeUser: body.financeUser,
    duplicateUser: body.duplicateUser ?? [],
  })
})
