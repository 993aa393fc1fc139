// What was done with devices, and what they and the server said to each other.
import { detectionById, signsOf } from '../devices/detections'
import { devices, foamMachines, inRights } from '../devices/devices'
import { gateways } from '../devices/gateways'
import { logOf } from '../devices/dispenserCommands'
import { standbyLog } from '../devices/standbys'
import { fits, pageOf } from '../lists'
import { business, refuse, whole } from '../server'
import { records } from '../world'

interface Line {
  createTime: number
  messageType: 0 | 1
  logType: number
  logContent: string
}
const texts: [logType: number, messageType: 0 | 1, logContent: string][] = [
  [0, 0, '设备上线，信号强度 -71dBm'],
  [1, 0, '出纸 80cm，剩余 62%'],
  [5, 0, '红外检测：有人'],
  [2, 0, 'RFID 读取纸卷 VM20260412'],
  [7, 1, '下发指令：开锁'],
  [7, 0, '锁状态：已打开'],
  [10, 0, '电池电压 5.8V'],
]
export const socketLog = records('socketLog', (): Line[] => {
  const startOfDay = new Date().setHours(0, 0, 0, 0)
  const now = Date.now()
  return Array.from({ length: 64 }, (_, nth) => {
    const [logType, messageType, logContent] = texts[nth % texts.length]
    return { logType, messageType, logContent, createTime: now - ((now - startOfDay) * nth) / 64 }
  })
})

business.post('/hardwareLog/socketLogByPage', ({ world, body, account }) => {
  const device = devices(world).find(({ snCode }) => snCode === body.snCode)
  if (!device || !inRights(world, account, device)) refuse('该设备无操作权限')
  const from = new Date(`${body.start}T00:00`).getTime()
  const to = new Date(`${body.end}T24:00`).getTime()
  const kinds = String(body.logType).split(',').filter(Boolean).map(Number)
  const found = socketLog(world).filter(
    ({ createTime, logType }) => createTime >= from && createTime < to && (!kinds.length || kinds.includes(logType)),
  )
  const page = pageOf(found, body)
  return whole({ code: 0, ...page, rows: page.rows.length ? page.rows : null })
})

business.post('/hardwareLog/queryByPage', call => {
  const { world, account, body } = call
  const all = [...devices(world), ...foamMachines(world), ...gateways(world)]
  const device = all.find(({ snCode }) => snCode === body.snCode) ?? refuse('设备不存在')
  if (!inRights(world, account, device)) refuse('该设备无操作权限')
  if (body.logType === '备用机操作日志') {
    const entries = standbyLog(world).filter(({ snCode }) => snCode === device.snCode)
    return whole({ code: 0, ...pageOf(entries, body) })
  }
  const lines = logOf(world, device.snCode).filter(({ logType }) => fits(logType, body.logType))
  const page = pageOf(lines, body)
  return whole({ code: 0, ...page, rows: page.rows.map(line => ({ ...line, createTime: line.modifyTime })) })
})

/** What a device under test has said about one point of its test. */
business.post('/hardwareLog/signLog', ({ world, body }) => {
  const lines = signsOf(world, detectionById(world, body.id), Number(body.detectionId))
  return pageOf(
    lines.map(({ modifyTime, event, name }) => ({ createTime: modifyTime, content: `${event}（${name}）` })),
    body,
  )
})
