// How much paper a dispenser has left, in a word.

const colours = { 充足: '#67CA7A', 较低: '#F5A62D', 极低: '#FF2525', 无纸: '#000000', 未知: '#ababab' }
export type PaperState = keyof typeof colours | ''
const words = Object.keys(colours) as PaperState[]

/** What the servers may say about a dispenser's paper. */
interface PaperFields {
  piState?: unknown
  paperStatus?: unknown
  paperStateText?: unknown
  paperRingPercent?: unknown
  paperPercent?: unknown
}

const wordOf = (value: unknown) => words.find(word => word === String(value ?? '').trim())
const numberOf = (value: unknown) => (value === undefined || value === null || value === '' ? NaN : Number(value))

/** Empty when nothing tells. */
export function paperStateOf(device?: PaperFields | null): PaperState {
  if (!device) return ''
  if (Number(device.piState) === 1) return '无纸'
  const text = String(device.paperStateText ?? '')
  const told = wordOf(device.paperStatus) ?? words.find(word => text.includes(word)) ?? wordOf(device.paperRingPercent)
  if (told) return told
  const ring = numberOf(device.paperRingPercent)
  if (ring >= 100) return '充足'
  if (ring > 0) return '较低'
  return ring <= 0 || numberOf(device.paperPercent) <= 0 ? '极低' : ''
}

export const paperStateColor = (state: PaperState) => (state ? colours[state] : '')
export const paperColorOf = (device?: PaperFields | null) => paperStateColor(paperStateOf(device))
