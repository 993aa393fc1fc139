// Accounts with rights site by site, as agents and property companies keep them.
import type { Account } from '../people/accounts'
import { rightsAt } from '../people/rights'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import {
  colleague,
  colleagues,
  deleteAccount,
  jobs,
  onlyAdministrators,
  postOf,
  saveAccount,
  subAccounts,
} from '../people/subAccounts'

const at = (name: string) => `/userManagement/${name}`

// The sites are counted for each listed user and not for the asker, so the count can include sites
// that the asker does not have.
business.get(at('getManagementPersonnel'), call =>
  subAccounts(call).map(user => ({
    id: user.userId,
    name: user.name,
    mobile: user.mobile,
    memo: postOf(jobs(call.world)[user.userId]),
    districtCount: sitesOf(call.world, user).length,
  })),
)

/** The asker's sites as one user has them, with the rights or, for askers with many sites, without. */
function assignment(call: Call, withRights: boolean, user?: Account) {
  onlyAdministrators(call)
  const { world, account } = call
  // Without a user nothing is owned, so all sites get state 0, as a form for a new account needs
  // it.
  const own = user ? sitesOf(world, user) : []
  // The list runs over the asker's sites only: with sites 1, 2 and 3 for the asker and 2 and 4 for
  // the user, the states are 0, 1, 0, and site 4 is not mentioned. The test with includes compares
  // objects, so sitesOf has to give both accounts the same site objects and not copies.
  const districtList = sitesOf(world, account).map(site => ({
    id: site.id,
    name: site.districtName,
    state: own.includes(site) ? 1 : 0,
    menuList: withRights ? rightsAt(world, account, site.id, user) : [],
  }))
  // Without a user the spread adds nothing, and the answer is the list alone.
  return { ...(user && { userId: user.userId, ...jobs(world)[user.userId] }), districtList }
}
const known = (call: Call) => colleague(call, call.query.phone)

// The four routes are the combinations of two choices: with rights or without, for a new account
// or for the one with the phone number in the query. In the latter case known runs first, before
// the check for administrators in assignment.
business.get(at('getBasePermissions'), call => assignment(call, true))
business.get(at('getPermissions'), call => assignment(call, true, known(call)))
business.get(at('getAgentManageDistrict'), call => assignment(call, false))
business.get(at('getManageDistrictsByPhone'), call => assignment(call, false, known(call)))

/** The rights at one of the asker's sites. */
function rightsThere(call: Call, user?: Account) {
  onlyAdministrators(call)
  // Searched among the asker's sites, so a site that is missing, unknown or somebody else's ends
  // in the same refusal.
  const site = sitesOf(call.world, call.account).find(({ id }) => id === Number(call.query.districtId))
  return site ? rightsAt(call.world, call.account, site.id, user) : refuse('您没有该站点的权限')
}
business.get(at('getDistrictMenuList'), call => rightsThere(call))
business.get(at('getManageMenuByPhoneAndDistrictId'), call => rightsThere(call, known(call)))

/**
 * Only the asker's colleagues are searched; another account is refused as if it did not exist.
 */
const byId = (call: Call) =>
  colleagues(call).find(({ userId }) => userId === Number(call.body.userId)) ?? refuse('账号不存在')

// Adding and changing share saveAccount: the second argument, the account found by byId, makes the
// difference.
business.post(at('addPermissions'), call => {
  saveAccount(call)
  return '添加成功'
})
business.post(at('updatePermissions'), call => {
  saveAccount(call, byId(call))
  return '修改成功'
})

// The staff of one site.
const staffRecord = ({ world }: Call, { userId, mobile, name, roleType }: Account) => ({
  userId,
  mobile,
  name,
  roleType,
  memo: postOf(jobs(world)[userId]),
})
business.get(at('propertyUserList'), call => {
  // Tells whether a colleague has the site that the query names.
  const works = (user: Account) => sitesOf(call.world, user).some(({ id }) => id === Number(call.query.districtId))
  return colleagues(call)
    .filter(works)
    .map(user => staffRecord(call, user))
})
business.get(at('getProperBasePermissions'), ({ world, account }) => rightsAt(world, account))
business.get(at('isExistPhone'), call => staffRecord(call, known(call)))
business.get(at('getProperUserPermissions'), call => {
  const user = known(call)
  const id = Number(call.query.districtId)
  // The list holds the one site asked for. If rightsThere refuses it, the whole answer is refused,
  // staff record included.
  return { ...staffRecord(call, user), districtList: [{ id, menuList: rightsThere(call, user) }] }
})
// Stores the account like addPermissions, but void drops the result, so no text is answered.
business.post(at('addPermissionsByAgent'), call => void saveAccount(call))
business.post(at('updateProperytPermissions'), call => void saveAccount(call, byId(call)))
business.get(at('deleteManagePeople'), deleteAccount)
