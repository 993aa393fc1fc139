import { ownDevice } from '../devices/devices'
import { pageOf } from '../lists'
import { business, whole } from '../server'
import { dayAsked, paperUses } from '../sites/usage'

/** Each time that a dispenser was used on a day. */
business.post('/AppLog/queryPaperUseLogBySncode', call =>
  whole(pageOf(paperUses(ownDevice(call, call.body).snCode, dayAsked(call)), call.body)),
)
