// Points for good work, and what they are exchanged for.
import { fits, pageOf, within } from '../lists'
import { exchange, exchanges, ownerOf, pointGoods, points, summaryOf } from '../people/points'
import { business, whole, type Call } from '../server'
import { sites, sitesOf } from '../sites/sites'

/** What clocking in earns; empty at sites that give no points. */
business.get('/point/getdutyPoint', ({ world, query }) => {
  // The id is turned into text because query values are text; a strict comparison with the number
  // would never match.
  const site = sites(world).find(({ id }) => String(id) === query.districtId)
  // An unknown site gives the same empty answer as one without points.
  return site?.pointState ? 5 : ''
})

/**
 * Hands the caller's sites to ownerOf along with the wanted user. The routes that accept a userId
 * go through here, while queryMyPoint uses the caller's own id directly.
 */
const owner = ({ world, account }: Call, userId: unknown) => ownerOf(world, account, userId, sitesOf(world, account))

business.post('/point/queryMyPoint', ({ world, account }) => summaryOf(world, account.userId))
business.get('/point/queryPointByUser', call => summaryOf(call.world, owner(call, call.query.userId)))
business.post('/point/queryPointLog', call => {
  const { date, userId } = call.body
  const whose = owner(call, userId)
  // The same date is both ends of the range, so the log is narrowed to that one date.
  const found = points(call.world).filter(entry => entry.userId === whose && within(entry.createTime, date, date))
  return whole(pageOf(found, call.body))
})

business.post('/point/queryPointGoodsList', ({ world, body }) => whole(pageOf(pointGoods(world), body)))
business.post('/point/insertPointUse', ({ world, account, body }) => exchange(world, account, body.id))
business.post('/point/queryPointUse', call => {
  const { date, userId, status } = call.body
  const whose = owner(call, userId)
  const found = exchanges(call.world).filter(
    one => one.userId === whose && fits(one.status, status) && within(one.createTime, date, date),
  )
  // The total is written after the spread and so replaces one from pageOf. It counts all matching
  // exchanges, not those on the page: 23 matches give 23 on a page of 10.
  return whole({ ...pageOf(found, call.body), total: found.length })
})
