import { relaunch } from '@/framework/pages'
import { restoreSession } from '@/store/lifecycle'
import { loginRecord } from '@/store/session'

/** Brings back who is signed in and opens their home; false when nobody is. */
export function enterHome() {
  if (!restoreSession()) return false
  void import('@/utils/phone').then(({ submitPhoneData }) => submitPhoneData())
  relaunch(loginRecord()!.type === 'cleaning' ? '/pages/cleaning/index' : '/pages/index/index')
  return true
}
