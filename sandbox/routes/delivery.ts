// Delivery orders: goods on their way to a site, and who signs for them.
import { deliveries, signed } from '../orders/deliveryOrders'
import { fits } from '../lists'
import { mall, refuse, type Call } from '../server'

/**
 * The shared order routines are taken out of deliveries once, so the handlers below find, list and
 * check orders by one set of rules.
 */
const { allowed, find, list } = deliveries
const asked = ({ world, query }: Call) => find(world, query) ?? refuse('工单不存在')

mall.post('/delivery/deliveryListByPage', call =>
  list(call, {
    all: null,
    word: call.body.queryStr,
    applied: ['startCreateDate', 'endCreateDate'],
    finished: ['startFinishDate', 'endFinishDate'],
    more: order => fits(order.sendMode, call.body.sendMode),
  }),
)
mall.get('/delivery/deliveryScan', call => {
  // processOut goes out under the name processList. The rest pattern makes a new object, so the
  // stored order keeps its own field names.
  const { processOut, ...order } = asked(call)
  return { ...order, processList: processOut }
})
mall.get('/delivery/deliveryOrderDetails', call => asked(call).deliverGoodsList)
mall.post('/delivery/deliveryReceipt', call => {
  const { memo, fileList } = call.body
  // The allowed call is evaluated before signed runs, so a refusal there leaves the order
  // unsigned.
  signed(allowed(call, 'isReceipt'), call.account.name, { memo, fileList })
})
