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

/** A site from any of the choosers: some hand back its record, some an entry of a list. */
export function siteOf(picked: SiteChoice | Choice | Record<string, unknown>): SiteChoice {
  const { districtId, id, key, districtName, value } = picked as Partial<SiteChoice & Choice & { id: number }>
  return { districtId: districtId ?? id ?? key ?? '', districtName: districtName ?? value ?? '' }
}
