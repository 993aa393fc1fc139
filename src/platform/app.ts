// What the installed app is.

export interface BuildInfo {
  version: string
  versionCode: number
  buildTime: string
  commit: string
}

export const buildInfo: BuildInfo = __BUILD__
export const appVersion = buildInfo.version
export const appid = '__UNI__5B3E6A4'
export const appName = 'Velmora保洁'
export const companyName = 'Velmora智慧环境科技有限公司'
