// The phone, as far as its browser tells.
import { Capacitor } from '@capacitor/core'

/** Which system the app runs on; "web" in a plain browser. */
export const system = Capacitor.getPlatform() as 'android' | 'ios' | 'web'

// A web view on Android names itself "… (Linux; Android 14; MODEL Build/…)".
const [, androidVersion, androidModel] = navigator.userAgent.match(/Android ([\d.]+); ([^;)]+?)(?: Build|[;)])/) ?? []
const [, iosVersion] = navigator.userAgent.match(/OS ([\d_]+) like Mac/) ?? []

export const systemInfo = {
  brand: '',
  model: androidModel ?? (iosVersion ? 'iPhone' : 'browser'),
  system: androidVersion ? `Android ${androidVersion}` : iosVersion ? `iOS ${iosVersion.replaceAll('_', '.')}` : 'web',
}

export const phoneModel = Object.values(systemInfo).join('/')
