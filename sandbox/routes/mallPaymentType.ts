// In which ways an order can be paid.
import { addresses } from '../mall/addresses'
import { balanceOf, lacking, walletOf } from '../mall/balances'
import { addressOf, chosenLines, overdue } from '../mall/checkout'
import { priced } from '../mall/discounts'
import { buyerOf } from '../mall/people'
import { mall, refuse } from '../server'

/** Some records hold their numbers as text. */
mall.get('/mallPaymentType/getPayMethod', call => {
  // The buyer's bills decide, not those of whoever asks. An overdue buyer still sees the monthly
  // account in the list, but with its flag false; the other three ways stay open.
  const { userId } = buyerOf(call, call.query.userId)
  return [
    { id: '1', name: '支付宝', flag: true },
    { id: '2', name: '线下付款', flag: true },
    { id: '3', name: '月结付款', flag: !overdue(call.world).includes(userId) },
    { id: '4', name: '余额支付', flag: true },
  ]
})

/** For an agent's order: what is left in each account of the city where it goes, and whether that suffices. */
mall.post('/mallPaymentType/getAgentPayMethod', call => {
  const { world, account, body } = call
  const { city } = addressOf(world, account, body.addressId)
  // The price is worked out afresh from the chosen lines and the scheme. The split holds the
  // amounts for hardware and consumables apart, because the prepaid money is held apart in the
  // same way.
  const { split, discount } = priced(world, account.userId, chosenLines(call, account).lines, body.schemeNo)
  const wallet = walletOf(world, account.userId, city)
  // Gives 1 when nothing is lacking and 0 otherwise. Without a second argument the whole split is
  // tested, as for 'profit'; the two calls for 'charge' set the other half to 0, so that each half
  // is tested alone. The types are taken from lacking, so the purse names, 'acitivity' included,
  // must be spelled as it has them.
  const suffices = (...[purse, part = split]: [Parameters<typeof lacking>[1], typeof split?]) =>
    lacking(wallet, purse, part) ? 0 : 1
  // A city may have no wallet for this account; its balances then show as 0.
  const balance = (purse: Parameters<typeof lacking>[1]) => (wallet ? balanceOf(wallet, purse) : 0)
  const methods = [
    { id: 1, name: '支付宝' },
    { id: 2, name: '线下付款' },
    { id: 3, name: '月结付款' },
    {
      id: 4,
      name: '余额支付',
      allowed: discount?.balanceAccountFlag,
      isUsePackageHardMoney: suffices('charge', { hard: split.hard, consumables: 0 }),
      isUseConsumablesMoney: suffices('charge', { hard: 0, consumables: split.consumables }),
      packageHardMoney: wallet?.packageHardMoney ?? 0,
      packageConsumablesMoney: wallet?.packageConsumablesMoney ?? 0,
    },
    {
      id: 5,
      name: '分润支付',
      allowed: discount?.profitAccountFlag,
      isUseProfitMoney: suffices('profit'),
      balanceProfitMoney: balance('profit'),
    },
    {
      id: 6,
      name: '活动金支付',
      allowed: discount?.activityAccountFlag,
      isUseActivityMoney: suffices('acitivity'),
      activityMoney: balance('acitivity'),
    },
  ]
  // Only an explicit 0 hides a way to pay. Without a discount, allowed is undefined and all six
  // stay, as the first three do in any case. It is set to undefined again so that it drops out of
  // the JSON.
  return methods.filter(({ allowed }) => allowed !== 0).map(method => ({ ...method, flag: true, allowed: undefined }))
})

/** Also that of a customer, for the agent who orders for them. */
mall.get('/mallPaymentType/queryBalance', call => {
  const { world, query } = call
  // The address gives both the city and the owner, so the wallet looked up next is that of the
  // address's owner rather than of the asking account.
  const { city, userId } =
    addresses(world).find(({ id }) => id === Number(query.addressId)) ?? refuse('收货地址不存在，请重新选择')
  const wallet = walletOf(world, buyerOf(call, userId).userId, city)
  if (!wallet) return refuse(`<span style="color:#d23421">${city}</span>暂无代理商，无法使用余额支付`)
  const { packageHardMoney, packageConsumablesMoney } = wallet
  // The sum for 'charge' stands beside the two parts that the wallet keeps separately.
  return { city, packageBalanceMoney: balanceOf(wallet, 'charge'), packageHardMoney, packageConsumablesMoney }
})
