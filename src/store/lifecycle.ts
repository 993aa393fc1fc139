// What the stores hold from a start or sign-in to the end of the session.
import { clearStored, getStored, store } from '@/platform/storage'
import { clearIntervals, pinia } from '.'
import { useAccountReceivableStore } from './modules/accountReceivable'
import { useAgentStore } from './modules/agent'
import { useCleaningStore } from './modules/cleaning'
import { useCommonStore } from './modules/common'
import { useMarketingCustomerStore } from './modules/marketingCustomer'
import { useOperationStore } from './modules/operation'
import { usePropertyStore, type Site } from './modules/property'
import { useShopCartStore } from './modules/shopCart'
import { useTriesStore } from './modules/tries'
import { loginRecord } from './session'

const modules = [
  useCommonStore,
  useCleaningStore,
  useOperationStore,
  usePropertyStore,
  useAgentStore,
  useShopCartStore,
  useTriesStore,
  useAccountReceivableStore,
  useMarketingCustomerStore,
]

/** Brings back who is signed in and which site is current. False when nobody is. */
export function restoreSession() {
  const record = loginRecord()
  if (!record) return false
  const common = useCommonStore(pinia)
  const property = usePropertyStore(pinia)
  common.changePhone(record.number)
  common.changeIsAdmin(record.isAdmin)
  common.changeUuid(record.uuid)
  common.changeUseId(record.userId)
  property.changePropertyId(record.propertyId)
  common.changeInstallType(record.installType ?? null)
  common.changeAirdetectorFlag(record.airdetectorFlag ?? '')
  const site = getStored('currentSite')
  if (site) makeCurrent(site)
  return true
}

/** Every page works on this site from now on, after the next start too. */
export function makeCurrent(site: Site) {
  const common = useCommonStore(pinia)
  const property = usePropertyStore(pinia)
  store('currentSite', { ...site, uuid: common.uuid })
  // What this record leaves out must not be the former site's.
  if (String(site.id) !== String(property.siteId)) {
    common.changeInstallType(null)
    common.changeAirdetectorFlag('')
    property.changePropertyId(loginRecord()?.propertyId ?? '')
  }
  property.changeSiteId(site.id)
  property.changeSiteInfo(site)
  if (site.installType !== undefined) common.changeInstallType(site.installType)
  if (site.airdetectorFlag !== undefined) common.changeAirdetectorFlag(site.airdetectorFlag)
  if (site.propertyId !== undefined && site.propertyId !== null) property.changePropertyId(site.propertyId)
}

/** The current site exists no longer. */
export function forgetSite() {
  store('currentSite', undefined)
  usePropertyStore(pinia).$reset()
}

/** Leaves nothing of the signed-in user behind, on the phone or in memory. */
export function forgetSession() {
  clearIntervals()
  clearStored()
  for (const useModule of modules) useModule(pinia).$reset()
}
