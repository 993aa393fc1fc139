// App markets from which the phone may take a new Android package.
import { systemInfo } from '@/platform/system'
import type { Offer } from './offer'

const brandMarkets: Record<string, string[] | undefined> = {
  HUAWEI: ['com.huawei.appmarket'],
  HONOR: ['com.hihonor.appmarket'],
  XIAOMI: ['com.xiaomi.market'],
  REDMI: ['com.xiaomi.market'],
  VIVO: ['com.bbk.appstore'],
  OPPO: ['com.heytap.market', 'com.oppo.market'],
  ONEPLUS: ['com.heytap.market'],
  REALME: ['com.heytap.market'],
}

/** Whether one of the offer's markets is for this phone. */
export function hasMarket({ markets }: Offer) {
  const own = brandMarkets[systemInfo.brand.toUpperCase()]
  return !!markets?.some(({ pname }) => !own || own.includes(pname))
}

/** An offer that was forged on the way must not lead elsewhere. */
export const isAppStore = (address = '') => /^(https|itms-appss?):\/\/(apps|itunes)\.apple\.com\//.test(address)
