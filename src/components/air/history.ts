import { openPage } from '@/framework/pages'
import { pinia } from '@/store'
import { usePropertyStore } from '@/store/modules/property'

interface Detector {
  airmac: string
  probeOutputList?: { name: string }[] | null
}

/** Opens what a detector has measured so far. Cleaners don't see it, and some sites keep it from their managers. */
export function openAirHistory(role: string, { airmac, probeOutputList }: Detector) {
  const open = Number(usePropertyStore(pinia).siteInfo.airState ?? 1) !== 0
  if (role !== 'agent' && (role === 'cleaning' || !open)) return
  openPage('/pages/common/airDetection', { airmac, nameList: probeOutputList?.map(({ name }) => name).join(',') })
}
