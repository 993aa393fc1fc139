// Leaves of a site's dispensers those with so many used rolls still to be taken away.
import { computed, ref } from 'vue'
import { post, succeeded, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { showToast } from '@/framework/dialogs'
import { usePropertyStore } from '@/store/modules/property'
import { rowsIn } from '@/composables/useRows'
import type { Building, Place, Restroom, SortedSource } from '@/components/deviceLists/source'
import type { ListedDispenser } from './dispenser'
import type { dispenserSource } from './source'

interface Count {
  cleanRfidCount?: number
  cleanPaperCount?: number
  count: number
}

export function useUsedRolls(all: ReturnType<typeof dispenserSource>, isMixed: () => boolean) {
  const property = usePropertyStore()
  const on = ref(false)
  /** The servers know a good one as long as the user has none. */
  const least = ref<number | string | null>(null)
  const count = ref(0)
  /** The number of rolls for which the count holds. */
  const counted = ref<unknown>()

  const wanted = () => ({ [isMixed() ? 'cleanPaperCount' : 'cleanRfidCount']: least.value })
  const at = ({ buildingId, floor }: Partial<Place>) => ({
    ...(isMixed() && { districtId: property.siteId }),
    buildingId,
    floor,
    ...wanted(),
  })
  async function ask<Data>(url: string, body: object) {
    const reply = await post<Envelope<Data>>(url, body)
    if (!succeeded(reply)) showToast(reply.data.err || '加载失败')
    return reply
  }

  let question = 0
  let where = ''
  async function countAt(place: Partial<Place> = {}) {
    const mine = ++question
    const sent = least.value
    const here = `${place.buildingId} ${place.floor}`
    // The number of another floor says nothing of this one.
    if (here !== where) counted.value = undefined
    where = here
    const reply = await ask<Count | null>(service.device.agentCleanRfidStatis, at(place))
    const found = reply.data.data
    if (mine !== question || !succeeded(reply) || !found) return
    count.value = found.count
    // The user may have typed meanwhile.
    const isLast = sent === least.value
    counted.value = (isMixed() ? found.cleanPaperCount : found.cleanRfidCount) ?? sent
    if (isLast) least.value = counted.value as number
  }

  const source: SortedSource<ListedDispenser> = {
    ...all,
    async buildings(paramType) {
      if (!on.value) return all.buildings(paramType)
      const body = { districtId: property.siteId, ...wanted() }
      const reply = await ask<Building[] | null>(service.device.agentBuildToFloor, body)
      if (succeeded(reply) && !rowsIn(reply.data.data).length) {
        count.value = 0
        counted.value = least.value
      }
      return reply
    },
    async rooms(place) {
      if (!on.value) return all.rooms(place)
      countAt(place).catch(() => {})
      return ask<Restroom<ListedDispenser>[] | null>(service.device.agnetFloorToHard, at(place))
    },
    search: text => all.search(text, on.value ? wanted() : {}),
  }
  /** Nothing while another number is typed or asked about. */
  const known = computed(() => (String(counted.value) === String(least.value) ? count.value : undefined))
  return { on, least, count: known, countAt, source }
}
