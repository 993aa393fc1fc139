// What users pick on pages and lists made for it.

/** An entry of a list that the servers offer to choose from. */
export interface Choice {
  key: number | string
  value: string
}

/** A site as most choosers hand it back. */
export interface SiteChoice {
  districtId: number | string
  districtName: string
}
