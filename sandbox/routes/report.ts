// Reports of the restrooms' users.
import { pageOf } from '../lists'
import { siteOfCleaner } from '../people/cleaners'
import { business, refuse, whole, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { reportEntries, userReports } from '../sites/userReports'

/**
 * Cleaners, with roleId 2, may read the reports of the one site that siteOfCleaner gives for them;
 * others those of any site in their list. A cleaner without a site gets false.
 */
const mayRead = ({ world, account }: Call, site: number) =>
  account.roleId === 2
    ? siteOfCleaner(world, account.userId)?.id === site
    : sitesOf(world, account).some(({ id }) => id === site)

const asked = (call: Call, id: unknown) => {
  const report = userReports(call.world).find(report => report.id === Number(id))
  // A report that doesn't exist and one that the user may not read get the same refusal.
  return report && mayRead(call, report.districtId) ? report : refuse('上报记录不存在')
}
/**
 * getMonth counts from 0, so 1 is added and the result padded to two digits: a time in March 2024
 * gives '202403'. The month is that of the server's local time.
 */
const monthOf = (time: number) => {
  const date = new Date(time)
  return `${date.getFullYear()}${String(date.getMonth() + 1).padStart(2, '0')}`
}

business.post('/report/listByPage', call => {
  const { districtId, handleState, date } = call.body
  // The site is checked once here, as all the reports found below belong to it.
  if (!mayRead(call, Number(districtId))) refuse('站点不存在')
  const found = userReports(call.world).filter(
    report =>
      report.districtId === Number(districtId) &&
      report.handleState === Number(handleState) &&
      monthOf(report.createTime) === String(date),
  )
  return whole(pageOf(found, call.body))
})
business.get('/report/queryReportById', call => asked(call, call.query.reportId))

business.post('/report/queryHandleOrReplyByReportId', call => {
  const { id } = asked(call, call.body.reportId)
  const found = reportEntries(call.world).filter(
    entry => entry.reportId === id && entry.type === Number(call.body.type),
  )
  return whole(pageOf(found, call.body))
})
business.post('/report/insertHandleOrReplyByReportId', call => {
  const report = asked(call, call.body.reportId)
  const type = Number(call.body.type)
  const memo = String(call.body.memo ?? '')
  // Type 1 is a reply and needs a report that has been handled. Any other type counts as handling
  // and may have an empty memo.
  if (type === 1 && !report.handleState) refuse('该问题尚未得到处理，不能回复')
  if (type === 1 && !memo) refuse('请填写回复')
  // New entries go to the front, so the lists filtered from them begin with the latest.
  reportEntries(call.world).unshift({
    reportId: report.id,
    type,
    memo,
    name: call.account.name,
    createTime: Date.now(),
  })
  // A reply sets replyState and leaves handleState alone; handling does the reverse. Handling a
  // report again adds another entry while the state stays 1.
  if (type === 1) report.replyState = 1
  else report.handleState = 1
  return type === 1 ? '回复成功' : '处理成功'
})
