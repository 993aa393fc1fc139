// Dates and times as every page writes them.

const forms = {
  full: 'Y-M-D  h:m:s',
  date: 'Y-M-D',
  time: 'h:m',
  'h:m:s': 'h:m:s',
  'y-m-d h:m': 'Y-M-D  h:m',
}
export type DateForm = keyof typeof forms
export type DateValue = Date | number | string | null | undefined

// Web views differ in which date texts they read, and take a bare day for one of Greenwich.
const written = /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[T ]+(\d\d?):(\d\d?)(?::(\d\d?))?)?$/

/** Reads milliseconds, seconds as a text of ten digits, and the dates that servers write. */
export function toDate(value: DateValue) {
  if (typeof value !== 'string') return new Date(value ?? NaN)
  const text = value.trim()
  if (/^\d+$/.test(text)) return new Date(Number(text) * (text.length === 10 ? 1000 : 1))
  const [, year, month, day, ...time] = text.match(written) ?? []
  if (!year) return new Date(text)
  const [hours = 0, minutes = 0, seconds = 0] = time.map(part => Number(part ?? 0))
  return new Date(Number(year), Number(month) - 1, Number(day), hours, minutes, seconds)
}

/** The moment in local time; empty for what is no date. */
export function getDate(value: DateValue, form: DateForm = 'full') {
  const date = toDate(value)
  if (Number.isNaN(date.getTime())) return ''
  const parts: Record<string, number> = {
    Y: date.getFullYear(),
    M: date.getMonth() + 1,
    D: date.getDate(),
    h: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
  }
  return forms[form].replace(/[YMDhms]/g, part => String(parts[part]).padStart(2, '0'))
}

const units = { 年: 31536000, 个月: 2592000, 星期: 604800, 天: 86400, 小时: 3600, 分钟: 60, 秒: 1 }

/** A duration in its largest unit; empty below half a second. */
export function timeFormat(milliseconds: number) {
  const seconds = Math.round(milliseconds / 1000)
  const unit = Object.entries(units).find(([, size]) => seconds >= size)
  return unit ? Math.floor(seconds / unit[1]) + unit[0] : ''
}

/** For countdowns: timers stand still while the phone sleeps. */
export const secondsUntil = (moment: number) => Math.max(0, Math.round((moment - Date.now()) / 1000))
