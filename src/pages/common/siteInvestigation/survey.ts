// What the survey of a site knows: its buildings, their floors, and the restrooms of a floor.
import { computed } from 'vue'
import { get, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import type { NamedPicture } from '@/components/attachments/photos'
import { asking } from '@/composables/asking'
import { useLoader } from '@/composables/useLoader'
import type { About } from '@/composables/useQuestion'
import { rowsIn } from '@/composables/useRows'
import { getStored, store } from '@/platform/storage'
import { storedUuid } from '@/store/session'

export interface SurveySite {
  id: number | string
  districtName: string
  province?: string
  city?: string
  countyseat?: string
  address?: string
}
export const pickSurveySite = asking<SurveySite>('/pages/common/siteInvestigation/toiletSetup/selectSite', {
  event: 'onCheckSite',
  isEntry: false,
})
export interface Building {
  id: number | string
  name: string
  /** Labels, from the lowest. */
  floors?: string[] | null
  /** Its place on the map is known. */
  isLocation?: boolean
  latitude?: number
  longitude?: number
}
export interface Toilet {
  toiletId: number | string
  name: string
  gender: number
  layoutType: number
  leftCount: number
  rightCount: number
  latrinesCount: number
  imageList?: NamedPicture[] | null
  /** The servers have only kept an id for it. */
  isNew?: boolean
}

/** The site under survey, which the pages above the survey work on, too. */
export const surveySite = () => getStored('checkSite')?.site
export const keepSurveySite = (site: SurveySite) => store('checkSite', { uuid: storedUuid(), site })

/** The buildings of the site under survey. */
export function useBuildings(when?: About) {
  const { data, failed, load } = useLoader(
    () => get<Envelope<Building[] | null>>(direct.siteSurvey.getBuildToFloor, { districtId: surveySite()?.id }),
    when,
  )
  /** Nothing until they have arrived. */
  const buildings = computed(() => (data.value === undefined ? undefined : rowsIn(data.value)))
  return { data, buildings, failed, load }
}

export const deletionQuestion = {
  content: '删除该对象后，其中已安装的设备会自动下线，是否删除该对象？',
  confirmText: '确定',
}
