// Standby machines as the lists of sites show them.
import { countsAt, siteAllowed, standbysAt } from '../devices/standbys'
import { pageOf } from '../lists'
import { business, whole, type Call } from '../server'
import { sitesOf } from '../sites/sites'

/**
 * The totals, the sorted list and the search all start from these rows, so a change to the city
 * filter or to the counts shows in all three. The array is built anew for each call.
 */
const sitesAsked = ({ world, account, body }: Call) =>
  sitesOf(world, account)
    .filter(site => !body.city || body.city === '全部城市' || site.city === body.city)
    .map(({ id, districtName }) => {
      const counts = countsAt(world, id, body.deviceType)
      // Machines to be checked and to be returned count as stock, too. With 3 usable, 1 to check
      // and 2 to return against a quota of 8, that is 6 of 8, or 75 percent.
      const stock = counts.useableCount + counts.checkCount + counts.returnCount
      // A quota of 0 gives 0 instead of a division by zero. The figure may exceed 100: 10 machines
      // for a quota of 8 give 125.
      const quotaPercent = counts.quotaCount ? Math.round((stock / counts.quotaCount) * 100) : 0
      return { ...counts, districtId: id, districtLabel: districtName, quotaPercent }
    })

/** Machines are found by the last four characters of their number. */
const endsIn = ({ snCode }: { snCode: string }, end: string) => !end || snCode.slice(-4) === end

business.post('/districtHardwareBack/queryDistrictHardwareBackCountByAgentId', call => {
  const all = sitesAsked(call)
  const sum = (field: 'quotaCount' | 'useableCount' | 'checkCount' | 'returnCount' | 'needCount') =>
    all.reduce((total, site) => total + site[field], 0)
  return {
    districtCount: all.length,
    quotaCount: sum('quotaCount'),
    useableCount: sum('useableCount'),
    checkCount: sum('checkCount'),
    returnCount: sum('returnCount'),
    needCount: sum('needCount'),
  }
})
business.post('/districtHardwareBack/queryDistrictHardwareBackList', call => {
  const { orderBy, page, refresh } = call.body
  const all = sitesAsked(call)
  const by = orderBy as 'useableCount' | undefined
  // Sites with the fewest usable machines come first, while any other field puts the highest
  // first. Without orderBy the order of sitesOf stays.
  if (by) all.sort((one, other) => (one[by] - other[by]) * (by === 'useableCount' ? 1 : -1))
  // Who comes back gets all that was there.
  const wanted = refresh ? { page: 1, rows: 20 * Number(page) } : call.body
  // With refresh, page 3 turns into page 1 with 60 rows, which fits a client that loads 20 at a
  // time.
  return whole({ code: 0, ...pageOf(all, wanted) })
})
business.post('/districtHardwareBack/queryDistrictHardwareBackListBySncode', call => {
  const { snCode, districtName } = call.body
  // A districtName decides alone, and snCode is then ignored. With neither, every site that has at
  // least one standby machine matches.
  const rows = sitesAsked(call).filter(site =>
    districtName
      ? site.districtLabel.includes(districtName)
      : standbysAt(call.world, site.districtId).some(({ standby }) => endsIn(standby, snCode)),
  )
  return whole({ code: 0, rows })
})

business.post('/districtHardwareBack/queryHardwareBackListByDistrictId', call => {
  // A null state stands for all states; anything else is compared as a number.
  const { districtId, deviceType, snCode = '', state } = call.body
  const rows = standbysAt(call.world, siteAllowed(call, districtId).id, deviceType)
    .filter(({ standby }) => endsIn(standby, snCode) && (state === null || standby.state === Number(state)))
    .map(({ standby, device }) => ({
      ...standby,
      deviceType: device.deviceType,
      districtId: device.districtId,
      onlineState: device.status !== 3,
    }))
  return whole({ code: 0, ...pageOf(rows, call.body) })
})
business.post('/districtHardwareBack/queryDistrictHardwareBackByDistrictId', call => {
  const { id } = siteAllowed(call, call.body.districtId)
  // The shortage is counted for types 0 and 1 in that order, whichever deviceType was asked for;
  // the other counts follow the request.
  const [ceZhiCount, caShouCount] = [0, 1].map(type => countsAt(call.world, id, type).needCount)
  return { ...countsAt(call.world, id, call.body.deviceType), ceZhiCount, caShouCount }
})
