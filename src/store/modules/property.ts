import { defineStore } from 'pinia'
import { setters } from '../setters'

/** A site as the servers describe it; it goes back to them whole. */
export interface Site {
  id: number | string
  districtName: string
  installType?: number | null
  airdetectorFlag?: number
  propertyId?: number | string
  [field: string]: unknown
}

const state = () => ({
  /** The current site, for every role. */
  siteId: '' as number | string,
  propertyId: 0 as number | string,
  siteInfo: {} as Partial<Site>,
})

export const usePropertyStore = defineStore('property', {
  state,
  actions: setters<ReturnType<typeof state>>()({
    changeSiteId: 'siteId',
    changePropertyId: 'propertyId',
    changeSiteInfo: 'siteInfo',
  }),
})
