// Offers of the mall.
import { chosenLines } from '../mall/checkout'
import { discounts, isUsable, priced } from '../mall/discounts'
import { mall } from '../server'

/** Here the kinds of goods count from 0, in the offers from 1. */
mall.get('/discount/getActivitys', ({ world, query }) =>
  discounts(world).filter(({ mallType }) => !mallType || mallType === Number(query.mallType) + 1),
)

mall.post('/discount/returnActivitysByOrder', call => {
  const { world, account } = call
  const { lines } = chosenLines(call, account)
  // Offers that do not fit the chosen lines stay in the list with isUse 0 instead of being left
  // out.
  return discounts(world).map(one => ({ ...one, isUse: isUsable(world, account.userId, one, lines) ? 1 : 0 }))
})

mall.post('/discount/returnDiscountMoney', call => {
  const { world, account, body } = call
  // The lines are worked out from this request again, by the same chosenLines as in
  // returnActivitysByOrder, so both answers rest on the same reading of the order. Only these four
  // amounts are passed on.
  const { payMoney, discountMoney, hardDiscountMoney, consumablesDiscountMoney } = priced(
    world,
    account.userId,
    chosenLines(call, account).lines,
    body.schemeNo,
  )
  return { payMoney, discountMoney, hardDiscountMoney, consumablesDiscountMoney }
})
