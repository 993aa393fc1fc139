// Property companies, their sites and their cleaners.
import { getDate } from '../../src/utils/dates'
import { accounts, person as newAccount } from '../people/accounts'
import { caretakersOf, decide, dismiss, setCaretakers, siteByNumber, toiletsInCare } from '../people/cleaners'
import { memberships, type Membership } from '../people/memberships'
import { foamMachines, type Device } from '../devices/devices'
import { dispenserLists } from '../devices/dispensers'
import { dutyToday } from '../people/duties'
import { fits, pageOf } from '../lists'
import { updatePassword } from '../people/passwords'
import { countStates, detailsOf, mapOf } from '../sites/occupancy'
import { menuAt } from '../people/rights'
import { buildingsOf, find, isWithin, spotOf, toiletsOf } from '../sites/places'
import { business, refuse, whole, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import { serveAccounts } from '../people/subAccounts'
import { countedToday, statisticsOf } from '../sites/usage'
import { tasksAt } from '../people/tasks'
import type { World } from '../world'

business.get('/property/queryDistrictByPropertyId', ({ world, account }) => sitesOf(world, account))
business.get('/property/getMenuList', call => menuAt(call.world, call.account, siteAsked(call).id))

business.get('/property/getCleaningInfo', ({ world, query }) => {
  const person = accounts(world).find(({ mobile }) => mobile === query.mobile) ?? refuse('该手机号尚未注册')
  return { name: person.name, sex: person.sex }
})

/** A site whose cleaners the user may direct. */
function siteManaged(call: Call) {
  // Accounts with roleId 2 are the cleaners themselves. They are turned away here before the site
  // is looked up, even if they work there.
  if (call.account.roleId === 2) refuse('您没有管理保洁人员的权限')
  return siteAsked(call)
}
/** One who works, or asks to work, at the site that is asked about. */
export function cleanerAsked(call: Call, userId: unknown) {
  const { id } = siteManaged(call)
  const found = memberships(call.world).find(one => one.districtId === id && one.userId === Number(userId))
  return found ?? refuse('该保洁员不在当前站点')
}

/** 0 on duty, 1 off duty, 2 and 3 not yet or not accepted, 99 has not clocked in today. */
function stateOf(world: World, { userId, status }: Membership) {
  if (status !== 1) return status === 0 ? 2 : 3
  const { ondutyTime, offdutyTime } = dutyToday(world, userId)
  return ondutyTime ? (offdutyTime ? 1 : 0) : 99
}
business.get('/property/getMembers', call => {
  const { world } = call
  const { id, propertyId } = siteManaged(call)
  // setHours returns the timestamp of the last local midnight, so tasks created since then count
  // as today's.
  const today = tasksAt(world, id).filter(({ createTime }) => createTime >= new Date().setHours(0, 0, 0, 0))
  return memberships(world)
    .filter(({ districtId }) => districtId === id)
    .flatMap(membership => {
      const person = accounts(world).find(({ userId }) => userId === membership.userId)
      // An empty array makes flatMap drop a membership whose account is gone, instead of leaving a
      // hole in the list.
      if (!person) return []
      // The age below is the current year less the birth year at positions 6 to 9 of idcard, so
      // 1985 gives 40 in 2025, whatever the birthday. Without a card it is made up from the id and
      // lies between 36 and 55: user 47 gets 36 + 7 = 43.
      const { userId, name, sex, mobile, idcard, headPath } = person
      const own = today.filter(({ userIds }) => userIds.includes(userId))
      // Counts the person's tasks of today whose status is one of those given. readyTask joins 1
      // and 4, and a status that no count asks for still shows in totalTask.
      const count = (...wanted: number[]) => own.filter(({ status }) => wanted.includes(status)).length
      return {
        userId,
        properytId: propertyId,
        name,
        sex,
        mobile,
        age: idcard ? new Date().getFullYear() - Number(idcard.slice(6, 10)) : 36 + (userId % 20),
        idcard,
        headUrl: headPath ?? '',
        state: stateOf(world, membership),
        totalTask: own.length,
        onTimeTask: count(2),
        overTimeTask: count(3),
        cancelTask: count(5),
        readyTask: count(1, 4),
        toiletS: toiletsInCare(world, id, userId).map(({ building, toilet }) => building.name + toilet.no),
      }
    })
})
business.post('/property/addCleaning', call => {
  const { world, account, body } = call
  const { id } = siteByNumber(world, body.serialnumber)
  // The site comes from the serial number, not from the request, so the call is repeated with that
  // site's id in the body. The result isn't needed; the call is there to refuse users who may not
  // manage that site.
  siteManaged({ ...call, body: { districtId: id } })
  // The number must be a 1 followed by ten digits, 11 in all.
  if (!/^1\d{10}$/.test(body.number) || !body.userName) refuse('请填写真实姓名和有效手机号')
  let person = accounts(world).find(({ mobile }) => mobile === body.number)
  // An existing account is reused only if it is a cleaner's; a manager's number can't be turned
  // into one.
  if (person && person.roleId !== 2) refuse('该手机号不是保洁员账号')
  if (!person) {
    const { propertyId } = account
    // A new account gets roleId 2 and the property company of the user who adds it.
    person = newAccount(world.nextId(), body.userName, { mobile: body.number, sex: body.sex, roleId: 2, propertyId })
    accounts(world).push(person)
  }
  const { userId } = person
  const known = memberships(world).find(one => one.userId === userId && one.districtId === id)
  // An accepted membership is refused, while a waiting or rejected one is taken up again below, so
  // that a person doesn't get a second record for the same site.
  if (known?.status === 1) refuse('该保洁员已在当前站点')
  const membership: Membership = known ?? { userId, districtId: id, status: 0, current: false }
  if (!known) memberships(world).push(membership)
  // A cleaner whom a manager adds doesn't wait for an audit: the membership goes to decide with
  // true straight away. It has to be in the list by then, which is why the push comes first.
  decide(world, membership, true)
})
business.post('/property/auditCleaning', call => {
  const { auditState, memo, userId } = call.body
  const membership = cleanerAsked(call, userId)
  // A decision is possible once, while the status is still 0.
  if (membership.status !== 0) refuse('该保洁员已审核')
  if (Number(auditState) === 2 && !memo) refuse('请填写原因')
  // Only 1 accepts; 2 and any other value are passed on as a rejection.
  decide(call.world, membership, Number(auditState) === 1)
})
business.post('/property/deleteCleaning', call => {
  const person = accounts(call.world).find(({ mobile }) => mobile === call.body.mobile)
  // An unknown mobile leaves person undefined, and cleanerAsked then refuses because no membership
  // matches.
  dismiss(call.world, cleanerAsked(call, person?.userId))
  return '解约成功'
})
/** Within the scope that the manager had before them, the cleaner looks after these restrooms and no others. */
business.post('/property/saveClearingToilets', call => {
  const { world, body } = call
  const { userId, districtId, status } = cleanerAsked(call, body.userId)
  if (status !== 1) refuse('该保洁员尚未通过审核')
  // The ids become numbers because the set is asked with toilet.id below, and a set treats '5' and
  // 5 as different.
  const chosen = new Set((body.toiletList as { id: unknown }[]).map(({ id }) => Number(id)))
  // Restrooms outside the scope are left out of the loop, so the cleaner keeps them even though
  // they are missing from toiletList.
  for (const spot of toiletsOf(world, districtId).filter(isWithin(body))) {
    const others = caretakersOf(world, spot.toilet.id).filter(id => id !== userId)
    // The user is first taken out and then added if chosen, so nobody is entered twice and other
    // caretakers stay. With caretakers 7 and 9 and user 9, the result is 7 and 9 if the restroom
    // is chosen, otherwise 7.
    setCaretakers(world, spot.toilet.id, chosen.has(spot.toilet.id) ? [...others, userId] : others)
  }
})

// Who is where at a site.
business.post('/property/statisToiletStatus', call => countStates(call.world, siteAsked(call).id))
business.post('/property/queryFloorToilet', call => mapOf(buildingsOf(call.world, siteAsked(call).id), call.origin))
business.post('/property/detailPosition', call => detailsOf(call.world, siteAsked(call).id, call.body))

// What a site has used on a day; nothing of days that are not counted yet.
business.get('/property/getConsumableTypeByDistrictId', call => {
  const { id } = siteAsked(call)
  // One foam machine that is online at the site is enough for 2; with none, or with all of them
  // offline, the answer is 0.
  return foamMachines(call.world).some(({ districtId, online }) => districtId === id && online === 1) ? 2 : 0
})
business.post('/property/queryStatisticsPropertyLog', call => {
  const { date, logType } = call.body
  const today = getDate(Date.now(), 'date')
  // The dates are compared as text, so date must have the format that getDate returns. Today gives
  // null until countedToday sets its flag, and later days give null in any case.
  if (date > today || (date === today && !countedToday(call.world).flag)) return null
  // The statistics go out as JSON text inside the answer, so the receiver has to parse them once
  // more.
  return JSON.stringify(statisticsOf(call.world, siteAsked(call).id, date, Number(logType)))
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

/**
 * Translates the sort names of the request into device fields. A name that isn't listed here
 * leaves the list in its existing order.
 */
const columns: Record<string, keyof Device> = { power_supply: 'powerSupply', paper_surplus: 'paperPercent' }
business.post('/property/hardwareList', call => {
  const { buildingId, floor, toiletId, snCode = '', sidx, page, rows, refresh } = call.body
  const found = dispenserLists.atSite(call).filter(device => {
    // A device may have no spot, so building and floor are read with ?. and compared as undefined.
    const spot = spotOf(call.world, device)
    const here = fits(spot?.building.id, buildingId) && fits(spot?.floor.name, floor)
    return here && fits(device.toiletId, toiletId) && device.snCode.includes(snCode)
  })
  const column = columns[sidx]
  // Sorts upwards, with the lowest power or paper first. Number makes the comparison numeric even
  // for values kept as text, and filter has already made a new array, so sorting in place is
  // harmless to the source.
  if (column) found.sort((one, other) => Number(one[column]) - Number(other[column]))
  // Sorting happens before this step because it reads the plain device fields. On refresh the
  // pages seen so far become one: page 3 with 10 rows turns into page 1 with 30.
  const all = found.map(dispenserLists.whole(call.world))
  // A fresh look answers everything that the user has before them.
  return whole({ code: 0, ...pageOf(all, refresh ? { page: 1, rows: page * rows } : { page, rows }) })
})

business.post('/property/updatePassword', updatePassword)
serveAccounts('property')
