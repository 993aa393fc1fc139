// Package files on the phone, from their download to their installation.
import { packages, type Progress } from '@/platform/packages'
import { log, type Offer } from './offer'

/** Files that are coming, or wait for their installation. */
const inUse = new Set<string>()
let tidied: Promise<unknown> = Promise.resolve()

/** Deletes the packages of earlier runs. */
export function tidy() {
  const work = async () => {
    const { names } = await packages.list()
    await Promise.all(names.filter(name => !inUse.has(name)).map(name => packages.remove({ name })))
  }
  tidied = work().catch(failure => log('清理旧安装包失败', failure))
}

/** Brings an offer's package. Rejects, and leaves no file, when it does not come or has another size than was said. */
export async function download(offer: Offer, timeout: number, onProgress?: (progress: Progress) => void) {
  // The code comes from outside and ends up in a file name.
  const code = String(offer.versionCode ?? '').replace(/\W/g, '') || Date.now()
  const name = `appUpgrade-${code}.${offer.type}`
  inUse.add(name)
  await tidied
  const listener = await packages.addListener('progress', progress => progress.name === name && onProgress?.(progress))
  try {
    const { status, size, path } = await packages.download({ url: offer.url ?? '', name, timeout })
    if (status !== 200) throw new Error(`HTTP ${status}`)
    if (offer.size && Math.abs(size - offer.size) > 1) throw new WrongSize(`${size} != ${offer.size}`)
    return { name, path }
  } catch (failure) {
    log('下载失败', failure)
    await discard(name)
    throw failure
  } finally {
    void listener.remove()
  }
}

export class WrongSize extends Error {}

export async function discard(name: string) {
  inUse.delete(name)
  await packages.remove({ name }).catch(() => {})
}
