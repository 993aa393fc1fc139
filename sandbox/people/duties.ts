// Who has clocked in and out, where and when.
import { refuse } from '../server'
import { records, type World } from '../world'

/**
 * One record per user and day. Without ondutyTime it only means that the day was looked up;
 * dutiesOf leaves such records out.
 */
interface Duty {
  /** As the servers write it. */
  duteDate: string
  userId: number
  ondutyTime?: number
  offdutyTime?: number
  ondutyPositions?: string
  offdutyPositions?: string
}

const hour = 3_600_000
/**
 * Local calendar day, zero-padded (month 3 becomes "03") so that comparing the strings as text
 * puts them in date order.
 */
const dayOf = (time: number | Date) => {
  const date = new Date(time)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()].map(part => String(part).padStart(2, '0')).join('-')
}

/** The first cleaner has worked for weeks, the second for three; one forgot to clock out, and two are at work today. */
const duties = records('duties', () => {
  const past = (userId: number, days: number): Duty[] =>
    Array.from({ length: days }, (_, nth) => {
      // The index spreads the start times: nth 2 gives 08:14:26, three days back.
      const start = new Date().setHours(8, (nth * 7) % 20, (nth * 13) % 60) - (nth + 1) * 24 * hour
      const offdutyTime = nth === 2 ? undefined : start + 9 * hour
      return { duteDate: dayOf(start), userId, ondutyTime: start, offdutyTime }
    })
  const today = (userId: number, isOver: boolean): Duty => {
    // Not before midnight, so the shift keeps today's date: at two in the morning it starts at
    // 00:00, not at 23:00 yesterday.
    const ondutyTime = Math.max(new Date().setHours(0, 0, 0, 0), Date.now() - 3 * hour)
    return { duteDate: dayOf(ondutyTime), userId, ondutyTime, offdutyTime: isOver ? Date.now() : undefined }
  }
  return [...past(1, 46), today(11, false), ...past(11, 20), today(12, false), ...past(12, 6), today(13, true)]
})

/** Newest first. */
export const dutiesOf = (world: World, userId: number) =>
  duties(world)
    .filter(duty => duty.userId === userId && duty.ondutyTime)
    .sort((one, other) => other.duteDate.localeCompare(one.duteDate))

/**
 * Also writes: a day without a record gets an empty one, which punch then fills in.
 */
export function dutyToday(world: World, userId: number) {
  const duteDate = dayOf(Date.now())
  const known = duties(world).find(duty => duty.userId === userId && duty.duteDate === duteDate)
  if (known) return known
  const duty: Duty = { duteDate, userId }
  duties(world).push(duty)
  return duty
}

/**
 * One shift a day: clocking in works once, clocking out only after that and also once. Both checks
 * rely on refuse not returning.
 */
export function punch(world: World, userId: number, action: 'on' | 'off', place: string) {
  const duty = dutyToday(world, userId)
  if (action === 'on') {
    if (duty.ondutyTime) refuse('今日已上班打卡')
    Object.assign(duty, { ondutyTime: Date.now(), ondutyPositions: place })
  } else {
    if (!duty.ondutyTime || duty.offdutyTime) refuse('当前不可下班打卡')
    Object.assign(duty, { offdutyTime: Date.now(), offdutyPositions: place })
  }
}
