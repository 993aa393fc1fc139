// Property companies, their sites and their cleaners.
import { accounts } from '../accounts'
import type { Device } from '../devices'
import { dispenserLists } from '../dispensers'
import { fits, pageOf } from '../lists'
import { updatePassword } from '../passwords'
import { menuAt } from '../rights'
import { buildingsOf, find, spotOf } from '../places'
import { business, refuse, whole, type Call } from '../server'
import { sitesOf } from '../sites'
import { serveAccounts } from '../subAccounts'

/** The site that a request names, if the user may see it. */
export function siteAsked({ world, account, query, body }: Call) {
  const id = Number(query.districtId ?? body.districtId ?? body.id)
  return sitesOf(world, account).find(site => site.id === id) ?? refuse('您没有该站点的权限')
}

business.get('/property/queryDistrictByPropertyId', ({ world, account }) => sitesOf(world, account))
business.get('/property/getMenuList', call => menuAt(call.world, call.account, siteAsked(call).id))

business.get('/property/getCleaningInfo', ({ world, query }) => {
  const person = accounts(world).find(({ mobile }) => mobile === query.mobile)
  return person && { name: person.name, sex: 0 }
})

// The dispensers of a site in one list, and what narrows it.
business.post('/property/statisHardware', call =>
  dispenserLists.statistics(call).map(({ key, value }) => ({ key: key.split('_')[1], value })),
)
business.post('/property/buildMap', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ id, name }) => ({ key: id, value: name })),
)
business.get('/property/floorMap', ({ world, query }) =>
  find.building(world, query.buildingId)?.floors.map(({ id, name }) => ({ key: id, value: name })),
)
business.get('/property/toiletMap', ({ world, query }) =>
  find
    .building(world, query.buildingId)
    ?.floors.filter(({ name }) => fits(name, query.floor))
    .flatMap(({ toilets }) => toilets.map(({ id, name }) => ({ key: id, value: name }))),
)

business.get('/property/queryBuildByDistrictId', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ id, name }) => ({ id, name })),
)
business.get('/property/queryFloorByCurBuilding', ({ world, query }) =>
  find.building(world, query.buildingId)?.floors.map(({ name }) => ({ name })),
)

const columns: Record<string, keyof Device> = { power_supply: 'powerSupply', paper_surplus: 'paperPercent' }
business.post('/property/hardwareList', call => {
  const { buildingId, floor, toiletId, snCode = '', sidx, page, rows, refresh } = call.body
  const found = dispenserLists.atSite(call).filter(device => {
    const spot = spotOf(call.world, device)
    const here = fits(spot?.building.id, buildingId) && fits(spot?.floor.name, floor)
    return here && fits(device.toiletId, toiletId) && device.snCode.includes(snCode)
  })
  const column = columns[sidx]
  if (column) found.sort((one, other) => Number(one[column]) - Number(other[column]))
  const all = found.map(dispenserLists.whole(call.world))
  // A fresh look answers everything that the user has before them.
  return whole({ code: 0, ...pageOf(all, refresh ? { page: 1, rows: page * rows } : { page, rows }) })
})

business.post('/property/updatePassword', updatePassword)
serveAccounts('property')
