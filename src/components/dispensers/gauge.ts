// What the ring of a dispenser's card shows: how much paper is left, in a word or a percentage.
import { paperStateOf, type PaperState } from './paperState'
import type { ListedDispenser } from './dispenser'

export interface Gauge {
  text: string
  color?: string
  /** A word to be read from afar. */
  large?: boolean
  /** How far the ring is filled, and in which colour. */
  percent: number
  fill?: string
}

const red = '#FF2525'
const grey = '#ababab'
const orange = '#FFA500'

/** For sites whose dispensers are all of one generation. */
export function paperGauge(device: ListedDispenser): Gauge | undefined {
  const { status, rfidUseFlag, rfid, calibratFlag, piState, paperPercent, paperState } = device
  const online = status === 1
  const offline = status === 3
  const empty: Gauge = { text: '无纸', color: online ? '#FF0000' : grey, percent: 0 }

  if (!rfidUseFlag && !calibratFlag) {
    if (piState) return empty
    if (paperState === 0) return { text: '正常', color: online ? undefined : grey, percent: 100, fill: grey }
    return paperState === 1 ? { text: '极低', color: online ? red : grey, percent: 0 } : undefined
  }

  const isEmpty = Number(piState) === 1
  const untagged = !!rfidUseFlag && !rfid
  const stale = !rfidUseFlag || (offline && !untagged)
  const ring = {
    percent: Number(paperPercent ?? 0),
    fill: online && !untagged && !isEmpty ? orange : stale ? grey : undefined,
  }
  if (untagged && !isEmpty) return { ...ring, text: '未知', color: offline ? grey : red }
  if (isEmpty) return { ...empty, ...ring }
  if (paperPercent === undefined) return { ...ring, text: '' }
  return Number(paperPercent) > 0
    ? { ...ring, text: `${paperPercent}%`, color: offline ? grey : undefined }
    : { ...ring, text: '极低', color: offline ? grey : red }
}

/**
 * The same for who changes the rolls: a missing tag is told before missing paper, and the ring shows nothing but a
 * percentage.
 */
export function rollGauge(device: ListedDispenser): Gauge | undefined {
  const { status, rfidUseFlag, rfid, calibratFlag, paperPercent } = device
  const untagged = !!rfidUseFlag && !rfid
  const gauge = paperGauge(untagged ? { ...device, piState: 0 } : device)
  if (!gauge || (!rfidUseFlag && !calibratFlag)) return gauge
  const isPercentage = gauge.text.endsWith('%')
  // A faulty dispenser's paper counts, too: of tagged rolls the percentage, of others that it is nearly out.
  const counts = status === 1 || (status !== 3 && (rfidUseFlag ? isPercentage : gauge.text === '极低'))
  return {
    ...gauge,
    color: counts ? gauge.color : grey,
    percent: isPercentage ? Number(paperPercent) : 0,
    fill: orange,
  }
}

const ringColors: Partial<Record<PaperState, string>> = { 充足: '#67CA7A', 较低: '#F5A62D', 极低: red }
const isMissing = (value: unknown) => value === undefined || value === null || value === ''
const numberIn = (value: unknown) => (isMissing(value) ? NaN : Number(value))

function wordPercent({ paperRingNum, paperRingPercent, paperStateText }: ListedDispenser, word: PaperState) {
  const told = numberIn(paperRingNum)
  if (!isNaN(told)) return Math.min(100, Math.max(0, told))
  const percent = numberIn(paperRingPercent)
  if (percent > 0 && percent < 100) return percent
  if (word === '较低') return paperStateText?.includes('10%') ? 10 : 30
  return word === '充足' ? 100 : word === '极低' ? 5 : 0
}

/** For sites where two generations hang side by side: the paper state as a word. */
export function paperWordGauge(device: ListedDispenser): Gauge {
  const { status, paperStateText, paperRingPercent, rfidUseFlag, calibratFlag, piState, paperState } = device
  const word = paperStateOf(device)
  const ring = { percent: wordPercent(device, word), fill: ringColors[word] }
  const saysNothing =
    isMissing(paperStateText) && isMissing(paperRingPercent) && !rfidUseFlag && !calibratFlag && !piState
  if (saysNothing && paperState === 0) return { ...ring, text: '正常', color: status === 1 ? undefined : grey }
  const text = word || (isMissing(device.paperPercent) ? '' : `${device.paperPercent}%`)
  const large = ['充足', '较低', '极低', '无纸'].includes(text)
  const color = ringColors[word] ?? (large || status === 3 || word === '未知' ? grey : undefined)
  return { ...ring, text, large, color }
}
