// The hours in which dispensers give no paper: of a whole site or of single restrooms.
import { fits, pageOf } from '../lists'
import { buildingsOf, toiletsOf } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { sitesOf } from '../sites/sites'
import { records } from '../world'

/**
 * Times are kept as 'HH:mm:ss' text without a day. Whether toiletId is set decides the scope, and
 * the type in the listing is derived from it.
 */
interface Period {
  id: number
  districtId: number
  /** None for the hours of a whole site. */
  toiletId?: number
  paperoutStartTime: string
  paperoutEndTime: string
  createTime: number
}
export const periods = records('periods', world => {
  // The end comes before the start among the parameters: at(101, '23:30:00', '05:30:00') stores
  // paperoutEndTime 23:30:00 and paperoutStartTime 05:30:00. Swapping them would turn the hours
  // around.
  const at = (districtId: number, paperoutEndTime: string, paperoutStartTime: string, toiletId?: number): Period => ({
    id: world.nextId(),
    districtId,
    toiletId,
    paperoutStartTime,
    paperoutEndTime,
    createTime: Date.now() - 86_400_000,
  })
  return [
    at(101, '23:30:00', '05:30:00'),
    at(101, '12:00:00', '13:00:00', 101111),
    at(101, '12:00:00', '13:00:00', 101112),
    at(102, '21:00:00', '06:00:00'),
  ]
})

/**
 * Looks into the body first and then the query, so that POST and GET routes can share it. The
 * search runs through the caller's own sites, so an unknown site and one without rights get the
 * same refusal.
 */
const siteAsked = ({ world, account, body, query }: Call) =>
  sitesOf(world, account).find(({ id }) => id === Number(body.districtId ?? query.districtId)) ?? refuse('无该站点权限')

business.post('/paperOutTask/listByPage', call => {
  const { id, districtName } = siteAsked(call)
  const rooms = toiletsOf(call.world, id)
  const rows = periods(call.world)
    .filter(({ districtId }) => districtId === id)
    .map(period => {
      // For the hours of a whole site toiletId is undefined and no room matches; room and
      // toiletName then stay undefined.
      const room = rooms.find(({ toilet }) => toilet.id === period.toiletId)
      const toiletName = room && `${room.building.name}${room.toilet.name}`
      // The type is 1 for a single restroom and 0 for a whole site. It isn't stored, which is why
      // the filter on it comes after this step.
      return { ...period, type: period.toiletId ? 1 : 0, districtName, toiletName }
    })
    .filter(({ type }) => fits(type, call.body.type))
    .reverse()
  // New periods are pushed to the end of the store, so the reversed rows begin with the latest.
  // The reversal works on a derived array and leaves the stored order alone.
  return pageOf(rows, call.body)
})

type Node = { id: number; name: string }
/**
 * Gives null instead of an empty array where nothing lies below, as for restrooms or a floor
 * without any. Callers wrap it in an arrow function, since a bare map(node) would pass the index
 * as below.
 */
const node = ({ id, name }: Node, below: object[] = []) => ({ id, name, childNode: below.length ? below : null })
business.get('/paperOutTask/queryToiletByDistrict', call =>
  buildingsOf(call.world, siteAsked(call).id).map(building =>
    node(
      building,
      building.floors.map(floor =>
        node(
          floor,
          floor.toilets.map(toilet => node(toilet)),
        ),
      ),
    ),
  ),
)

/**
 * Two digits are needed in each place, from 00:00:00 to 23:59:59; '9:00:00' and '24:00:00' fail.
 */
const aTime = /^([01]\d|2[0-3]):[0-5]\d:[0-5]\d$/
/**
 * Missing times are refused too, because test turns undefined into the text 'undefined'. The order
 * of the two times isn't compared, so hours may run past midnight.
 */
function timesIn({ body: { paperoutStartTime, paperoutEndTime } }: Call) {
  if (!aTime.test(paperoutStartTime) || !aTime.test(paperoutEndTime)) refuse('请选择时间')
  return { paperoutStartTime, paperoutEndTime }
}
/**
 * Without toiletId the period covers the whole site. timesIn runs while the record is being built,
 * so bad times refuse the call before anything is pushed.
 */
function add(call: Call, toiletId?: number) {
  const { id: districtId } = siteAsked(call)
  const id = call.world.nextId()
  periods(call.world).push({ id, districtId, toiletId, ...timesIn(call), createTime: Date.now() })
}

business.post('/paperOutTask/districtAdd', call => add(call))
business.post('/paperOutTask/batchToiletTaskAdd', call => {
  const rooms = toiletsOf(call.world, siteAsked(call).id).map(({ toilet }) => toilet.id)
  const wanted = (call.body.toiletIdS as unknown[]).map(Number)
  // The whole batch is checked before the first period is stored, so one room of another site
  // leaves none of them behind.
  if (!wanted.length || wanted.some(id => !rooms.includes(id))) refuse('卫生间不属于该站点')
  for (const id of wanted) add(call, id)
})

function periodAsked({ world, account, body }: Call) {
  const period = periods(world).find(({ id }) => id === Number(body.id)) ?? refuse('该设置已被删除')
  // The rights are checked against the site stored in the period, not against one named in the
  // request.
  return sitesOf(world, account).some(({ id }) => id === period.districtId) ? period : refuse('无该站点权限')
}
// Overwrites the two times alone; site, restroom and createTime stay. Both arguments are evaluated
// first, so a refusal leaves the period as it was.
business.post('/paperOutTask/update', call => void Object.assign(periodAsked(call), timesIn(call)))
business.post('/paperOutTask/delete', call => {
  const all = periods(call.world)
  all.splice(all.indexOf(periodAsked(call)), 1)
})
