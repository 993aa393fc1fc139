import { usePropertyStore } from '@/store/modules/property'

/** How long the current site wants its devices left alone between two looks, in milliseconds. */
export const refreshPeriod = (least = 10_000) =>
  Math.max(least, (Number(usePropertyStore().siteInfo.districtRefresh) || 0) * 1000)
