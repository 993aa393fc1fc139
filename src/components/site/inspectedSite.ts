import { asking } from '@/composables/asking'

/** Opens the list of sites whose batteries may be inspected. */
export const pickInspectedSite = asking<{ districtId: number | string; districtName: string }>(
  '/pages/common/workOrder/pickUpWorkOrder/siteList',
  { event: 'updateSafeDistrict' },
)
