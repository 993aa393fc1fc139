// Finds newer versions of the app and brings them onto the phone. In a browser there is nothing to update.
import { App as Phone } from '@capacitor/app'
import { version as frameworkVersion } from 'vue'
import { postSilent, quietDataOf, type Envelope } from '@/common/commonRequest'
import { direct } from '@/common/services'
import { showToast } from '@/framework/dialogs'
import { topPage } from '@/framework/pages'
import { appid, appVersion, appVersionCode } from '@/platform/app'
import { openAddress } from '@/platform/launcher'
import { packages } from '@/platform/packages'
import { system } from '@/platform/system'
import { pinia } from '@/store'
import { useCommonStore } from '@/store/modules/common'
import { storedUuid } from '@/store/session'
import { downloadApk } from './apk'
import { tidy } from './downloads'
import { hasMarket, isAppStore } from './markets'
import { log, type Offer } from './offer'
import { installResources, resources } from './resources'
import { formatBytes, show } from './view'

/** What the server offers this phone, if anything. Rejects when it gives no answer. */
async function askForOffer() {
  const held = {
    appId: appid,
    platform: system,
    nativeVersion: appVersion,
    nativeVersionCode: appVersionCode,
    wgtVersion: resources.version,
    wgtVersionCode: resources.versionCode,
    uniVersion: frameworkVersion,
  }
  const offer = await quietDataOf(postSilent<Envelope<Offer>>(direct.version.upgradeCheck, held, 8000))
  if (!offer) return
  log('响应', offer.type, offer.version ?? '-', offer.versionCode ?? '-')
  const kinds = system === 'ios' ? ['store'] : ['wgt', 'apk']
  return kinds.includes(offer.type) ? offer : undefined
}

/** What the update page offers. */
let offered: Offer | undefined

async function take(offer: Offer) {
  if (offer.type === 'wgt') return installResources(offer)
  offered = offer
  const force = [true, 1, '1', 'true'].includes(offer.force ?? false)
  const view = { force, version: offer.version }
  if (offer.type === 'store') return show({ state: force ? 'store-force' : 'store-soft', ...view })
  show({
    state: force ? 'apk-force' : 'apk-soft',
    ...view,
    sizeText: formatBytes(offer.size),
    hasMarket: hasMarket(offer),
  })
}

const isEmergency = () =>
  topPage.value?.path.includes('common/emergency') || useCommonStore(pinia).serviceFlag === 'false'

async function checkSilently() {
  if (isEmergency()) return
  const offer = await askForOffer().catch(failure => log('请求失败，按无更新处理', failure))
  if (offer) await take(offer)
}

let checked = false

/** Once after the start, for a user who is signed in already. */
export async function check() {
  if (system === 'web' || checked) return
  checked = true
  if (!storedUuid()) return
  if (system === 'android') tidy()
  await checkSilently()
}

export async function checkAfterLogin() {
  if (system === 'web') return
  checked = true
  await checkSilently()
}

/** When the user asks: whether there is a newer version, or "error" when nobody answered. */
export async function checkManual() {
  if (system === 'web') return false
  try {
    const offer = await askForOffer()
    if (offer) void take(offer)
    return !!offer
  } catch {
    return 'error'
  }
}

export async function openMarket() {
  if (offered?.type === 'store') {
    const address = [offered.storeUrl, offered.url].find(isAppStore)
    if (!address || !(await openAddress(address))) showToast('打开 App Store 失败')
    return
  }
  if (!offered || !hasMarket(offered)) return showToast('本机未找到应用市场')
  const { id } = await Phone.getInfo()
  if (!(await openAddress(`market://details?id=${id}`))) await downloadOffered()
}

/** In the app itself, when no market serves. */
export async function downloadOffered() {
  if (offered?.type === 'apk') await downloadApk(offered)
}

export const restart = () => packages.restart()
