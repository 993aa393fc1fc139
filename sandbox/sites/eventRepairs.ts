// What people at a site want to have mended, and what has become of it.
import { samplePicture } from '../files'
import { records } from '../world'

interface Step {
  createTime: string
  cpuserName: string
  memo: string
}
export interface EventRepair {
  id: number
  districtId: number
  no: string
  /**
   * 0 still open, 1 mended and told in `processed`, 2 withdrawn and told in `cancelled`.
   */
  state: 0 | 1 | 2
  createTime: string
  nickName: string
  mobile: string
  wxHeadPicUrl: string
  address: string
  eventTypeContent: string
  memo: string
  picList: { id: number; fileUrl: string }[]
  processed?: Step & { picList: { id: number; fileUrl: string }[] }
  cancelled?: Step & { actionType: number; typeContent: string }
  /**
   * Empty until somebody has rated the work; among the samples only the fifth has a rating.
   */
  evaluated: (Step & { appraiseLevel: number })[]
}

export const cancelReasons = ['重复申报', '非本站点问题', '其他'].map((value, nth) => ({ key: nth + 1, value }))

/**
 * toISOString writes UTC, so the time is first moved by the local offset. At UTC+8 the offset is
 * -480 minutes; taking it away adds 8 hours, and 02:00 UTC reads 10:00:00. The slice cuts off the
 * milliseconds and the Z.
 */
export const timeAt = (at = Date.now()) =>
  new Date(at - new Date(at).getTimezoneOffset() * 60_000).toISOString().slice(0, 19).replace('T', ' ')

const samples: [type: string, address: string, memo: string, state: 0 | 1 | 2][] = [
  ['水龙头漏水', 'A座一楼女卫', '左边第二个水龙头关不紧', 0],
  ['灯不亮', 'A座一楼男卫', '进门的灯一直闪', 0],
  ['门锁损坏', 'A座二楼女卫', '3号隔间锁不上', 1],
  ['地面湿滑', 'A座一楼大厅', '请放防滑牌', 2],
  ['下水堵塞', 'A座二楼男卫', '小便池排水慢', 1],
]
/**
 * Sites 101 and 102 get the same five samples each, with numbers from SB1011000 and SB1021000 on.
 */
export const eventRepairs = records('eventRepairs', (world): EventRepair[] =>
  [101, 102].flatMap(districtId =>
    samples.map(([eventTypeContent, address, memo, state], nth) => {
      // The first was reported 2 hours ago, the fifth 10 hours ago.
      const at = Date.now() - (nth + 1) * 7_200_000
      // Shared by whatever became of the report, an hour after it came in; each use spreads it
      // into an object of its own and adds a memo.
      const step = { createTime: timeAt(at + 3_600_000), cpuserName: '陈保洁' }
      const { fileId, url } = samplePicture(world, '现场')
      return {
        id: world.nextId(),
        districtId,
        no: `SB${districtId}${1000 + nth}`,
        state,
        createTime: timeAt(at),
        nickName: '站点访客',
        mobile: `1390000${1000 + nth}`,
        wxHeadPicUrl: '',
        address,
        eventTypeContent,
        memo,
        picList: nth % 2 ? [] : [{ id: fileId, fileUrl: url }],
        processed: state === 1 ? { ...step, memo: '已修好', picList: [] } : undefined,
        cancelled: state === 2 ? { ...step, memo: '', actionType: 2, typeContent: '重复申报' } : undefined,
        evaluated: nth === 4 ? [{ ...step, cpuserName: '王物业', memo: '很及时', appraiseLevel: 5 }] : [],
      }
    }),
  ),
)
