// How many devices there are, by city and by the company that serves them.
import { initialOf } from '../../src/utils/pinyin'
import { agents } from '../people/agents'
import { devices } from '../devices/devices'
import { contains, fits } from '../lists'
import { business, type Call } from '../server'
import { sitesOf, type Site } from '../sites/sites'

/**
 * Made anew for each request. The authorityId is a place in a list and is stored nowhere.
 */
interface Scope {
  authorityId: number
  first: string
  name: string
}
/**
 * Numbers are given before sorting, so they follow the order of the incoming names: with the
 * initials S and B, S gets 1 and B gets 2, though B is listed first. Both routes of a kind must
 * therefore start from the same names, or an id would point to another scope.
 */
const scopesOf = (names: readonly string[]): Scope[] =>
  names
    .map((name, nth) => ({ authorityId: nth + 1, first: initialOf(name), name }))
    .sort((one, other) => one.first.localeCompare(other.first))

/**
 * The keys become the ends of the route names, as in getArea and getHardwareCountByArea. A site
 * without a service company counts for the first agent.
 */
const kinds = {
  Area: { of: (site: Site) => site.city },
  Agent: { of: (site: Site) => site.serviceCompany ?? agents[0].name },
}
for (const [kind, { of }] of Object.entries(kinds)) {
  // The Set keeps each name once, in the order in which the sites first bring it up.
  const scopes = ({ world, account }: Call) => scopesOf([...new Set(sitesOf(world, account).map(of))])

  business.post(`/statisticAuthority/get${kind}`, call =>
    scopes(call).filter(scope => fits(scope.first, call.body.first) && contains(scope, call.body.name, 'name')),
  )
  business.post(`/statisticAuthority/getHardwareCountBy${kind}`, call => {
    const countList = scopes(call)
      .filter(({ authorityId }) => fits(authorityId, call.body.authorityId))
      .map(({ name }) => {
        // A site yields one name per kind, so it falls into one scope and no device is counted
        // twice in the total.
        const here = sitesOf(call.world, call.account).filter(site => of(site) === name)
        const count = devices(call.world).filter(device => here.some(({ id }) => id === device.districtId)).length
        return { name, count }
      })
    // The total covers only the scopes that passed the filter, not all of the user's devices.
    return { totalCount: countList.reduce((sum, { count }) => sum + count, 0), countList }
  })
}
