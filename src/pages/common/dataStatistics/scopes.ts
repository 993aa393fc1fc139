// By what devices are counted: the cities and the companies that the user may see.
import { service } from '@/common/services'
import { asking } from '@/composables/asking'

/** It goes back to the servers whole. */
export interface Scope {
  /** -1 stands for all. */
  authorityId: number | string
  /** The initial. */
  first: string
  name: string
}

export interface ScopeKind {
  title: string
  all: Scope
  hint: string
  pick: typeof pickCity
  list: string
  counts: string
}

const folder = '/pages/common/dataStatistics'
const { getArea, getAgent, getHardwareCountByArea, getHardwareCountByAgent } = service.statisticAuthority

export const pickCity = asking<Scope>(`${folder}/chooseCity`, { event: 'checkCity' })
export const pickCompany = asking<Scope>(`${folder}/chooseCompanys`, { event: 'checkCompany' })

export const cities: ScopeKind = {
  title: '城市',
  all: { authorityId: -1, first: '全部', name: '全部城市' },
  hint: '请选择城市名称搜索',
  pick: pickCity,
  list: getArea,
  counts: getHardwareCountByArea,
}
export const companies: ScopeKind = {
  title: '公司',
  all: { authorityId: -1, first: '全部', name: '全部公司' },
  hint: '请选择公司名称搜索',
  pick: pickCompany,
  list: getAgent,
  counts: getHardwareCountByAgent,
}
