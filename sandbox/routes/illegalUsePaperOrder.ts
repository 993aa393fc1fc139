// What has to be paid for machines that were locked.
import { ownDevice } from '../devices/devices'
import { penaltyOf } from '../devices/dispenserCommands'
import { business, refuse } from '../server'

business.get(
  '/illegalUsePaperOrder/queryBySnCode',
  call => penaltyOf(call.world, ownDevice(call, call.query)) ?? refuse('该设备没有待支付的订单'),
)
