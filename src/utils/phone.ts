// What the app tells the servers about the phone, and the user about its settings.
import { post } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { showModal } from '@/framework/dialogs'
import { appid, appName, appVersion, appVersionCode, buildInfo } from '@/platform/app'
import { cacheSize, clearCache } from '@/platform/cache'
import { openAppSettings, permissionStatus, requestPermission } from '@/platform/permissions'
import { system, systemInfo } from '@/platform/system'

/** In megabytes. */
export const formatSize = async () => ((await cacheSize()) / 1048576).toFixed(2)

/** Reports phone and app to the business server, and empties a cache that has grown too large. */
export async function submitPhoneData() {
  const size = await formatSize()
  const { Device } = await import('@capacitor/device')
  const [{ webViewVersion }, { identifier }] = await Promise.all([Device.getInfo(), Device.getId()])
  void post(direct.app.addAppSystemInfo, {
    ...systemInfo,
    // Systems no longer tell an app the phone's own numbers.
    imei: '',
    meid: '',
    platform: '',
    serialNumber: '',
    uuid: identifier,
    version: webViewVersion,
    cacheSize: size,
    appId: appid,
    appName,
    appVersion,
    appVersionCode,
    appWgtVersion: buildInfo.version,
    romName: '',
  })
  if (Number(size) > 50) await clearCache()
}

/** Lets the system ask once whether the app may notify; tells iOS users later that their phone keeps that back. */
export async function isPush() {
  const status = await permissionStatus('NOTIFITION')
  if (status === 'undetermined') await requestPermission('NOTIFITION')
  if (system !== 'ios' || status !== 'denied') return
  const content = '当前设备未获取到推送权限，点击确定设置相关权限'
  if (await showModal({ title: '提示', content })) await openAppSettings()
}
