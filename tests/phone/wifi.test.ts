// Whoever sets up a site sees which Wi-Fi network the phone is in.
import '../support/android'
import { expect, test } from 'vitest'
import { openApp, page } from '../support/app'
import { plugins } from '../support/phone'

// In the first row the name is known and only the address of the access point is missing, so one
// failure text stands beside the name. Without a name the phone counts as not connected at all.
test.for([
  { apSsid: 'velmora&5G', apBssid: '', shown: ['velmora&5G', '获取失败'] },
  { apSsid: '', apBssid: '', shown: ['当前手机未连接wifi'] },
])('a phone in the network "$apSsid"', async ({ apSsid, apBssid, shown }) => {
  plugins.Geolocation = { checkPermissions: () => ({ coarseLocation: 'granted' }) }
  plugins.Wifi = { getWifiSsid: () => ({ apSsid }), getWifiBssid: () => ({ apBssid }) }
  await openApp('/pages/common/fetchWifi/fetchWifi', 'agent')
  // The name must appear with its "&" as it is.
  for (const text of shown) await expect.element(page.top().getByText(text)).toBeVisible()
})
