// What the installed app is.
import { App as Phone } from '@capacitor/app'
import { system } from './system'

export interface BuildInfo {
  version: string
  versionCode: number
  buildTime: string
  commit: string
}

export const buildInfo: BuildInfo = __BUILD__
export const appid = '__UNI__5B3E6A4'
export const appName = 'Velmora保洁'
export const companyName = 'Velmora智慧环境科技有限公司'

/** The app as a whole. On a phone it may be older than the web resources that run in it. */
export let { version: appVersion, versionCode: appVersionCode } = buildInfo
if (system !== 'web') {
  void Phone.getInfo().then(({ version, build }) => {
    appVersion = version
    appVersionCode = parseInt(build) || 0
  })
}

/** Starts the app anew, at its first page. */
export const restart = () => location.replace(location.pathname)
