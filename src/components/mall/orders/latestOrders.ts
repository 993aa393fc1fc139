// Where orders show once they have been placed.
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import { readPage } from '@/composables/usePagedList'
import type { MallGoods } from '../goods/goods'
import type { MallOrder } from './order'

type Lists = readonly [address: string, filter: object][]
/** An order of one's own waits for its payment, or for the goods. */
export const ownLists: Lists = [
  [service.order.myOrderPage, { queryState: 0 }],
  [service.order.myOrderPage, { queryState: 1 }],
]
/** What was ordered for a customer waits for their word, or is on its way already. */
export const soldLists: Lists = [
  [service.order.beforehandOrderPage, { queryState: 0, propertyId: 0 }],
  [service.order.propertyOrderPage, { queryState: 1 }],
]

/** What somebody orders, and how much of it. */
export const goodsIn = (lines: readonly object[]) =>
  (lines as Partial<MallGoods>[])
    .map(({ spuName, skuLable, count }) => `${spuName} ${skuLable} ${count}`)
    .sort()
    .join()

/** The numbers of the latest orders, the newest first; if goods are given, of orders for just these. */
export async function latestOrders(lists: Lists, goods?: string) {
  const answers = await Promise.all(lists.map(([address, filter]) => post(address, { page: 1, ...filter })))
  return answers
    .flatMap(({ data }) => readPage<MallOrder>(data).found)
    .filter(({ orderDetailOutput }) => !goods || goodsIn(orderDetailOutput ?? []) === goods)
    .sort((one, other) => Number(other.orderTime) - Number(one.orderTime))
    .map(({ orderNo }) => orderNo)
}
