// The restrooms of the sites.
import { accounts } from '../people/accounts'
import { caretakersOf, cleanersAt, setCaretakers, siteOfCleaner, teamOf, toiletsInCare } from '../people/cleaners'
import { countStates, detailsOf, mapOf } from '../sites/occupancy'
import { buildingsOf, find, isWithin, toiletsOf } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'

// Who is where, as the cleaners of a site see it.
const ownSite = ({ world, account }: Call) => siteOfCleaner(world, account.userId)?.id ?? refuse('您还没有加入站点')
// This route and the next two take the site from the signed-in account and not from the request;
// an account without a site is refused.
business.post('/toilet/statisStatus', call => countStates(call.world, ownSite(call)))
business.post('/toilet/queryFloorToilet', call => mapOf(buildingsOf(call.world, ownSite(call)), call.origin))
business.post('/toilet/detailPosition', call => detailsOf(call.world, ownSite(call), call.body))

/** Buildings that are on the map already. */
const near = 0.05 // degrees
// A building without coordinates gets 99 and 999, which lie outside real latitudes and longitudes,
// so it is never near. The distance is measured in plain degrees: 0.03 off both ways gives about
// 0.042 and is kept, 0.04 both ways gives about 0.057 and is not.
business.post('/toilet/queryBuildingPositions', ({ world, account, body }) =>
  sitesOf(world, account).flatMap(({ id, districtName }) =>
    buildingsOf(world, id)
      .filter(({ latitude = 99, longitude = 999 }) => Math.hypot(latitude - body.lat, longitude - body.lon) < near)
      .map(({ id, name, latitude, longitude }) => ({ id, latitude, longitude, title: `${districtName}-${name}` })),
  ),
)

/** The restrooms of a site from which somebody chooses, narrowed by place and kind. */
function offered(call: Call) {
  // The installType belongs to the site and is repeated on every restroom. In the rows below, no
  // puts the building's name before the restroom's own number, as "A座" and "3F-男卫" give "A座3F-男卫",
  // and the floor's name is cut from the restroom's name once, where it first occurs.
  const { id, installType } = siteAsked(call)
  return toiletsOf(call.world, id)
    .filter(isWithin(call.body))
    .map(({ building, floor, toilet }) => ({
      id: toilet.id,
      no: building.name + toilet.no,
      name: toilet.name.replace(floor.name, ''),
      floor: floor.name,
      gender: toilet.gender,
      installType,
    }))
}
business.post('/toilet/queryToiletByProperty', offered)
// Splits what offered returns into two lists, so the filters of the request hold for both: a
// restroom in the user's care that they exclude appears in neither.
business.post('/toilet/queryToiletGroupByuserId', call => {
  const { districtId, userId } = call.body
  const own = new Set(toiletsInCare(call.world, districtId, Number(userId)).map(({ toilet }) => toilet.id))
  const all = offered(call)
  return {
    checkToiletList: all.filter(({ id }) => own.has(id)),
    uncheckToiletList: all.filter(({ id }) => !own.has(id)),
  }
})

// Who looks after which restroom.
business.get('/toilet/queryToiletByDistrictAndManage', call =>
  buildingsOf(call.world, siteAsked(call).id).map(({ id, name, floors }) => ({
    buildId: id,
    name,
    floor: floors.map(({ name, toilets }) => ({
      floor: name,
      toilets: toilets.map(toilet => ({
        toiletId: toilet.id,
        toiletName: toilet.no,
        gender: toilet.gender,
        userCount: caretakersOf(call.world, toilet.id).length,
      })),
    })),
  })),
)

/** A restroom whose cleaners the user may choose. */
function toiletManaged({ world, account }: Call, id: unknown) {
  // An unknown restroom, an account with roleId 2 and a site that is not the user's all get the
  // same refusal, so the answer does not tell which it was. Callers go on with the returned spot
  // instead of the id from the request.
  const spot = find.toilet(world, id)
  if (!spot || account.roleId === 2 || !sitesOf(world, account).some(site => site.id === spot.districtId))
    refuse('您没有管理该场所的权限')
  return spot
}
business.get('/toilet/queryToiletManageById', call => {
  const { building, floor, toilet } = toiletManaged(call, call.query.id)
  return { id: toilet.id, no: toilet.no, position: building.name + floor.name, gender: toilet.gender }
})
business.get('/toilet/queryToiletUser', call => {
  // The caretakers are kept as user ids. The answer follows the order of the accounts, and an id
  // without an account drops out.
  const caretakers = caretakersOf(call.world, toiletManaged(call, call.query.toiletId).toilet.id)
  return accounts(call.world)
    .filter(({ userId }) => caretakers.includes(userId))
    .map(({ userId, name, sex, account }) => ({ id: userId, name, sex, no: account }))
})
business.get('/toilet/getManageUser', call => {
  const { districtId, toilet } = toiletManaged(call, call.query.toiletId)
  const caretakers = caretakersOf(call.world, toilet.id)
  // Both lists are drawn from the team of the restroom's site, so a caretaker who is not in that
  // team shows up in neither.
  const team = teamOf(call.world, districtId)
  return {
    manageUserList: team.filter(({ id }) => caretakers.includes(id)),
    unmanageUserList: team.filter(({ id }) => !caretakers.includes(id)),
  }
})
business.post('/toilet/saveClearingUsersByToilet', call => {
  const { districtId, toilet } = toiletManaged(call, call.body.toiletId)
  // The ids come as one text with commas. Empty pieces must go before the conversion, because
  // Number('') is 0: "12,,15" gives 12 and 15, and an empty text gives an empty list, which leaves
  // the restroom without cleaners.
  const chosen = String(call.body.userIds).split(',').filter(Boolean).map(Number)
  const team = cleanersAt(call.world, districtId).map(({ userId }) => userId)
  // The whole choice is checked before anything is stored, so one id from outside the site leaves
  // the caretakers as they were.
  if (chosen.some(id => !team.includes(id))) refuse('所选保洁员不在当前站点')
  setCaretakers(call.world, toilet.id, chosen)
})
business.get('/toilet/clearToiletUserByBuildingId', call => {
  const building = find.building(call.world, call.query.buildingId) ?? refuse('楼座不存在')
  // Each restroom passes through toiletManaged before its list is emptied. The restrooms of one
  // building share a site, so a refusal comes at the first one, before anything has changed.
  for (const { toilets } of building.floors)
    for (const { id } of toilets) setCaretakers(call.world, toiletManaged(call, id).toilet.id, [])
})

/** The kinds of restroom in a building. */
business.get('/toilet/queryToilettypeByBuildingId', ({ world, query }) => [
  ...new Set(find.building(world, query.buildingId)?.floors.flatMap(({ toilets }) => toilets.map(one => one.gender))),
])
