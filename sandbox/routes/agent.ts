// What agents see of their sites.
import { initialOf } from '../../src/utils/pinyin'
import { foamMachines, inRights, ownDevice } from '../devices/devices'
import { fits, pageOf } from '../lists'
import { updatePassword } from '../people/passwords'
import { menuAt } from '../people/rights'
import { business, refuse, whole, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { serveAccounts } from '../people/subAccounts'
import { dayAsked, foamLine, foamUses, paperLine, paperUses } from '../sites/usage'
import { selectDistricts } from './siteSurvey'

/**
 * A city with several sites appears once, at the place of its first site.
 */
const citiesOf = ({ world, account }: Call) => [...new Set(sitesOf(world, account).map(({ city }) => city))]

business.post('/agent/selectDistricts', selectDistricts)
business.get('/agent/selectCitys', citiesOf)
business.get('/agent/selectCitysByFirstLetter', call => {
  const { firstLetter, city = '' } = call.query
  // A missing city becomes '', which every name includes, so it narrows nothing.
  const cities = citiesOf(call).filter(name => name.includes(city) && fits(initialOf(name), firstLetter))
  // Letters are taken from the cities that are left, so no letter comes with an empty list.
  const letters = [...new Set(cities.map(initialOf))].sort()
  return letters.map(letter => ({ firstLetter: letter, citys: cities.filter(name => initialOf(name) === letter) }))
})

business.get('/agent/getMenuList', ({ world, account, query }) => menuAt(world, account, query.districtId))
// Takes the first site of the account; with none, the call is refused instead of answering with
// nothing.
business.get('/agent/selectDefaultDistrict', ({ world, account }) => sitesOf(world, account)[0] ?? refuse('暂无站点'))

/** The sites under their companies, with what waits there of the menu entry that was chosen. */
business.get('/agent/selectSite', ({ world, account, query }) => {
  const own = sitesOf(world, account)
  // The companies are drawn from the asker's own sites, so each has at least one site. That is why
  // the lookup of propertyName below can do without a check.
  return [...new Set(own.map(({ propertyId }) => propertyId))].map(propertyId => {
    // A site's count comes from its menu entry whose param equals the chosen type, and is 0 where
    // the menu has no such entry.
    const siteList = own
      .filter(site => site.propertyId === propertyId)
      .map(({ id, districtName, installType, airdetectorFlag }) => ({
        districtId: id,
        name: districtName,
        count: menuAt(world, account, id).menuList.find(({ param }) => param === query.type)?.count ?? 0,
        installType,
        airdetectorFlag,
      }))
    // The company's count is the sum over its sites: 2, 0 and 3 give 5.
    const count = siteList.reduce((sum, site) => sum + site.count, 0)
    return { name: own.find(site => site.propertyId === propertyId)!.propertyName, propertyId, count, siteList }
  })
})

business.post('/agent/updatePassword', updatePassword)
// Registers the shared account pages under /agent/. For this controller the answers carry menuList
// without districtList, and a save without sites falls back as serveAccounts describes.
serveAccounts('agent')
business.get('/agent/selectDistrictsToPush', ({ world, account }) => sitesOf(world, account))

// A machine's use on a day, a line for each time.
business.post('/agent/queryUserUseDetailBySncode', call =>
  whole(pageOf(paperUses(ownDevice(call, call.body).snCode, dayAsked(call)).map(paperLine), call.body)),
)
business.post('/agent/queryFoamUseLogBySncode', call => {
  // Foam machines are looked up here in their own list, and the rights are checked by hand. An
  // unknown machine and one outside the asker's rights get the same refusal, so the answer does
  // not tell them apart.
  const machine = foamMachines(call.world).find(({ snCode }) => snCode === call.body.snCode)
  if (!machine || !inRights(call.world, call.account, machine)) refuse('设备不存在')
  return whole(pageOf(foamUses(machine.snCode, dayAsked(call)).map(foamLine), call.body))
})
