// Hours without paper: from one time of day to another, every day, for a site or for one of its restrooms.
import type { SiteChoice } from '@/common/choices'
import { post } from '@/common/commonRequest'
import { service } from '@/common/services'
import type { PageOf } from '@/composables/usePagedList'

export interface Times {
  /** From when on there is paper again, as hours, minutes and seconds. */
  paperoutStartTime: string
  /** From when on there is none. */
  paperoutEndTime: string
}
export interface Period extends Times, SiteChoice {
  id: number
  toiletName?: string | null
  createTime: number
}

export const timesOf = (record?: Partial<Times>): Times => ({
  paperoutStartTime: record?.paperoutStartTime ?? '',
  paperoutEndTime: record?.paperoutEndTime ?? '',
})

/** Those of a site. */
export const askPeriods = (query: {
  page: number
  rows: number
  districtId?: SiteChoice['districtId']
  type?: number
}): PageOf<Period> => post(service.separateBumfMachineSet.listByPage, query)

export const deleteQuestion = '删除后，出纸禁用/启用时间将失效，您确定要删除吗？'
