// Companies through which commission can be paid.
import { contains, pageOf } from '../lists'
import { companyAccounts } from '../marketing/accounts'
import { mall } from '../server'

// Answers one page of company accounts, narrowed first by a word looked for in three of their
// fields.
mall.post('/companyPaymentAccount/companyPaymentAccountListByPage', ({ world, body }) =>
  pageOf(
    companyAccounts(world).filter(one => contains(one, body.queryStr, 'agentName', 'paymentAccount', 'receiveAccount')),
    body,
  ),
)
