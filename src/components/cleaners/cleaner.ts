/** One of a site's cleaners. */
export interface Cleaner {
  id: number
  name: string
  /** In words. */
  sex?: string
  mobile?: string | null
  /** How many restrooms they look after. */
  manageMemo?: number | string
}
