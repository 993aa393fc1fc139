// New web resources: downloaded and installed silently, in use from the next start on.
import { watch } from 'vue'
import { topPage } from '@/framework/pages'
import { buildInfo } from '@/platform/app'
import { packages, readPackage } from '@/platform/packages'
import { discard, download } from './downloads'
import { log, type Offer } from './offer'
import { show } from './view'

/** What the next start will run. */
export let resources = buildInfo

/** The restart that they ask for drops what was entered on other pages. On "about us" users look for new versions. */
function atHome(then: () => void) {
  const isHome = () =>
    /^pages\/(index\/index|cleaning\/index|common\/aboutUs\/aboutUs)$/.test(topPage.value?.path ?? '')
  if (isHome()) then()
  else watch(isHome, then, { once: true })
}

let installing = false

export async function installResources(offer: Offer) {
  if (installing) return
  installing = true
  try {
    const { name, path } = await download(offer, 300_000)
    try {
      // They come over plain http, and would run with all that the app may do.
      if (!(await isSigned(await readPackage(path)))) throw new Error('签名不符')
      resources = await packages.installWeb({ name, newerThan: resources.versionCode })
    } finally {
      await discard(name)
    }
    atHome(() => show({ state: 'wgt-ready', version: offer.version }))
  } catch (failure) {
    log('资源包未安装', failure)
  } finally {
    installing = false
  }
}

const signatureLength = 64
const bytesOf = (base64: string) => Uint8Array.from(atob(base64), sign => sign.charCodeAt(0))

/** Whether a package ends with a signature of all that stands before it, by the holder of this build's update key. */
async function isSigned(content: ArrayBuffer) {
  const updateKey = import.meta.env.VITE_UPDATE_KEY
  if (!updateKey) return false
  const curve = { name: 'ECDSA', namedCurve: 'P-256' }
  const key = await crypto.subtle.importKey('spki', bytesOf(updateKey), curve, false, ['verify'])
  const end = content.byteLength - signatureLength
  return crypto.subtle.verify({ name: 'ECDSA', hash: 'SHA-256' }, key, content.slice(end), content.slice(0, end))
}
