import { openPage } from '@/framework/pages'
import { pinia } from '@/store'
import { usePropertyStore } from '@/store/modules/property'

interface Detector {
  airmac: string
  probeOutputList?: { name: string }[] | null
}

/** Opens what a detector has measured so far. */
export const openAirHistory = ({ airmac, probeOutputList }: Detector) =>
  openPage('/pages/common/airDetection', { airmac, nameList: probeOutputList?.map(({ name }) => name).join(',') })

/** On the map of a site cleaners don't see it, and some sites keep it from their managers. */
export const seesAirHistory = (role: string) =>
  role === 'agent' || (role !== 'cleaning' && Number(usePropertyStore(pinia).siteInfo.airState ?? 1) !== 0)
