// Other apps on the phone.
import { AppLauncher } from '@capacitor/app-launcher'

/** Opens an address with whatever app the system has for it; false when there is none. */
export async function openAddress(url: string) {
  try {
    return (await AppLauncher.openUrl({ url })).completed
  } catch {
    return false
  }
}

/** Hands a number to the phone's dialler. */
export const call = (number: string) => openAddress(`tel:${encodeURIComponent(number)}`)

/** Whether an app is there, by its package name on Android. */
export async function isInstalled(app: string) {
  try {
    return (await AppLauncher.canOpenUrl({ url: app })).value
  } catch {
    return false
  }
}
