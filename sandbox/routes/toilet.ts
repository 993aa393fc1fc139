// The restrooms of the sites.
import { toiletsInCare } from '../cleaners'
import { fits } from '../lists'
import { buildingsOf, toiletsOf } from '../places'
import { business, type Call } from '../server'
import { sitesOf } from '../sites'
import { siteAsked } from './property'

/** Buildings that are on the map already. */
const near = 0.05 // degrees
business.post('/toilet/queryBuildingPositions', ({ world, account, body }) =>
  sitesOf(world, account).flatMap(({ id, districtName }) =>
    buildingsOf(world, id)
      .filter(({ latitude = 99, longitude = 999 }) => Math.hypot(latitude - body.lat, longitude - body.lon) < near)
      .map(({ id, name, latitude, longitude }) => ({ id, latitude, longitude, title: `${districtName}-${name}` })),
  ),
)

/** The restrooms of a site from which somebody chooses, narrowed by place and kind. */
function offered(call: Call) {
  const { id, installType } = siteAsked(call)
  const { buildingId, floor, gender } = call.body
  return toiletsOf(call.world, id)
    .filter(
      spot => fits(spot.building.id, buildingId) && fits(spot.floor.name, floor) && fits(spot.toilet.gender, gender),
    )
    .map(({ floor, toilet }) => ({
      id: toilet.id,
      no: toilet.no,
      name: toilet.name.replace(floor.name, ''),
      floor: floor.name,
      gender: toilet.gender,
      installType,
    }))
}
business.post('/toilet/queryToiletByProperty', offered)
business.post('/toilet/queryToiletGroupByuserId', call => {
  const { districtId, userId } = call.body
  const own = new Set(toiletsInCare(call.world, districtId, Number(userId)).map(({ toilet }) => toilet.id))
  const all = offered(call)
  return {
    checkToiletList: all.filter(({ id }) => own.has(id)),
    uncheckToiletList: all.filter(({ id }) => !own.has(id)),
  }
})
