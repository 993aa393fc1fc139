// The wallets of agents, one for each of their cities.
import { fits, pageOf } from '../lists'
import { balanceOf, purses, walletOf, wallets, type Purse } from '../mall/balances'
import { mall, refuse, type Call } from '../server'
import { records } from '../world'

/** Cities where somebody works without having opened an account yet. */
const withoutWallet = records('citiesWithoutWallet', (): Record<number, string[]> => ({ 3: ['宁波市'] }))

/**
 * Joins the cities of the user's wallets with those still without one. User 3 therefore also gets
 * 宁波市, though there is no wallet behind it.
 */
const cities = ({ world, account: { userId } }: Call) => [
  ...wallets(world).flatMap(wallet => (wallet.userId === userId ? wallet.city : [])),
  ...(withoutWallet(world)[userId] ?? []),
]
mall.get('/account/selectAgentCity', call => cities(call).map(value => ({ value })))

/**
 * Refuses a city that is not the user's, but may return undefined for one without a wallet.
 * Callers have to tell the two apart.
 */
const asked = (call: Call) => {
  const { city } = call.body
  return cities(call).includes(city) ? walletOf(call.world, call.account.userId, city) : refuse('您未代理该城市')
}
mall.post('/account/getAccountInfo', call => {
  // Without a wallet the answer is empty rather than an error. Setting changes to undefined keeps
  // the history out of the JSON; it has paged lists of its own.
  const wallet = asked(call)
  return wallet && { ...wallet, packageBalanceMoney: balanceOf(wallet, 'charge'), changes: undefined }
})

/**
 * Fixes the purse when the path is registered and returns the handler. A city without a wallet
 * gives an empty page.
 */
const changesOf = (purse: Purse) => (call: Call) => {
  const changes = asked(call)?.changes ?? []
  return pageOf(
    changes.filter(change => change.purse === purse && fits(change.type, call.body.type)),
    call.body,
  )
}
mall.post('/account/getBalanceDetails', changesOf(purses[4]))
mall.post('/account/getProfitDetails', changesOf(purses[5]))
mall.post('/account/getActivityDetails', changesOf(purses[6]))
