// Smart spaces: restrooms whose lights and fans can be switched.
import { toiletsOf, type Spot } from '../sites/places'
import { business, refuse, type Call } from '../server'
import { siteAsked, sitesOf } from '../sites/sites'
import { records } from '../world'

const kinds = [
  { devTypeCode: 'body', devType: 0, name: '人体感应' },
  { devTypeCode: 'switch', devType: 22, name: '照明灯' },
  { devTypeCode: 'switch', devType: 22, name: '镜前灯' },
  { devTypeCode: 'airConditionerPanel', devType: 21, name: '新风面板' },
]

/** What is off, by the id of its switch; null: nobody knows. */
export const switches = records('switches', (): Record<string, 0 | 1 | null> => ({ '101111-0': null, '101111-2': 0 }))

const devicesIn = ({ world }: Call, { toilet }: Spot) =>
  kinds.map((kind, nth) => {
    const devId = `${toilet.id}-${nth}`
    const state = switches(world)[devId]
    return { ...kind, devId, serviceStatus: state === undefined ? 1 : state }
  })

/** The restroom with these lights, if it is at one of the user's sites. */
const roomOf = ({ world, account }: Call, id: unknown) =>
  sitesOf(world, account)
    .flatMap(site => toiletsOf(world, site.id))
    .find(({ toilet }) => String(toilet.id) === String(id)) ?? refuse('空间不存在')

business.post('/kevra/kevraGroupList', call =>
  toiletsOf(call.world, siteAsked(call).id)
    .filter(({ building, floor }) => building.id === Number(call.body.buildingId) && floor.name === call.body.floor)
    .map(spot => ({ netId: spot.toilet.id, scenesName: spot.toilet.name, devList: devicesIn(call, spot) })),
)
business.post('/kevra/queryDevByType', call => devicesIn(call, roomOf(call, call.body.netId)))
business.post('/kevra/kevraDevControl', call => {
  const { devId, serviceStatus } = call.body
  const [room, nth] = String(devId).split('-')
  roomOf(call, room)
  if (kinds[Number(nth)]?.devTypeCode === 'body') refuse('感应器不支持开关')
  switches(call.world)[devId] = serviceStatus === 1 ? 1 : 0
})
