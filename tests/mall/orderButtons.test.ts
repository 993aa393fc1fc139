/*
 * Checks which buttons an order offers and how the time left to pay is worded. What actionsFor
 * finds depends on the state of the order, the side from which it is viewed, the flags sent with
 * it and whether the viewer is the one who brings the goods. The names it returns are turned into
 * labels by actionOf, and no page is opened for it.
 */
import { expect, test } from 'vitest'
import { remaining, type MallOrder } from '@/components/mall/orders/order'
import { actionOf, actionsFor, type Viewer } from '@/components/mall/orders/orderActions'

const phone = '13800000003'
const own: Viewer = { side: 'own', phone }
const customers: Viewer = { side: 'customers', phone }
const ships: Viewer = { side: 'agents', phone, authority: 0 }
const watches: Viewer = { side: 'agents', phone, authority: 1 }
const inList = { inList: true }
/**
 * The number comes as a number here and as text in the viewer, and both must count as the same
 * person.
 */
const mine = (logisticsState: number) => ({ mobile: Number(phone), logisticsState })
const others = { mobile: '13800000009', logisticsState: 2 }
const flags = { cancelButton: true, certificateButton: true }

// Each row gives the labels in the order in which they appear, separated by blanks, so a changed
// order fails as well. An empty text means no button at all.
test.for<[who: string, state: number, buttons: string, viewer: Viewer, order?: Partial<MallOrder>]>([
  ['the buyer', -1, '删除订单 确认下单', own],
  ['the buyer', 0, '去付款', own],
  ['the buyer', 0, '取消订单 去付款', own, flags],
  ['the buyer', 1, '取消订单', own, flags],
  ['the buyer', 1, '', own],
  ['the buyer', 2, '查看物流', own, flags],
  ['the buyer', 3, '查看物流 确认收货', own, { ...flags, ...mine(2) }],
  ['the buyer', 4, '查看物流 确认收货', own],
  ['the buyer', 5, '删除订单 查看物流', own],
  ['the buyer', 6, '删除订单', own],
  ['the buyer', 7, '', own],

  ['who sells to customers', -1, '删除订单', customers],
  ['who sells to customers', 0, '', customers, { cancelButton: true }],
  ['who sells to customers, in the list,', 0, '取消订单', { ...customers, ...inList }, { cancelButton: true }],
  ['who sells to customers, in the list,', 1, '取消订单 确认出库', { ...customers, ...inList }, { cancelButton: true }],
  ['who sells to customers', 2, '去发货', customers],
  ['who sells to customers', 3, '查看物流 上传凭证', customers, { ...flags, ...others }],
  ['who brings the goods', 3, '查看物流 开始派送 上传凭证', customers, { ...flags, ...mine(2) }],
  ['who brings the goods', 3, '查看物流 确认签收', customers, mine(3)],
  ['who brings the goods', 4, '查看物流', customers, mine(3)],
  ['who sells to customers', 6, '查看物流', customers],

  ['who ships to agents', 1, '确认出库', ships],
  ['who ships to agents', 2, '去发货', ships],
  ['who brings agents the goods', 3, '查看物流 上传凭证 开始派送', ships, { ...flags, ...mine(2) }],
  ['who only watches agents', 1, '', { ...watches, ...inList }, flags],
  ['who only watches agents', 2, '', watches],
  ['who only watches agents', 3, '查看物流 上传凭证', watches, { ...flags, ...mine(2) }],
  ['somebody of unknown authority', 3, '', { side: 'agents', phone }, flags],

  ['who may only look', 3, '', { phone }, flags],
  // Neither the user's number nor the bringer's is known.
  ['somebody without a number', 3, '查看物流', { side: 'customers', phone: '' }, { mobile: '', logisticsState: 2 }],
])('%s finds for an order in state %d "%s"', ([, orderState, buttons, viewer, more]) => {
  const found = actionsFor({ orderState, ...more } as MallOrder, viewer)
  expect(found.map(name => actionOf(name).label).join(' ')).toBe(buttons)
})

const [minute, hour, day] = [60_000, 3_600_000, 86_400_000]
// Parts that are zero are left out, and seconds are cut off: 59 minutes and 59.999 seconds stay
// 59. Only where nothing else would be left does a rest such as 40 seconds read as one minute.
// Zero and less give an empty text.
test.for([
  [2 * day + 5 * minute, '2天5分'],
  [day + 23 * hour + 59 * minute + 59_999, '1天23小时59分'],
  [hour + 30_000, '1小时'],
  [40_000, '1分'],
  [0, ''],
  [-2 * minute, ''],
] as const)('%d milliseconds are "%s"', ([ms, text]) => expect(remaining(ms)).toBe(text))
