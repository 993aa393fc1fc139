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

/** Where devices hang on the wall and nothing else senses who is inside, nobody knows which cubicles are taken. */
export const hasStateView = ({ installType, airdetectorFlag }: { installType?: unknown; airdetectorFlag?: unknown }) =>
  String(installType) !== '1' || String(airdetectorFlag) !== '0'
export const noStateView = '设备属于厕墙安装，不支持该功能'

const state = () => ({
  /** The current site, for every role. */
  siteId: '' as number | string,
  propertyId: 0 as number | string,
  siteInfo: {} as Partial<Site>,
})

export const usePropertyStore = defineStore('property', {
  state,
  getters: {
    /** The site on which every page works; nothing before the user has one. */
    site: ({ siteInfo }) => (siteInfo.id ? (siteInfo as Site) : undefined),
  },
  actions: setters<ReturnType<typeof state>>()({
    changeSiteId: 'siteId',
    changePropertyId: 'propertyId',
    changeSiteInfo: 'siteInfo',
  }),
})
