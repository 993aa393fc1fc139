import { computed, ref } from 'vue'
import type { SiteChoice } from '@/common/choices'
import { post, type Envelope } from '@/common/commonRequest'
import { service } from '@/common/services'
import { useLoader } from './useLoader'
import { rowsIn } from './useRows'

interface Options {
  /** Opens the page on which the user picks another. */
  pick(): Promise<SiteChoice | undefined>
  /** The endpoint that lists the user's sites. */
  source?: string
  /** The site with which the page begins, if not with the user's first. */
  known?: SiteChoice
}

/** The site whose records a page lists: the user's first, until they choose another. */
export function useListedSite({ pick, source = service.device.selectDistricts, known }: Options) {
  const { data, failed, load } = useLoader(
    () => post<Envelope<{ rows?: SiteChoice[] | null } | null>>(source, { page: 1, rows: 10 }),
    { later: !!known },
  )
  /** The first of the user's sites; nothing until they have arrived. */
  const rows = computed(() => (data.value === undefined ? undefined : rowsIn(data.value?.rows)))
  const chosen = ref(known)
  const site = computed(() => chosen.value ?? rows.value?.[0])
  const take = (picked?: SiteChoice) => void (chosen.value = picked ?? chosen.value)
  return { site, rows, failed, load, take, choose: async () => take(await pick()) }
}
