// Orders from before the app was opened: what each site has bought over the months, and some in every state.
import { accounts, type Account } from '../people/accounts'
import { samplePicture } from '../files'
import { wholeAddress } from '../sites/areas'
import { sites } from '../sites/sites'
import type { World } from '../world'
import { agentsBelow, headquarters, ownCompany } from './companies'
import * as order from './order'
import { newOrder, trace, type Address, type MallOrder, type OrderLine } from './order'

const hour = 3_600_000
const day = 24 * hour

/**
 * `line` picks from these by position, so a change of order changes what the sample orders below
 * contain. They are separate from the goods on sale and have numbers of their own, such as
 * SPU-DP-600.
 */
const goods: [spuName: string, spuModel: string, skuLable: string, price: number, goodsType: number][] = [
  ['智慧分纸机器人', 'FZ-200', '卷纸款 白色', 1280, 0],
  ['泡沫洗手机', 'PM-30', '感应款', 680, 0],
  ['大卷厕纸', '700g×12', '三层 700克 12卷/箱', 156, 1],
  ['大盘卷纸', 'DP-600', '双层 600 米', 38, 0],
  ['泡沫洗手液', 'PM-5', '5 升', 65, 1],
]

/**
 * `more` goes last so that a sample can replace any field, for instance blank the picture.
 */
function line(world: World, nth: number, count: number, more: Partial<OrderLine> = {}): OrderLine {
  const [spuName, spuModel, skuLable, price, goodsType] = goods[nth]
  const picUrl = samplePicture(world, spuName.slice(0, 4)).url
  const kind = { spuNo: `SPU-${spuModel}`, skuNo: `SKU-${spuModel}`, spuName, spuModel, skuLable }
  return { ...kind, picUrl, price, goodsType, count, status: 1, ...more }
}

const address = (place: string, reveiveName = '何收货'): Address => ({
  id: 1,
  reveiveName,
  reveiveNumber: '13900001111',
  province: '浙江省',
  city: '杭州市',
  countyseat: '上城区',
  address: place,
})

/** What an order in a state has behind it, a few hours for each step. */
function lived(sample: MallOrder, state: number, courier: boolean) {
  // Moves forward with each step. The pace is three hours, or a ninth of the order's age if that
  // is less: an order 2.5 hours old takes a step every 16 minutes 40 seconds. With at most seven
  // steps, none lies in the future.
  let at = sample.orderTime
  // Those of today have come as far in a shorter time.
  const pace = Math.min(3 * hour, Math.floor((Date.now() - at) / 9))
  // `at` is raised before it is passed on, so the first step comes one pace after the order.
  // `trace` puts each step in front, so they must be called from oldest to latest.
  const step = (state: number, memo: string) => trace(sample, state, memo, [], (at += pace))
  // Set directly, without the timers of a placed order, so a sample doesn't move on by itself.
  sample.orderState = state
  // Orders not yet paid have no steps. Cancelled needs its own check because its number, 6, is
  // above `toLeave`.
  if (state < order.toLeave || state === order.cancelled) return sample
  step(0, '订单已生成，等待出库')
  if (state === order.toLeave) return sample
  step(1, '商品已出库')
  if (state === order.toShip) return sample
  step(2, '商家已发货')
  if (courier) {
    Object.assign(sample, { sendMode: 0, logisticsName: '中通快递', logisticsOrderNo: `ZT${7_300_000 + sample.id}` })
    step(3, '快件已被揽收')
    step(4, '快件已到达【杭州转运中心】')
  } else Object.assign(sample, { sendMode: 1, logisticsSelfNo: `ZP${sample.id}`, logisticsState: 2 })
  if (state === order.shipped) return sample
  step(6, '正在派送，请保持电话畅通')
  step(7, '签收人：前台')
  return sample
}

