// What a state map shows, for the page that it stands on: asked of the servers, and kept for the floor in front.
import { ref, shallowRef } from 'vue'
import { post, succeeded, withAnyCode, type Envelope } from '@/common/commonRequest'
import { showToast } from '@/framework/dialogs'
import { addressOf } from '@/framework/pages'
import { rowsIn, useRows } from '@/composables/useRows'
import { keepUnchanged } from '@/utils/keepUnchanged'
import type { Count } from './Status.vue'
import { turnLowerRows, type Building, type ToiletDetail } from './toilet'
import type { DetailRequest } from './useSelection'

interface Source {
  counts: string
  buildings: string
  details: string
  /** Names the site to servers that don't know it by the user. */
  site?(): { districtId: number | string }
  /** What the servers hold now counts, whatever their code: what they no longer tell is taken away. */
  anyCode?: boolean
}

export function useToiletStates({ counts, buildings, details, site, anyCode }: Source) {
  function ask<Data>(url: string) {
    const asked = post<Envelope<Data>>(addressOf(url, site?.()), site?.())
    return anyCode ? withAnyCode(asked) : asked
  }

  const statusArr = shallowRef<Count[]>([])
  async function loadCounts() {
    const reply = await ask<Count[] | null>(counts)
    if (succeeded(reply)) statusArr.value = keepUnchanged(statusArr.value, rowsIn(reply.data.data))
  }

  const {
    rows: tabArr,
    failed: noBuildings,
    load: loadBuildings,
  } = useRows(() => ask<Building[] | null>(buildings), { later: true })

  const detailPositionArr = shallowRef<Record<string, ToiletDetail[]>>({})
  const noDetails = ref(false)
  let last: DetailRequest | undefined
  const isHere = ({ buildingId, floor }: DetailRequest) => buildingId === last?.buildingId && floor === last.floor

  function show(type: number | string, found: (ToiletDetail | null)[] | null | undefined) {
    const former = detailPositionArr.value
    detailPositionArr.value = { ...former, [type]: keepUnchanged(former[type], turnLowerRows(found)) }
  }
  /** For another place; nobody looks again at the former one, and late answers about it are dropped. */
  function forget() {
    last = undefined
    noDetails.value = false
    detailPositionArr.value = {}
  }

  async function loadDetails(wanted: DetailRequest, tell = false) {
    let known = false
    try {
      const reply = await post<Envelope<ToiletDetail[] | null>>(details, wanted)
      known = succeeded(reply)
      if (!isHere(wanted)) return
      if (known) return show(wanted.toiletType, reply.data.data)
      if (anyCode) detailPositionArr.value = {}
      if (tell) showToast(reply.data.err || '加载失败')
    } finally {
      if (wanted === last) noDetails.value = !known
    }
  }
  /** For a choice of the user, or once more for the last one. Who has to wait may choose again. */
  function detailPosition(wanted = last) {
    if (!wanted) return
    // Another floor's restrooms must not stand under this one's name.
    if (!isHere(wanted)) forget()
    last = wanted
    noDetails.value = false
    return loadDetails(wanted, true)
  }
  /** Looks again without a word. */
  const refreshDetails = async () => last && loadDetails(last)

  return {
    statusArr,
    loadCounts,
    tabArr,
    noBuildings,
    loadBuildings,
    detailPositionArr,
    noDetails,
    show,
    forget,
    detailPosition,
    refreshDetails,
  }
}
