// Property companies, their sites and their cleaners.
import { accounts } from '../accounts'
import { updatePassword } from '../passwords'
import { menuAt } from '../rights'
import { business, refuse, type Call } from '../server'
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

business.post('/property/updatePassword', updatePassword)
serveAccounts('property')
