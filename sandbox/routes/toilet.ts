import { buildingsOf } from '../places'
import { business } from '../server'
import { sitesOf } from '../sites'

/** Buildings that are on the map already. */
const near = 0.05 // degrees
business.post('/toilet/queryBuildingPositions', ({ world, account, body }) =>
  sitesOf(world, account).flatMap(({ id, districtName }) =>
    buildingsOf(world, id)
      .filter(({ latitude = 99, longitude = 999 }) => Math.hypot(latitude - body.lat, longitude - body.lon) < near)
      .map(({ id, name, latitude, longitude }) => ({ id, latitude, longitude, title: `${districtName}-${name}` })),
  ),
)
