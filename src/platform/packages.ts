// Newer versions of the app, as files in a private folder. Android only: native/android holds the other side.
import { App as Phone } from '@capacitor/app'
import { Capacitor, registerPlugin, type PluginListenerHandle } from '@capacitor/core'
import { ref } from 'vue'
import type { BuildInfo } from './app'
import { system } from './system'

export interface Progress {
  name: string
  loaded: number
  total: number
}

interface AppPackages {
  /** Only status 200 leaves a file. The timeout, in milliseconds, is for each answer of the server, not for the whole. */
  download(from: {
    url: string
    name: string
    timeout: number
  }): Promise<{ status: number; size: number; path: string }>
  /** At each whole percent of a download. */
  addListener(event: 'progress', listener: (progress: Progress) => void): Promise<PluginListenerHandle>
  list(): Promise<{ names: string[] }>
  remove(file: { name: string }): Promise<void>
  /** Unpacks web resources, which the app uses from its next start on. Refuses those that are no newer. */
  installWeb(file: { name: string; newerThan: number }): Promise<BuildInfo>
  /** Hands a package of the whole app to the system's installer. */
  installApp(file: { name: string }): Promise<void>
  canInstall(): Promise<{ granted: boolean }>
  /** Opens the system's setting that lets the app install packages. */
  allowInstall(): Promise<void>
  restart(): Promise<void>
}
export const packages = registerPlugin<AppPackages>('AppPackages')

/** False also beneath the system's installer, where the app may stay in sight. */
export const isInUse = ref(true)
if (system === 'android') {
  void Phone.addListener('pause', () => (isInUse.value = false))
  void Phone.addListener('resume', () => (isInUse.value = true))
}

export const readPackage = async (path: string) => (await fetch(Capacitor.convertFileSrc(path))).arrayBuffer()
