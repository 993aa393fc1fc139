// App markets from which the phone may take a new Android package.
import { isInstalled } from '@/platform/launcher'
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

/** Of the offer's markets those for this phone, installed ones first. */
export async function marketsFor({ markets }: Offer) {
  const own = brandMarkets[systemInfo.brand.toUpperCase()]
  const fitting = (markets ?? []).filter(({ pname }) => !own || own.includes(pname))
  const installed = await Promise.all(fitting.map(({ pname }) => isInstalled(pname)))
  return [...fitting.filter((_, index) => installed[index]), ...fitting.filter((_, index) => !installed[index])]
}
