// New Android packages, downloaded by the app and installed by the system.
import { packages } from '@/platform/packages'
import { discard, download, WrongSize } from './downloads'
import { log, type Offer } from './offer'
import { changeView, formatBytes } from './view'

const canInstall = async () => (await packages.canInstall()).granted

let downloading = false

/**
 * A call while a download runs returns at once. Without the permission to install it opens the
 * settings and ends there: this call does not resume, so the download has to be started again.
 */
export async function downloadApk(offer: Offer) {
  if (downloading) return
  downloading = true
  try {
    if (!(await canInstall())) {
      changeView({ state: 'install-permission' })
      return await packages.allowInstall().catch(failure => log('打开安装权限设置失败', failure))
    }
    // Another offer may reach the page meanwhile: these stay with the download.
    const view = { state: 'downloading', version: offer.version, sizeText: formatBytes(offer.size) } as const
    changeView({ ...view, percent: 0, progressText: '' })
    const { name } = await download(offer, 600_000, ({ loaded, total }) => {
      const progressText = `${formatBytes(loaded)} / ${formatBytes(total)}`
      // Rounded down: 199 of 200 bytes show 99, and 100 waits for the last byte.
      changeView({ ...view, percent: Math.floor((loaded * 100) / total), progressText })
    })
    await install(name)
  } catch (failure) {
    // When download rejects, it has already discarded its file. A size more than one byte off gets
    // its own message.
    const message = failure instanceof WrongSize ? '安装包校验失败，请重试' : '下载失败，请重试'
    changeView({ state: 'download-error', message })
  } finally {
    downloading = false
  }
}

async function install(name: string) {
  changeView({ state: 'installing' })
  try {
    await packages.installApp({ name })
  } catch (failure) {
    log('安装失败', failure)
    // The file goes first, so that another try downloads it afresh.
    await discard(name)
    // The permission may have gone since the download began; then the page asks for it instead of
    // blaming the package.
    if (!(await canInstall())) return changeView({ state: 'install-permission' })
    const foreign = /signature|签名/i.test(String(failure))
    const message = foreign ? '安装包与已装版本签名不一致，请到应用商店更新' : '安装失败，请重试'
    changeView({ state: 'install-error', message })
  }
}
