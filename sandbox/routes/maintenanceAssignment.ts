// Faults that users have reported, until they are mended.
import { accounts } from '../people/accounts'
import { devices, ownDevice } from '../devices/devices'
import { files } from '../files'
import { pageOf } from '../lists'
import { spotName, spotOf } from '../sites/places'
import { business, refuse, whole, type Call } from '../server'
import { sites } from '../sites/sites'
import { records } from '../world'

export interface MaintenanceAssignment {
  id: number
  userId: number
  snCode: string
  typeContent: string
  memo: string
  toiletNo: string
  positions: string
  handlerName?: string
  handlerMobile?: string
  createTime: number
  /** 0 reported, 1 handed out, 2 taken on, 3 on the way, 4 being solved, 5 solved. */
  status: number
  /** Addresses of what went with the report. */
  voice?: string
  pictures?: string[]
}

const faults = ['不出纸', '纸仓门打不开', '二维码损坏', '出纸长度不对', '屏幕不亮', '语音不响']

export const maintenanceAssignments = records('maintenanceAssignments', world => {
  const [cleaner] = accounts(world)
  const handler = accounts(world).find(({ roleId }) => roleId === 1)!
  return Array.from({ length: 23 }, (_, nth): MaintenanceAssignment => {
    const status = nth < 6 ? nth : 5
    const { snCode, districtId } = devices(world)[nth % 3]
    const { districtName } = sites(world).find(({ id }) => id === districtId)!
    return {
      id: 5000 - nth,
      userId: cleaner.userId,
      snCode,
      typeContent: faults[nth % faults.length],
      memo: nth % 2 ? '' : '早上巡检时发现，重启后没有恢复。',
      toiletNo: String(101 + (nth % 10)),
      positions: `${districtName} 一楼 ${nth % 2 ? '男' : '女'}卫生间 ${(nth % 6) + 1}号位`,
      createTime: Date.now() - nth * 31 * 3_600_000,
      status,
      ...(status > 1 && { handlerName: handler.name, handlerMobile: handler.mobile }),
    }
  })
})

const own = ({ world, account }: Call) =>
  maintenanceAssignments(world).filter(({ userId }) => userId === account.userId)
const named = (call: Call) => own(call).find(({ id }) => id === Number(call.query.id)) ?? refuse('报修记录不存在')

business.post('/maintenanceAssignment/queryMaintenanceAssignmentByAgent', call =>
  whole({ code: 0, err: '', ...pageOf(own(call), call.body) }),
)
business.get('/maintenanceAssignment/queryMaintenanceAssignmentDetail', named)
business.get('/maintenanceAssignment/updateMaintenanceAssignment', call => {
  const assignment = named(call)
  if (assignment.status !== 4) refuse('当前状态不可确认解决')
  assignment.status = 5
})

business.post('/maintenanceAssignment/addMaintenanceAssignment', call => {
  const { typeContent, memo, voice, picture1, picture2, picture3, picture4 } = call.body
  const device = ownDevice(call, call.body)
  const sent = [voice, picture1, picture2, picture3, picture4].filter(Boolean)
  // The path of a file on somebody's phone helps nobody.
  if (sent.some(address => !files(call.world).some(({ url }) => url === address))) refuse('附件未上传，请重新提交')
  const spot = spotOf(call.world, device)
  maintenanceAssignments(call.world).unshift({
    id: call.world.nextId(),
    userId: call.account.userId,
    snCode: device.snCode,
    typeContent,
    memo,
    toiletNo: spot?.toilet.no ?? '',
    positions: spotName(spot),
    createTime: Date.now(),
    status: 0,
    voice,
    pictures: sent.filter(address => address !== voice),
  })
})