export function sampleOrders(world: World): MallOrder[] {
  // Relies on the order of the accounts: the second must belong to a property company, the third
  // to an agent.
  const [, property, agent] = accounts(world)
  // Where a company has no main account, a copy with a negative user id stands in, so its orders
  // don't show up as those of `property`.
  const buyerAt = (propertyId: number): Account =>
    accounts(world).find(one => one.enterpriseType === 2 && one.roleType === 0 && one.propertyId === propertyId) ?? {
      ...property,
      userId: -propertyId,
      name: '采购部',
    }

  /** Every fourth site has bought nothing yet; one has more than a page. */
  const bought = sites(world).flatMap(site => {
    // Site 101 gets 23 orders; ids divisible by four give 0, the others 3.
    const count = site.id === 101 ? 23 : site.id % 4 && 3
    return Array.from({ length: count }, (_, nth) => {
      // One to three kinds in turn, in counts of 2, 6 and 10, of which 0, 1 and 2 have gone out.
      const lines = [0, 1, 2]
        .slice(0, 1 + (nth % 3))
        .map(good => line(world, good, 2 + good * 4, { outCount: good, ...(good === 1 && { picUrl: '' }) }))
      // Site 101 bought every 9 days, beginning 3 days ago. Site 102 has 60 + 2 × 12 = 84 days
      // between orders, so its three are 3, 87 and 171 days old.
      const sample = newOrder(world, {
        buyer: buyerAt(site.propertyId),
        districtId: site.id,
        goods: lines,
        address: { ...address(wholeAddress(site)), province: '', city: '', countyseat: '' },
        paymentType: nth % 3 ? 3 : 1,
        memo: nth % 2 ? '工作日送达' : '',
        saleCompany: ownCompany.agentName,
        at: Date.now() - (nth * (site.id === 101 ? 9 : 60 + (site.id % 5) * 12) + 3) * day,
      })
      // Built from site and position, so it stays the same whatever the date or the next id: the
      // first of site 101 is XS20250610100. Two digits are left for the position, which allows 100
      // orders a site.
      sample.orderNo = `XS${20250600000 + site.id * 100 + nth}`
      return lived(sample, order.received, nth % 2 === 0)
    })
  })

  // Shared by all calls of `recent`, each of which makes its order half an hour older than the one
  // before. The 25 calls end at 14.5 hours, below the 24 after which an unpaid order is cancelled;
  // many more calls would pass that.
  let age = 2 * hour
  const recent = (state: number, paymentType: number, districtId: number | null, more: Partial<MallOrder> = {}) => {
    const sample = newOrder(world, {
      buyer: districtId ? property : agent,
      districtId,
      goods: districtId ? [line(world, 3, 12), line(world, 4, 4)] : [line(world, 0, 10), line(world, 2, 30)],
      address: districtId ? address('延安路 98 号') : address('文三路 478 号 3 幢', '李代理'),
      paymentType,
      saleCompany: districtId ? ownCompany.agentName : headquarters,
      at: Date.now() - (age += hour / 2),
    })
    // A mobile number in `more` means that a person brings the goods, so the courier's steps are
    // left out. `more` is applied last to override what `newOrder` filled in, such as the order
    // number.
    return Object.assign(lived(sample, state, !more.mobile), more)
  }
  const preOrder = recent(order.toConfirm, 3, 101, { orderNo: 'YD202406180001', xiaDanRen: agent.name })

  const perState: [state: number, paymentType: number, more?: Partial<MallOrder>][] = [
    [order.toPay, 1],
    [order.toPay, 2],
    [order.toLeave, 3],
    [order.toLeave, 4],
    [order.toShip, 1],
    [order.shipped, 3],
    [order.shipped, 1, { mobile: agent.mobile }],
    [order.signed, 3],
    [order.cancelled, 1],
  ]
  const customers = perState.map(([state, paid, more], nth) => recent(state, paid, [102, 103, 101, 105][nth % 4], more))
  // The first six states only, and without `more`.
  const own = perState.slice(0, 6).map(([state, paid]) => recent(state, paid, null))
  // Another `agentId` than our own company's is what makes `agentOrders` find these. Agent 2 buys
  // as user -102, so they don't appear among the signed-in agent's own orders.
  const others = perState.map(([state, paid, more], nth) => {
    const { id: agentId, name: agentName } = agentsBelow(world)[nth % 3]
    return recent(state, paid, null, { ...more, userId: -100 - agentId, agentId, agentName, xiaDanRen: '采购部' })
  })
  // Newest first, as `placeOrder` later adds new orders at the front.
  return [preOrder, ...customers, ...own, ...others, ...bought].sort((a, b) => b.orderTime - a.orderTime)
}
