// The test of a device before it is shipped: groups of points, each passed or failed.

/** 0 untested, 1 passed, 2 failed. */
export type Result = 0 | 1 | 2

export interface TestPoint {
  detailId: number
  detectionPointId: number
  detectionPoint: string
  detectionStandard: string
  detectionMethod: string
  /** 1: it must be passed; others may be skipped. */
  necessaryState: number
  resultState: Result
  /** Not 0: the device's own log tells of it. */
  systemState?: number | null
}
export interface TestGroup {
  detectionType: string
  totalCount: number
  passCount: number
  pointList: TestPoint[] | null
}
export interface Detection {
  recordingId: number
  snCode: string
  /** 0 being tested, 1 submitted, 2 shipped. */
  detectionState: 0 | 1 | 2
  userName: string
  createTime: number
  typeList: TestGroup[] | null
  picList: { url: string }[] | null
  sendUserName?: string | null
  sendTime?: number | null
  memo?: string | null
}

/** The same mark again takes the result back. */
export const resultAfter = (resultState: Result, mark: 1 | 2): Result => (resultState === mark ? 0 : mark)

/** Notes what the servers have accepted. */
export function settle(group: TestGroup, point: TestPoint, resultState: Result) {
  const gained = Number(resultState === 1) - Number(point.resultState === 1)
  point.resultState = resultState
  group.passCount = Math.min(group.totalCount, Math.max(0, Number(group.passCount) + gained))
}

/** One look at a time: a newer one would drop the answer for which a mark still waits. Those that wait share the next. */
export function inTurn(look: () => Promise<void>) {
  let last = Promise.resolve()
  let next: Promise<void> | undefined
  function begin() {
    next = undefined
    return look()
  }
  return () => (next ??= last = last.then(begin, begin))
}

export const isFinished = ({ passCount, totalCount }: TestGroup) => Number(passCount) === Number(totalCount)

export const mustBeTested = ({ necessaryState, resultState }: TestPoint) => necessaryState === 1 && !resultState

/** Why a test cannot be submitted. Whether unfinished groups hold it up is for the servers to say. */
export function obstacleIn(groups: TestGroup[]) {
  const points = groups.filter(isFinished).flatMap(({ pointList }) => pointList ?? [])
  if (points.some(({ necessaryState, resultState }) => necessaryState === 1 && resultState === 2))
    return '有必检检测未通过，请重新进行检测'
  if (points.some(mustBeTested)) return '有未检测的检测项，不能进行提交'
}
