// Payments by WeChat, as the mall prepares them.
import { randomUUID } from 'node:crypto'
import { payPenalty, penaltyByNumber } from '../devices/dispenserCommands'
import { mall, refuse } from '../server'

mall.post('/weiXin/unifiedorder', ({ world, body }) => {
  // What is due stands in the order that was kept, whatever the phone says.
  const order = penaltyByNumber(world, body.orderNo) ?? refuse('订单不存在')
  if (order.paid) refuse('订单已支付')
  world.later('penalty paid', () => payPenalty(world, order))
  const prepayid = `wx${order.id}`
  const timestamp = String(Math.floor(Date.now() / 1000))
  return {
    appid: 'wx-velmora',
    partnerid: '1900000109',
    prepayid,
    package: 'Sign=WXPay',
    noncestr: randomUUID(),
    timestamp,
  }
})
