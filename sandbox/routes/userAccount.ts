// To whom commission can be paid: each user keeps their own.
import { pageOf } from '../lists'
import { userAccounts } from '../marketing/accounts'
import { mall, refuse } from '../server'

mall.post('/userAccount/userAccountListByPage', ({ world, account, body }) => {
  const own = userAccounts(world).filter(({ userId }) => userId === account.userId)
  // Works on copies, so the stored entries keep their owner. JSON leaves out a field that is
  // undefined, so the userId is not sent.
  return pageOf(
    own.map(one => ({ ...one, userId: undefined })),
    body,
  )
})
mall.post('/userAccount/userAccountAdd', ({ world, account, body }) => {
  const { accountName, accountBank, accountNo } = body
  if (!accountName || !accountBank || !accountNo) refuse('收款信息不完整')
  const all = userAccounts(world)
  // A number must be unique only among the user's own entries; two users may both keep the same
  // one.
  if (all.some(one => one.userId === account.userId && one.accountNo === accountNo)) refuse('该银行账号已存在')
  // The newest entry goes to the front of the list.
  all.unshift({ userAccountId: world.nextId(), userId: account.userId, accountName, accountBank, accountNo })
})
mall.get('/userAccount/userAccountDelete', ({ world, account, query }) => {
  const all = userAccounts(world)
  // The owner is part of the search, so the id of another user's entry gets the same answer as one
  // that is already deleted.
  const place = all.findIndex(one => one.userAccountId === Number(query.userAccountId) && one.userId === account.userId)
  if (place < 0) refuse('该收款信息已删除')
  all.splice(place, 1)
})
