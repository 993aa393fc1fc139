// The tiles of the "mine" tabs. Both servers know them.
import { applicationsDue } from '../finance/applications'
import { inboxCounts } from '../finance/inbox'
import { billsWaiting } from '../mall/bills'
import { ordersWaiting } from '../mall/orders'
import { commissionDue } from '../marketing/bills'
import { workOrdersWaiting } from '../orders/waiting'
import { accounts, type Account } from '../people/accounts'
import { ownFunctions, ownMenu, setOwnFunctions } from '../people/rights'
import { business, mall } from '../server'
import { colleague } from '../people/subAccounts'

for (const server of [business, mall]) {
  server.post('/myMenu/queryMyUserMenu', ({ world, account }) => {
    // The tile gets one number, so the two marketing counts are taken apart here and added up
    // below.
    const { marketingCustermerCount, marketingOrderCount } = commissionDue(world, account)
    // The keys must match the tile names that ownMenu returns, because the lookup below goes by
    // name. The spread comes first, so a key that ordersWaiting shares with a line below it takes
    // the later value.
    const waiting: Record<string, number> = {
      ...ordersWaiting(world, account),
      我的账单: billsWaiting(world, account),
      我的处理: inboxCounts(world, account).toBeProcessed,
      回款管理: applicationsDue(world, account),
      营销提成: marketingCustermerCount + marketingOrderCount,
      工单管理: Object.values(workOrdersWaiting(world, account)).reduce((sum, count) => sum + count, 0),
    }
    // Groups and tiles are copied before orderCount is added, so the counts don't end up in the
    // objects that ownMenu handed out. A tile without an entry in waiting shows 0.
    return ownMenu(world, account).map(group => ({
      ...group,
      menuList: group.menuList.map(tile => ({ ...tile, orderCount: waiting[tile.name] ?? 0 })),
    }))
  })
}

// What administrators put into the menus of others.
business.post('/myMenu/queryMyUserMenuCheck', ({ world, account, body }) => {
  // Used when no account has the given userId. It copies the caller's account, with id -1 and a
  // roleType that follows managerType: 1 or '1' gives 0, anything else, a missing one included,
  // gives 1.
  const somebodyNew: Account = { ...account, userId: -1, roleType: Number(body.managerType) === 1 ? 0 : 1 }
  return ownFunctions(world, accounts(world).find(({ userId }) => userId === Number(body.userId)) ?? somebodyNew)
})
business.post('/myMenu/resetMyUserMenuCheck', call =>
  setOwnFunctions(call.world, colleague(call, call.body.mobile), call.body.myMenuCheckOutputList),
)
