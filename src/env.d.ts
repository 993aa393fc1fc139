declare const __BUILD__: import('./platform/app').BuildInfo

interface ImportMetaEnv {
  readonly VITE_BUSINESS_HOST?: string
  readonly VITE_MALL_HOST?: string
  readonly VITE_EMERGENCY_HOST?: string
  readonly VITE_REPORT_HOST?: string
  readonly VITE_UPDATE_KEY?: string
}
