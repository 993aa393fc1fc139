import { business, refuse } from '../server'
import { sitesOf } from '../sites'

business.post(
  '/district/queryDistrictById',
  ({ world, body, account }) =>
    sitesOf(world, account).find(({ id }) => String(id) === String(body.id)) ?? refuse('站点不存在'),
)
