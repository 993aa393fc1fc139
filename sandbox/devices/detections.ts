// The tests that devices go through before they are shipped, point by point.
import { accounts, type Account } from '../people/accounts'
import { logOf } from './dispenserCommands'
import { agents } from '../people/agents'
import { samplePicture } from '../files'
import { refuse } from '../server'
import { records, type World } from '../world'

interface Point {
  /** The same in all records. */
  detectionPointId: number
  detectionPoint: string
  detectionStandard: string
  detectionMethod: string
  /** 1: it must be passed. */
  necessaryState: 0 | 1
  /** The device's log has to show it: these events. */
  events?: string[]
}
/**
 * Points must be passed unless more says otherwise: it is spread last and so overrides the default
 * necessaryState.
 */
const point = (
  detectionPointId: number,
  detectionPoint: string,
  detectionStandard: string,
  detectionMethod: string,
  more: Partial<Point> = {},
): Point => ({ detectionPointId, detectionPoint, detectionStandard, detectionMethod, necessaryState: 1, ...more })

const groups: { detectionType: string; points: Point[] }[] = [
  {
    detectionType: '外观检测',
    points: [
      point(1, '外壳', '无划痕、无变形，缝隙小于 1mm', '在灯光下目视检查机身各面'),
      point(2, '铭牌与二维码', '字迹清晰，扫码可识别', '用手机扫描机身二维码'),
      point(3, '包装配件', '钥匙、螺丝包、说明书齐全', '对照装箱单清点', { necessaryState: 0 }),
    ],
  },
  {
    detectionType: '功能检测',
    points: [
      point(4, '开锁', '3 秒内弹开纸仓门', '点击“网络开锁”', { events: ['网络开锁', '蓝牙开锁'] }),
      point(5, '纸量检测', '读数与实际纸卷相差小于 5%', '装入标准纸卷后点击“纸量检测”', { events: ['纸量检测'] }),
      point(6, '语音播报', '声音清晰，无杂音', '按下测试键听取播报', { necessaryState: 0 }),
    ],
  },
]
/**
 * The same point objects without their groups, for finding one by id. The groups themselves matter
 * just for the layout in detectionDetail.
 */
const points = groups.flatMap(group => group.points)

export interface Detection {
  id: number
  snCode: string
  /** 0 being tested, 1 submitted, 2 shipped. */
  detectionState: 0 | 1 | 2
  userName: string
  createTime: number
  agentId: number
  agentName: string
  /** By the id of the point: 0 untested, 1 passed, 2 failed. */
  results: Record<number, 0 | 1 | 2>
  picList: { url: string; fileName: string }[]
  sendUserName?: string
  sendTime?: number
  memo?: string
}

/**
 * Seeds 41 records whose nth runs on through the three states, 0 to 12, 13 to 16 and 17 to 40, so
 * that no serial number occurs twice.
 */
const all = records('detections', world => {
  // While being tested, a record has its first nth % 4 points passed: nth 6 gives points 1 and 2.
  // Any later state marks all points passed, the optional ones too. The serial drops the leading 1
  // of the sum to keep its zeros: nth 3 gives 100031, then X1230300031.
  const begun = (nth: number, detectionState: Detection['detectionState']): Detection => ({
    id: world.nextId(),
    snCode: `X12303${String(100_001 + nth * 10).slice(1)}`,
    detectionState,
    userName: nth % 2 ? '李代理' : '吴安装',
    createTime: Date.now() - (nth + 1) * 5_400_000,
    agentId: agents[nth % 3 ? 0 : 1].id,
    agentName: agents[nth % 3 ? 0 : 1].name,
    results: Object.fromEntries(
      points.map(({ detectionPointId: id }) => [id, detectionState || id <= nth % 4 ? 1 : 0] as const),
    ),
    picList: [],
  })
  // Sent after it was created: nth 17 begins 27 hours ago and ships 17 hours ago.
  const shipped = (nth: number): Detection => ({
    ...begun(nth, 2),
    picList: ['正面', '装箱'].map((word, side) => ({ ...samplePicture(world, word), fileName: `${nth}-${side}.jpg` })),
    sendUserName: '李代理',
    sendTime: Date.now() - nth * 3_600_000,
    memo: nth % 2 ? '随车送货' : '',
  })
  return [
    ...Array.from({ length: 13 }, (_, nth) => begun(nth, 0)),
    ...Array.from({ length: 4 }, (_, nth) => begun(nth + 13, 1)),
    ...Array.from({ length: 24 }, (_, nth) => shipped(nth + 17)),
  ]
})

