// Filed projects, from the dispatcher to the decision.
import { reportFor, reportsOf, step, withRights } from '../customers/projectReports'
import { contains, fits, pageOf, within } from '../lists'
import { accounts } from '../people/accounts'
import { staff } from '../people/staff'
import { mall, refuse } from '../server'

mall.post('/districtReportPre/districtReportListByPage', ({ world, account, body }) => {
  // reportsOf first narrows the reports to those of the account; the filters then work only on
  // these.
  const found = reportsOf(world, account).filter(
    report =>
      fits(report.orderState, body.orderState) &&
      contains(report, body.queryStr, 'districtName', 'applyUserName', 'reportNo') &&
      within(report.createTime, body.startCreateDate, body.endCreateDate) &&
      within(report.finishDate, body.startModifyTime, body.endModifyTime),
  )
  return pageOf(
    found.map(report => withRights(report, account)),
    body,
  )
})
mall.get(
  '/districtReportPre/districtReportScan',
  ({ world, account, query }) =>
    reportsOf(world, account).find(({ reportNo }) => reportNo === query.reportNo) ?? refuse('项目报备不存在'),
)

mall.post('/districtReportPre/districtReportDistribution', call => {
  const { world, account, body } = call
  const report = reportFor(call, 'isDistribute')
  // Despite its name, userIds is compared as one id. A list such as "3,5" equals no userId and is
  // refused.
  const auditor = staff(world).find(({ userId }) => String(userId) === body.userIds) ?? refuse('请选择审核人员')
  // Who cannot see it would never decide on it.
  if (!accounts(world).some(({ userId, enterpriseType }) => userId === auditor.userId && enterpriseType === 1))
    refuse('该人员没有审核项目报备的权限')
  // State and auditor are set together, after both refusals, so a report in state 1 set here has
  // somebody to decide on it.
  Object.assign(report, { orderState: 1, auditUserId: auditor.userId })
  report.processList.push(step(1, account.name, body.memo))
})
mall.post('/districtReportPre/districtReportAudit', call => {
  const { account, body } = call
  const report = reportFor(call, 'isAudit')
  // Only the text "1" passes. Everything else is a rejection and needs a memo with the reason.
  const passes = body.auditState === '1'
  if (!passes && !body.memo) refuse('请输入未通过原因')
  // Both outcomes end the matter, 2 as passed and 3 as rejected, so both set finishDate, by which
  // the list can be filtered.
  Object.assign(report, { orderState: passes ? 2 : 3, finishDate: Date.now() })
  // The step carries the same number as orderState, so the history and the state agree.
  report.processList.push(step(passes ? 2 : 3, account.name, body.memo))
})
