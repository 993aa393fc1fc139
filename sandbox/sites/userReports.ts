// What users of the restrooms report, and what staff write about it.
import { devices } from '../devices/devices'
import { records } from '../world'
import { spotName, spotOf } from './places'

/**
 * Seeds up to 26 sample reports, taken from the first devices that are online, and the notes and
 * replies that staff wrote on them. The world builds either list when it is first read and then
 * keeps it. A report's place in the list decides its problem, its state and its age.
 */
export interface UserReport {
  id: number
  districtId: number
  position: string
  snCode: string
  context: string
  handleState: 0 | 1 | 2
  replyState: 0 | 1
  islockState: 0 | 1
  lockState: number
  mobile: string
  createTime: number
}
/**
 * Picked by place modulo 4. The plea to unlock must stay at index 2, because the same remainder
 * marks a report as urgent.
 */
const problems = ['没有纸了', '出纸口卡纸,_设备没有反应', '取不到纸，请帮忙开锁', '屏幕不亮']

export const userReports = records('userReports', (world): UserReport[] =>
  devices(world)
    .filter(({ online }) => online === 1)
    .slice(0, 26)
    .map((device, nth) => {
      const urgent = nth % 4 === 2
      // Places 9 to 12 of each 13 give 2; elsewhere every third gives 1. So place 5 gives 1 and,
      // being odd, a reply; place 11 gives 2.
      const handled = ([0, 0, 1, 2] as const)[nth % 13 > 8 ? 3 : nth % 3]
      return {
        id: world.nextId(),
        districtId: device.districtId,
        position: spotName(spotOf(world, device)),
        snCode: device.snCode,
        context: problems[nth % 4],
        handleState: handled,
        replyState: handled === 1 && nth % 2 ? 1 : 0,
        islockState: urgent ? 1 : 0,
        lockState: urgent ? 0 : 99,
        mobile: `139****${1000 + nth * 37}`,
        createTime: Date.now() - nth * 3_600_000,
      }
    }),
)

export interface ReportEntry {
  reportId: number
  /** 0 a note, 1 a reply. */
  type: number
  memo: string
  name: string
  createTime: number
}
/**
 * Reading the reports here seeds them first if need be, so each reportId is one of this world.
 */
export const reportEntries = records('reportEntries', (world): ReportEntry[] =>
  userReports(world)
    .filter(({ handleState }) => handleState === 1)
    .flatMap(({ id, replyState, createTime }) => [
      { reportId: id, type: 0, memo: '已补纸并检查出纸口', name: '陈保洁', createTime: createTime + 600_000 },
      ...(replyState
        ? [
            {
              reportId: id,
              type: 1,
              memo: '您好，问题已经处理，感谢反馈',
              name: '陈保洁',
              createTime: createTime + 900_000,
            },
          ]
        : []),
    ]),
)
