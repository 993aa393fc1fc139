// Faults that users have reported, until they are mended.
import { accounts } from '../accounts'
import { devices } from '../devices'
import { pageOf } from '../lists'
import { business, refuse, whole, type Call } from '../server'
import { sites } from '../sites'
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
