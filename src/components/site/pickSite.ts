// The pages on which the user picks a site, and what each of them hands back.
import type { Choice, SiteChoice } from '@/common/choices'
import { asking } from '@/composables/asking'
import type { Site } from '@/store/modules/property'

/** Where a device hangs or is to hang. */
export const pickDeviceSite = asking<SiteChoice>('/pages/common/operScan/children/device/children/siteList', {
  event: 'onCheckSite',
})
/** Whose Bluetooth gateways are listed. */
export const pickGatewaySite = asking<SiteChoice>('/pages/common/bluetoothGateWay/siteList', {
  event: 'onCheckBluetoothGatewaySite',
})
/** The same by initial, with its whole record. */
export const pickGatewaySiteByInitial = asking<Site>('/pages/common/bluetoothGateWay/selectSite', {
  event: 'onCheckSite',
})
/** For which hours without paper are listed or set. */
export const pickPaperHoursSite = asking<SiteChoice>('/pages/common/separateBumfMachineSet/components/selectSite', {
  event: 'onCheckSite',
})
export const pickSmartSpaceSite = asking<Site>('/pages/common/smartSpace/selectSite', { event: 'onCheckSite' })
export const pickRepairSite = asking<Choice>('/pages/common/repair/selectSite', { event: 'onCheckSite' })
export const pickInventorySite = asking<Site>('/pages/common/productInventory/selectSite', {
  event: 'onCheckProductInventorySite',
})
export const pickBatterySite = asking<SiteChoice>('/pages/common/safeCheck/siteList', {
  event: 'onInstallOrderCheckSite',
})
/** Whose batteries are inspected. */
export const pickInspectedSite = asking<SiteChoice>('/pages/common/workOrder/pickUpWorkOrder/siteList', {
  event: 'updateSafeDistrict',
})
/** Of an install, pick-up or move order. */
export const pickOrderSite = asking<SiteChoice>('/pages/common/workOrder/installWorkOrder/siteList', {
  event: 'onInstallOrderCheckSite',
})
export const pickRemovalSite = asking<SiteChoice>('/pages/common/workOrder/removeWorkOrder/siteLists', {
  event: 'onRemoveOrderCheckSite',
})
/** The name of a city, or the word for all. */
export const pickCity = asking<string>('/pages/agent/children/index/chooseCity', { event: 'checkSiteCity' })
