// Points: cleaners earn them by their work, and everybody who has some exchanges them for goods.
import { samplePicture } from '../files'
import { refuse } from '../server'
import { records, type World } from '../world'
import type { Account } from './accounts'
import { cleanersAt, siteOfCleaner } from './cleaners'
import { dutiesOf, dutyToday } from './duties'

interface Entry {
  userId: number
  memo: string
  createTime: number
  /** 0 earned, 1 spent. */
  state: 0 | 1
  /**
   * Positive in the seeds and in what is added here, also for points spent; state decides whether
   * it counts for or against the balance.
   */
  point: number
}
const forClockingIn = 5
const forTask = 2
const forSwap = 10
/** The kind of work that is credited each time, with nothing to collect. */
export const perSwap = 26

/** The latest first. */
export const points = records('points', (world): Entry[] => {
  // Each shift brings 12 points for tasks and 5 for clocking in, 17 in all. The default of 0 only
  // satisfies the type, as dutiesOf returns no shift without a start.
  const worked = cleanersAt(world, 101).flatMap(({ userId }) =>
    dutiesOf(world, userId).flatMap(({ ondutyTime = 0 }) => [
      { userId, memo: '完成清洁任务', createTime: ondutyTime + 3_600_000, state: 0 as const, point: forTask * 6 },
      { userId, memo: '上班打卡', createTime: ondutyTime, state: 0 as const, point: forClockingIn },
    ]),
  )
  const bought = { userId: 2, memo: '采购奖励', createTime: Date.now() - 86_400_000, state: 0 as const, point: 600 }
  // Failed exchanges cost nothing. Of the four seeded ones the third is left out, which makes 120
  // + 200 + 200 = 520 spent.
  const spent = exchanges(world)
    .filter(({ status }) => status !== 2)
    .map(({ goodsName, usePoint, ...one }) => ({
      ...one,
      memo: `兑换${goodsName}`,
      state: 1 as const,
      point: usePoint,
    }))
  // Task points are dated an hour after the start of the shift, so those of a shift that has just
  // begun can lie in the future and are dropped.
  return [...worked, ...spent, bought]
    .filter(({ createTime }) => createTime <= Date.now())
    .sort((a, b) => b.createTime - a.createTime)
})

/**
 * Putting the entry in front keeps the latest first. The balance is not checked here; exchange
 * does that beforehand.
 */
const add = (world: World, userId: number, state: 0 | 1, point: number, memo: string) =>
  points(world).unshift({ userId, memo, createTime: Date.now(), state, point })
/**
 * False as well for cleaners without a current site.
 */
const earns = (world: World, userId: number) => !!siteOfCleaner(world, userId)?.pointState
/**
 * Does not look for an earlier credit of the day; it is punch that refuses a second clock-in.
 */
export function earnByClockingIn(world: World, userId: number) {
  if (earns(world, userId)) add(world, userId, 0, forClockingIn, '上班打卡')
}
export function earnByTask(world: World, { userId, roleId }: Account) {
  if (roleId === 2 && earns(world, userId)) add(world, userId, 0, forTask, '完成清洁任务')
}

const sum = (entries: Entry[]) => entries.reduce((sum, { point }) => sum + point, 0)
/**
 * No balance is stored: it is summed from the entries at each call, so an added entry counts at
 * once. Today's points start at local midnight and are not reduced by spending.
 */
export function summaryOf(world: World, userId: number) {
  const own = points(world).filter(entry => entry.userId === userId)
  const earned = own.filter(({ state }) => !state)
  const total = sum(earned)
  const totalUsePoint = sum(own.filter(({ state }) => state))
  const today = new Date().setHours(0, 0, 0, 0)
  return {
    curPoint: total - totalUsePoint,
    todayPoint: sum(earned.filter(({ createTime }) => createTime >= today)),
    totalPoint: total,
    totalUsePoint,
  }
}

