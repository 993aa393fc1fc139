/** Who knows a site, and where that is. */
export interface Contact {
  customerContact?: string | null
  contactMobile?: string | null
  projectAddress?: string | null
}
