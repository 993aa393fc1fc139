// What the server says of a newer version.

export interface Offer {
  /** New web resources, a new Android package, a new version in the App Store. */
  type: 'wgt' | 'apk' | 'store' | 'none'
  version?: string
  versionCode?: number | string
  url?: string
  storeUrl?: string
  /** In bytes; without one no size is checked. */
  size?: number
  force?: boolean | number | string
  /** By the package names of the market apps. */
  markets?: { pname: string }[]
}

export function log(...parts: unknown[]) {
  const texts = parts.map(part => (part instanceof Error ? part.message : String(part)))
  console.log('[appUpgrade]', texts.join(' '))
}