/** A task, as far as it earns points. */
interface Job {
  typeId: number
  title: string
  /** 1 to do. */
  status: number
  userIds: readonly number[]
}
/** What a cleaner can still earn: by clocking in, by each kind of task that waits, and by swapping devices. */
export function unclaimed(world: World, userId: number, tasks: readonly Job[]) {
  const open = tasks.filter(({ status, userIds }) => status === 1 && userIds.includes(userId))
  // One row for each kind; when titles differ within a kind, the last one stands.
  const kinds = new Map(open.map(({ typeId, title }) => [typeId, title]))
  const clockedIn = !!dutyToday(world, userId).ondutyTime
  // Clocking in stays listed with 0 points once done. Three open tasks of one kind show as 3 × 2 =
  // 6.
  return [
    { assignmentTypeId: 0, assignmentTypeName: '上班打卡', point: clockedIn ? 0 : forClockingIn },
    ...[...kinds].map(([assignmentTypeId, assignmentTypeName]) => ({
      assignmentTypeId,
      assignmentTypeName,
      point: forTask * open.filter(({ typeId }) => typeId === assignmentTypeId).length,
    })),
    { assignmentTypeId: perSwap, assignmentTypeName: '换机', point: forSwap },
  ]
}

const [credit, redPacket] = ['话费', '微信现金红包']
/**
 * Cutting two characters off the name leaves the picture's caption: 10元话费 gives 10元.
 */
export const pointGoods = records('pointGoods', world =>
  [
    ['10元话费', credit, 200],
    ['30元话费', credit, 580],
    ['50元话费', credit, 950],
    ['5元现金红包', redPacket, 120],
    ['20元现金红包', redPacket, 460],
    ['100元现金红包', redPacket, 2200],
  ].map(([goodsName, goodsType, usePoint], nth) => ({
    id: nth + 1,
    goodsName: String(goodsName),
    goodsType: String(goodsType),
    usePoint: Number(usePoint),
    picUrl: samplePicture(world, String(goodsName).slice(0, -2)).url,
  })),
)

interface Exchange {
  id: number
  userId: number
  goodsName: string
  usePoint: number
  createTime: number
  /** 0 under way, 1 done, 2 failed. */
  status: 0 | 1 | 2
}
/** The latest first. */
export const exchanges = records('exchanges', (): Exchange[] =>
  ([1, 1, 2, 1] as const).map((status, nth) => ({
    id: 4 - nth,
    userId: 1,
    goodsName: nth % 2 ? '10元话费' : '5元现金红包',
    usePoint: nth % 2 ? 200 : 120,
    createTime: Date.now() - (nth * 20 + 3) * 86_400_000,
    status,
  })),
)

/** Takes the points; the office then hands out what they were given for. */
export function exchange(world: World, { userId, weixinName, verified }: Account, goodsId: unknown) {
  const { goodsName, goodsType, usePoint } =
    pointGoods(world).find(({ id }) => id === Number(goodsId)) ?? refuse('商品已下架')
  if (goodsType === redPacket && !(weixinName && verified)) refuse('请先完成微信绑定和身份认证')
  // Has to come before the points are taken. A balance equal to the price is enough.
  if (summaryOf(world, userId).curPoint < usePoint) refuse('积分不足')
  add(world, userId, 1, usePoint, `兑换${goodsName}`)
  const given: Exchange = { id: world.nextId(), userId, goodsName, usePoint, createTime: Date.now(), status: 0 }
  exchanges(world).unshift(given)
  // Only the status changes later; the points are gone from the moment of the request.
  world.later('the exchange is done', () => (given.status = 1), 20_000)
  return `已提交兑换申请，${goodsName}将在24小时内到账`
}

/** Whose points somebody looks at: their own, or, as a manager, those of a cleaner at one of their sites. */
export function ownerOf(world: World, asker: Account, userId: unknown, sitesOfAsker: { id: number }[]): number {
  // A missing, zero or non-numeric id means the asker's own points.
  if (!Number(userId) || Number(userId) === asker.userId) return asker.userId
  const isTheirs = sitesOfAsker.some(({ id }) => cleanersAt(world, id).some(one => one.userId === Number(userId)))
  // A roleId other than 0 is refused even for a colleague at the same site.
  if (asker.roleId || !isTheirs) refuse('您无权查看该用户的积分')
  return Number(userId)
}
