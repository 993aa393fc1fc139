// The figures of the homes, and what happens at a site.
import { activities } from '../sites/activities'
import { pageOf } from '../lists'
import { business, whole } from '../server'
import { siteAsked } from './property'
import { filteredSites } from './siteSurvey'

business.post('/firstPage/queryStatisticByAgentId', call => {
  const sites = filteredSites(call)
  const sum = (field: 'hardwareCount' | 'paperCount' | 'maintenanceAssignmentCount' | 'reportCount') =>
    sites.reduce((total, site) => total + site[field], 0)
  return {
    hardwareCount: sum('hardwareCount'),
    paperCount: sum('paperCount'),
    maintenanceAssignmentCount: sum('maintenanceAssignmentCount'),
    reportCount: sum('reportCount'),
    districtCount: sites.length,
  }
})

business.get('/firstPage/queryStatisticInfo', call => {
  const { id, hardwareCount, paperCount, installType } = siteAsked(call)
  return {
    todayVisitor: hardwareCount * 61,
    todayPaperUse: paperCount * 9,
    positionsUsePercent: installType ? -1 : (id * 7) % 60,
    assignmentFinishedPercent: 60 + (id % 40),
    cleanPercent: 70 + ((id * 3) % 30),
  }
})
business.post('/firstPage/queryAppLog', call => {
  const { id } = siteAsked(call)
  const here = activities(call.world).filter(({ districtId }) => districtId === id)
  return whole({ code: 0, ...pageOf(here, call.body) })
})