/** Newest first. */
export const detections = (world: World) => [...all(world)].sort((one, other) => other.createTime - one.createTime)
/**
 * Number() lets an id that arrives as text match; one that is not a number becomes NaN and equals
 * no id.
 */
export const detectionById = (world: World, id: unknown) =>
  all(world).find(one => one.id === Number(id)) ?? refuse('检测记录不存在')

/**
 * One unshipped record per serial number. A shipped one does not block, so a device can be tested
 * again. Results start empty, which detectionDetail shows as 0, untested.
 */
export function addDetection(world: World, snCode: string, { name }: Account) {
  if (all(world).some(one => one.snCode === snCode && one.detectionState !== 2)) refuse('该设备已有检测记录')
  const [{ id: agentId, name: agentName }] = agents
  const record: Detection = {
    id: world.nextId(),
    snCode,
    detectionState: 0,
    userName: name,
    createTime: Date.now(),
    agentId,
    agentName,
    results: {},
    picList: [],
  }
  all(world).push(record)
  return record
}

/**
 * Takes the very object held in the list, as detectionById returns it. A copy would get index -1,
 * and splice would then remove the last record instead.
 */
export function deleteDetection(world: World, record: Detection) {
  if (record.detectionState === 2) refuse('已发货的记录不能删除')
  all(world).splice(all(world).indexOf(record), 1)
}

/** What the device has said since the test began about one of its points. */
export function signsOf(world: World, { snCode, createTime }: Detection, pointId: number) {
  // An unknown point, or one without events, ends with an empty list and so has no signs.
  const { events = [] } = points.find(({ detectionPointId }) => detectionPointId === pointId) ?? {}
  // Lines older than the test do not count. The history that logOf makes up on first use starts
  // about 2.7 hours back, so it cannot pass a point of a test begun just now.
  return logOf(world, snCode).filter(({ event, modifyTime }) => modifyTime >= createTime && events.includes(event))
}

/** Sets a point's result; says why not when it cannot be. */
export function judge(world: World, record: Detection, pointId: number, result: 0 | 1 | 2) {
  // An unknown point is refused, while the two cases below hand back their reason as text.
  // Undefined means that the result was set.
  const named = points.find(({ detectionPointId }) => detectionPointId === pointId) ?? refuse('检测项不存在')
  if (record.detectionState) return '该设备已提交检测，不能修改'
  // Just a pass needs proof from the log; setting a point to failed or back to untested goes
  // through without it.
  if (result === 1 && named.events && !signsOf(world, record, pointId).length)
    return `系统未收到设备的${named.detectionPoint}记录，请先操作设备`
  record.results[pointId] = result
}

/** The record as testers see it. */
export function detectionDetail({ id, results, picList, ...record }: Detection) {
  // detailId joins record and point: record 57, point 4 gives 5704. It stays unique while point
  // ids are below 100.
  return {
    recordingId: id,
    ...record,
    picList: picList.map(({ url }) => ({ url })),
    typeList: groups.map(({ detectionType, points }) => ({
      detectionType,
      totalCount: points.length,
      passCount: String(points.filter(({ detectionPointId }) => results[detectionPointId] === 1).length),
      pointList: points.map(({ events, ...point }) => ({
        ...point,
        detailId: id * 100 + point.detectionPointId,
        resultState: results[point.detectionPointId] ?? 0,
        systemState: events ? 1 : 0,
      })),
    })),
  }
}

/** Points that may be left out do not hold a device up; all others must be passed. */
export function submitDetection(record: Detection) {
  if (record.detectionState) refuse('该设备已提交检测')
  // Untested and failed count alike, since anything but 1 is missing. Points 3 and 6 are optional,
  // so even a failed 6 lets the device through.
  const missing = points.filter(point => point.necessaryState && record.results[point.detectionPointId] !== 1)
  if (missing.length) refuse(`还有必检项未通过：${missing.map(({ detectionPoint }) => detectionPoint).join('、')}`)
  record.detectionState = 1
}

export function ship(world: World, record: Detection, { userId }: Account, memo: string) {
  // Shipping follows submission and happens once: state 2 is told it has been shipped, state 0
  // that testing is not finished.
  if (record.detectionState !== 1) refuse(record.detectionState ? '该设备已发货' : '该设备尚未检测完成')
  // Undefined if no account has this userId; the record is shipped all the same.
  const sendUserName = accounts(world).find(one => one.userId === userId)?.name
  Object.assign(record, { detectionState: 2, sendUserName, sendTime: Date.now(), memo })
}
