// The figures of the homes, and what happens at a site.
import { getDate } from '../../src/utils/dates'
import { siteAsked } from '../sites/sites'
import { activities } from '../sites/activities'
import { statisticsOf } from '../sites/usage'
import { pageOf } from '../lists'
import { agents } from '../people/agents'
import { business, whole, type Call } from '../server'
import { filteredSites } from './siteSurvey'

function totals(call: Call) {
  const sites = filteredSites(call)
  const sum = (field: 'hardwareCount' | 'paperCount' | 'maintenanceAssignmentCount' | 'reportCount') =>
    sites.reduce((total, site) => total + site[field], 0)
  return {
    companyName: agents[0].name,
    hardwareCount: sum('hardwareCount'),
    paperCount: sum('paperCount'),
    maintenanceAssignmentCount: sum('maintenanceAssignmentCount'),
    reportCount: sum('reportCount'),
    districtCount: sites.length,
  }
}
business.post('/firstPage/queryStatisticByAgentId', totals)
business.get('/firstPage/queryStatisticByAgentId', call => totals({ ...call, body: call.query }))

business.get('/firstPage/queryStatisticInfo', call => {
  const site = siteAsked(call)
  const { id, hardwareCount, installType } = site
  const yesterday = getDate(Date.now() - 86_400_000, 'date')
  const { sumPaperUse } = statisticsOf(call.world, id, yesterday, 0)
  return {
    todayVisitor: site.visitorFlag ? hardwareCount * 61 : -1,
    todayPaperUse: site.paperLengthFlag ? Math.round(sumPaperUse / 100) : -1,
    positionsUsePercent: installType || !site.positionsFlag ? -1 : (id * 7) % 60,
    assignmentFinishedPercent: site.assignmentFlag ? 60 + (id % 40) : -1,
    cleanPercent: site.cleanFlag ? 70 + ((id * 3) % 30) : -1,
  }
})
business.post('/firstPage/queryAppLog', call => {
  const { id } = siteAsked(call)
  const here = activities(call.world).filter(({ districtId }) => districtId === id)
  return whole({ code: 0, ...pageOf(here, call.body) })
})
