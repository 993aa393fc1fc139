// What foam machines and gateways said to the servers, and the servers to them.
import { pageOf } from '../lists'
import type { Call } from '../server'
import { records, type World } from '../world'

interface Line {
  createTime: number
  /** 0 from the device, 1 to it. */
  messageType: 0 | 1
  kind: number
  logContent: string
}

const usual: [kind: number, messageType: 0 | 1, logContent: string][] = [
  [21, 0, '心跳：电压 6120mV，剩余液量 62%'],
  [23, 0, '出液 1 次，累计 318 次'],
  [12, 0, '锁状态：已关闭'],
  [10, 0, '设备上线，信号强度 -68dBm'],
  [117, 1, '读取配置'],
  [24, 0, '配置：最大出液 2000 次，低液 1600 次'],
]
const ofGateways: typeof usual = [
  [2, 0, '信号强度 -71dBm'],
  [110, 1, '扫描附近设备'],
  [3, 0, '扫描到 4 台设备'],
  [101, 1, '指示灯：开'],
]

/** By serial number, newest first. */
const talk = records('deviceTalk', () => new Map<string, Line[]>())

/**
 * The first question about a serial number makes up 68 lines and keeps them, so later calls get
 * the same array, to which say adds. They run back evenly from now to just after midnight: asked
 * at 17:00, they lie 15 minutes apart and the last is from 00:15.
 */
function talkOf(world: World, snCode: string) {
  const all = talk(world)
  if (!all.has(snCode)) {
    const texts = snCode.startsWith('X7') ? [...ofGateways, ...usual] : usual
    const startOfDay = new Date().setHours(0, 0, 0, 0)
    const now = Date.now()
    all.set(
      snCode,
      Array.from({ length: 68 }, (_, nth) => {
        const [kind, messageType, logContent] = texts[nth % texts.length]
        return { kind, messageType, logContent, createTime: now - ((now - startOfDay) * nth) / 68 }
      }),
    )
  }
  return all.get(snCode)!
}

export function say(world: World, snCode: string, kind: number, logContent: string) {
  talkOf(world, snCode).unshift({ kind, messageType: 1, logContent, createTime: Date.now() })
}

/** A page of it, within the days that are asked for. */
export function talkPage({ world, body }: Call, { snCode }: { snCode: string }) {
  const from = new Date(`${body.start}T00:00`).getTime()
  // T24:00 is the midnight that ends the day, so the last day counts in full while the bound
  // itself is left out. A missing date gives NaN, which no line passes.
  const to = new Date(`${body.end}T24:00`).getTime()
  // An empty list lets all kinds through.
  const kinds = body.logType as number[]
  const found = talkOf(world, snCode).filter(
    ({ createTime, kind }) => createTime >= from && createTime < to && (!kinds.length || kinds.includes(kind)),
  )
  const page = pageOf(found, body)
  // A page without lines has null for its rows, not an empty list.
  return { ...page, rows: page.rows.length ? page.rows : null }
}
