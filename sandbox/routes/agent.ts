// What agents see of their sites.
import { initialOf } from '../../src/utils/pinyin'
import { fits } from '../lists'
import { updatePassword } from '../passwords'
import { menuAt } from '../rights'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites'
import { serveAccounts } from '../subAccounts'
import { selectDistricts } from './siteSurvey'

const citiesOf = ({ world, account }: Call) => [...new Set(sitesOf(world, account).map(({ city }) => city))]

business.post('/agent/selectDistricts', selectDistricts)
business.get('/agent/selectCitys', citiesOf)
business.get('/agent/selectCitysByFirstLetter', call => {
  const { firstLetter, city = '' } = call.query
  const cities = citiesOf(call).filter(name => name.includes(city) && fits(initialOf(name), firstLetter))
  const letters = [...new Set(cities.map(initialOf))].sort()
  return letters.map(letter => ({ firstLetter: letter, citys: cities.filter(name => initialOf(name) === letter) }))
})

business.get('/agent/getMenuList', ({ world, account, query }) => menuAt(world, account, query.districtId))
business.get('/agent/selectDefaultDistrict', ({ world, account }) => sitesOf(world, account)[0] ?? refuse('暂无站点'))

business.post('/agent/updatePassword', updatePassword)
serveAccounts('agent')
business.get('/agent/selectDistrictsToPush', ({ world, account }) => sitesOf(world, account))
