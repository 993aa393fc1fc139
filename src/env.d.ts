/**
 * Types for globals and Vite settings, without any runtime code; a top-level import instead of the
 * inline one would make these declarations local to the file.
 */
declare const __BUILD__: import('./platform/app').BuildInfo
/** The build holds the push service's google-services.json. */
declare const __ANDROID_PUSH__: boolean

/**
 * Merges with Vite's own interface; each setting may be undefined, so its readers must cope
 * without it.
 */
interface ImportMetaEnv {
  readonly VITE_BUSINESS_HOST?: string
  readonly VITE_MALL_HOST?: string
  readonly VITE_EMERGENCY_HOST?: string
  readonly VITE_REPORT_HOST?: string
  readonly VITE_UPDATE_KEY?: string
  readonly VITE_REVIEW_NUMBER?: string
  readonly VITE_GUIDE_VIDEO?: string
  readonly VITE_MAP_TILES?: string
  readonly VITE_GEOCODER?: string
  readonly VITE_GEOCODER_KEY?: string
  readonly VITE_PLACE_SEARCH?: string
  readonly VITE_PLACE_SEARCH_KEY?: string
}
