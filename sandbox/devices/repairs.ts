// What is wrong with devices, in the words of those who have looked at them.
import { records } from '../world'

export interface Problem {
  id: number
  snCode: string
  installAddress: string
  /** Empty until it has been described. */
  problem: string
  faultSortIds: string
  imageList: { url: string; fileName: string }[]
  userName: string
  createTime: number
}
export const problems = records('problems', (): Problem[] => [])

/** The last kind takes the user's own words. */
const sorts: [id: number, kind: string, faults: string][] = [
  [1, '出纸故障', '不出纸 出纸过长 出纸过短 卡纸 切不断纸'],
  [5, '机身与锁', '纸仓门打不开 纸仓门关不上 外壳破损 锁舌松动'],
  [9, '电路与网络', '不通电 屏幕不亮 设备离线 电池耗电快'],
  [14, '感应与语音', '感应不灵 误感应 语音不响'],
  [22, '其他', ''],
]
export const faultSorts = sorts.map(([id, key, faults]) => ({
  id,
  key,
  value: faults
    .split(' ')
    .filter(Boolean)
    .map((details, nth) => ({ id: id * 10 + nth, details })),
}))
