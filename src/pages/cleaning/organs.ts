import { get, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { useRows } from '@/composables/useRows'

/** A site that the cleaner has asked to join. */
export interface Organ {
  districtId: number
  districtNumber: string
  districtName: string
  /** 0 under review, 1 approved, 2 rejected. */
  status: number
  installType: number
  airdetectorFlag: number
}
export const isApproved = ({ status }: Organ) => Number(status) === 1
export const isUnderReview = ({ status }: Organ) => String(status) === '0'

export const useOrgans = () =>
  useRows<Organ>(async () => {
    // This endpoint answers with the bare list, but refuses as all do.
    const { data, ...reply } = await get<Organ[] | Envelope<Organ[]> | null>(direct.app.queryOrgans)
    return { ...reply, data: !data || Array.isArray(data) ? { code: 0, data } : data }
  })
