// Points for good work.
import { business } from '../server'
import { sites } from '../sites/sites'

/** What clocking in earns; empty at sites that give no points. */
business.get('/point/getdutyPoint', ({ world, query }) => {
  const site = sites(world).find(({ id }) => String(id) === query.districtId)
  return site && site.id % 2 ? 5 : ''
})
