// What the page table may say about a page's window.

export interface TitleButton {
  text: string
  icon?: string
  color?: string
  size?: string
  width?: string
  bold?: boolean
}

export interface WindowSettings {
  title: string
  /** Whether the framework draws the title bar; without one the content begins under the status bar. */
  bar: boolean
  bounce: boolean
  /** The page's own head is dark, so the signs of the status bar above it are white. */
  whiteStatus?: boolean
  /** Which indicator a pull-down shows; none: the page cannot be pulled down. */
  pull?: 'system' | 'app'
  button?: TitleButton
}

export interface PageEntry extends WindowSettings {
  opening?: 'fade-in' | 'zoom-fade-out'
  /** "transparent" leaves the page below in sight. */
  background?: string
  barColor?: string
  backButton?: false
}
