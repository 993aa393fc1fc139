/** A kind of message that may be pushed to the phone; it goes back to the servers whole. */
export interface PushEntry {
  title: string
  checked?: boolean | null
  /** "link": leads to a page instead. */
  type?: string
  url?: string | null
  isHaveChild?: boolean
  children?: PushEntry[] | null
}
