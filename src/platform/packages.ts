// Where update packages lie until they are installed.
import { system } from './system'

const started = Date.now()

export async function packageFolder() {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  return { Filesystem, path: 'packages', directory: Directory.External }
}

/** Removes what former runs of the app left behind; a package that is on its way now is younger. */
export async function checkAPK() {
  if (system === 'web') return
  const { Filesystem, path, directory } = await packageFolder()
  const { files } = await Filesystem.readdir({ path, directory }).catch(() => ({ files: [] }))
  const old = files.filter(({ mtime }) => mtime < started)
  await Promise.allSettled(old.map(({ name }) => Filesystem.deleteFile({ path: `${path}/${name}`, directory })))
}
