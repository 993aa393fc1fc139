// The Wi-Fi network that the phone is in. Android only: native/android holds the other side.
import { Capacitor, registerPlugin } from '@capacitor/core'

interface Wifi {
  getWifiSsid(): Promise<{ apSsid: string }>
  getWifiBssid(): Promise<{ apBssid: string }>
}
const wifi = registerPlugin<Wifi>('Wifi')

export const canTellWifi = () => Capacitor.isPluginAvailable('Wifi')
/** The network's name; empty without one. */
export const wifiName = async () => (await wifi.getWifiSsid()).apSsid
/** The address of its access point; empty when it cannot be read. */
export const wifiAddress = async () => (await wifi.getWifiBssid()).apBssid
