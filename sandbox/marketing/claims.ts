// Orders of the mall as claims for commission see them: which of their lines may be claimed, and what for.
import { paidBy, saleTotal, sales, type Sale } from '../finance/sales'
import { orderBy } from '../mall/orders'
import { total, yuan } from '../money'
import { refuse } from '../server'
import type { World } from '../world'
import { afterDeduction, lineCommission } from './commission'
import { termsBy, type Agreed } from './customers'

/** An order with those of its lines that are claimed. */
export interface Claim {
  orderNoMGO: string
  orderDetailOutputList: { id: number; [field: string]: unknown }[]
}

/** Of a line: it may be claimed, another bill has it, nobody has paid it yet, or the terms have nothing for it. */
const [free, taken, unpaid, notAgreed] = [0, 1, 2, 3]

function whole(world: World, sale: Sale, terms: Agreed, isTaken: (id: number) => boolean) {
  const order = orderBy(world, sale.orderNo)
  const isPaid = paidBy(sale, Date.now()) >= saleTotal(sale)
  return {
    orderNoMGO: order.orderNo,
    createTime: order.orderTime,
    districtName: order.districtName,
    totalMoney: order.payMoney,
    orderTime: order.orderTime,
    payTime: isPaid ? sale.payments.at(-1)?.at : null,
    orderDetailOutputList: order.orderDetailOutput.map((line, nth) => {
      const { id } = sale.lines[nth]
      const { spuNo, skuNo, picUrl, spuName, skuLable, goodsType, price, count } = line
      const commission = lineCommission(terms, terms.spuDetails, line)
      return {
        ...{ id, spuNo, skuNo, picUrl, spuName, skuLable, goodsType, price, count },
        detailTheoryAmount: yuan(commission),
        marketingState: isTaken(id) ? taken : !isPaid ? unpaid : commission ? free : notAgreed,
      }
    }),
  }
}
export type ClaimableOrder = ReturnType<typeof whole>

const salesAt = (world: World, { districtId }: Agreed) => sales(world).filter(({ site }) => site.id === districtId)

export const claimableOrders = (world: World, terms: Agreed, isTaken: (id: number) => boolean) =>
  salesAt(world, terms).map(sale => whole(world, sale, terms, isTaken))

/** What claims come to: prices, counts and terms are the servers', whatever the phone says. */
export function priced(
  world: World,
  marketingCustomerId: unknown,
  claims: readonly Claim[] | null | undefined,
  isTaken: (id: number) => boolean,
) {
  const terms = termsBy(world, marketingCustomerId) ?? refuse('该客户的提成信息已失效')
  const all = claimableOrders(world, terms, isTaken)
  const mallOrderList = (claims ?? []).map(({ orderNoMGO, orderDetailOutputList }) => {
    const order = all.find(order => order.orderNoMGO === orderNoMGO) ?? refuse(`订单${orderNoMGO}不属于该客户`)
    const ids = orderDetailOutputList.map(({ id }) => Number(id))
    const lines = order.orderDetailOutputList.filter(({ id }) => ids.includes(id))
    if (lines.length < ids.length || lines.some(({ marketingState }) => marketingState !== free)) {
      refuse(`订单${orderNoMGO}中的商品已申请提成或不可申请`)
    }
    return { ...order, orderDetailOutputList: lines }
  })
  const lines = mallOrderList.flatMap(({ orderDetailOutputList }) => orderDetailOutputList)
  const theory = total(lines, line => lineCommission(terms, terms.spuDetails, line))
  return { terms, mallOrderList, theory, actual: afterDeduction(terms, theory) }
}
