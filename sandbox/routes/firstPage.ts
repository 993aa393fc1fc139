// The figures of an agent's home.
import { business } from '../server'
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
