// What is declared at sites to be mended.
import { files, keepFile } from '../files'
import { fits, pageOf } from '../lists'
import { siteOfCleaner } from '../people/cleaners'
import { business, refuse, whole, type Call } from '../server'
import { cancelReasons, eventRepairs, timeAt } from '../sites/eventRepairs'
import { sitesOf } from '../sites/sites'

/**
 * Role 2 sees the one site it cleans; other accounts see the sites that sitesOf gives them. A
 * cleaner without a site yields a list holding only undefined, which no order with a site matches.
 */
const sitesAllowed = ({ world, account }: Call) =>
  account.roleId === 2 ? [siteOfCleaner(world, account.userId)?.id] : sitesOf(world, account).map(({ id }) => id)

const atSite = (call: Call) => {
  const allowed = sitesAllowed(call)
  return eventRepairs(call.world).filter(
    ({ districtId }) => allowed.includes(districtId) && fits(districtId, call.body.districtId),
  )
}
/**
 * The search runs over atSite, so an order at a site outside the account's reach gets the same
 * refusal as one that does not exist.
 */
const asked = (call: Call) => atSite(call).find(({ id }) => id === Number(call.body.id)) ?? refuse('工单不存在')

business.post('/eventRepair/statistics', call => {
  const all = atSite(call)
  // The states are 0 for untreated, 1 for processed and 2 for cancelled, and the names on the left
  // depend on that order.
  const [untreated, processed, cancelled] = [0, 1, 2].map(state => all.filter(order => order.state === state).length)
  return whole({ code: 0, total: all.length, untreated, processed, cancelled })
})
// filter gives a new array, so sorting it does not disturb the stored orders. Times are compared
// as text, the latest first.
business.post('/eventRepair/pageList', call =>
  pageOf(
    atSite(call)
      .filter(({ state }) => fits(state, call.body.state))
      .sort((one, other) => other.createTime.localeCompare(one.createTime)),
    call.body,
  ),
)
business.post('/eventRepair/lookDetailById', call => {
  const order = asked(call)
  // The flag tells the client whether an evaluation exists, and evaluate below refuses a second
  // one by the same test.
  return { ...order, appEvaluatedState: order.evaluated.length ? 1 : 0 }
})
business.post('/eventRepair/cancellation', () => cancelReasons)

/**
 * The common part of cancelling, completing and evaluating: when, by whom and with what words. A
 * missing memo becomes an empty text.
 */
const step = ({ account, body }: Call) => ({
  createTime: timeAt(),
  cpuserName: account.name,
  memo: String(body.memo ?? ''),
})
/**
 * Only state 0 may be cancelled or completed. Both actions leave that state, so whichever comes
 * first shuts out the other.
 */
const isOpen = (call: Call) => {
  const order = asked(call)
  return order.state === 0 ? order : refuse('工单状态已变更')
}
business.post('/eventRepair/cancel', call => {
  const order = isOpen(call)
  const reason = cancelReasons.find(({ key }) => key === Number(call.body.typeId)) ?? refuse('请选择取消理由')
  // The reason is stored as its text, not its key, so a later change to cancelReasons leaves old
  // orders as they were.
  Object.assign(order, { state: 2, cancelled: { ...step(call), actionType: 2, typeContent: reason.value } })
})
business.post('/eventRepair/complete', call => {
  const order = isOpen(call)
  if (!call.body.memo) refuse('请输入处理说明')
  const kept = files(call.world)
  const sent: { fileId: number }[] = call.body.fileList ?? []
  // Only the ids are taken from the request; the addresses come from the kept files. An id without
  // a kept file drops out silently: of 4, 5 and 9 with no file 9, two pictures remain.
  const picList = sent.flatMap(({ fileId }) =>
    kept.filter(file => file.fileId === fileId).map(({ url }) => ({ id: fileId, fileUrl: url })),
  )
  Object.assign(order, { state: 1, processed: { ...step(call), picList } })
})
business.post('/eventRepair/evaluate', call => {
  const order = asked(call)
  if (order.state !== 1) refuse('工单尚未处理')
  // Together with the check above, this allows one evaluation per order, whoever gives it, and
  // only after completion.
  if (order.evaluated.length) refuse('您已评价过该工单')
  order.evaluated.push({ ...step(call), appraiseLevel: Number(call.body.appraiseLevel) })
})

business.post('/eventRepair/eventRepairPic', async ({ world, files: { image } }) => {
  // Covers both a missing file and an empty one, whose size is 0.
  if (!image?.size) refuse('请选择文件')
  return whole({ data: await keepFile(world, image) })
})
business.post('/eventRepair/deleteFile', ({ world, body }) => {
  const all = files(world)
  const place = all.findIndex(({ fileId }) => fileId === Number(body.fileId))
  // findIndex gives -1 for an unknown id, and splice would take that as the last file, so it has
  // to be refused first.
  if (place < 0) refuse('图片不存在')
  all.splice(place, 1)
})
