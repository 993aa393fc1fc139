// What travels between the sub-account pages and the servers.
import type { Tick } from '@/components/accounts/TickList.vue'

export interface SiteRights {
  id: number | string
  name: string
  /** 1: the account may act on this site. */
  state?: number
  /** Askers with many sites get it empty and ask for it site by site. */
  menuList: Tick[]
  /** The memory of this site's "全选". */
  all?: boolean
}

export interface Assignment {
  userId?: number | string
  deptId?: number | string | null
  deptName?: string | null
  postId?: number | string | null
  postName?: string | null
  districtList?: SiteRights[] | null
}
