// Alipay tells the mall that a user has paid.
import { alipayPayments } from '../mall/payments'
import { mall, whole } from '../server'

mall.post(
  '/alipay/notify',
  ({ world, query }) => {
    alipayPayments(world)[query.out_trade_no]?.()
    return whole('success')
  },
  { open: true },
)
