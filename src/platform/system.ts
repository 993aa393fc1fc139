// The phone, as far as its browser tells.
import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'

/** Which system the app runs on; "web" in a plain browser. */
export const system = Capacitor.getPlatform() as 'android' | 'ios' | 'web'

// A web view on Android names itself "… (Linux; Android 14; MODEL Build/…)".
const [, androidVersion, androidModel] = navigator.userAgent.match(/Android ([\d.]+); ([^;)]+?)(?: Build|[;)])/) ?? []
const [, iosVersion] = navigator.userAgent.match(/OS ([\d_]+) like Mac/) ?? []

export const systemInfo = {
  brand: '',
  model: androidModel ?? 'browser',
  system: androidVersion ? `Android ${androidVersion}` : iosVersion ? `iOS ${iosVersion.replaceAll('_', '.')}` : 'web',
}
// No browser knows who made the phone, nor one iPhone from another.
if (system !== 'web')
  void Device.getInfo().then(({ manufacturer, model }) => Object.assign(systemInfo, { brand: manufacturer, model }))

export const phoneModel = () => Object.values(systemInfo).join('/')
