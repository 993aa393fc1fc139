// What the system keeps for the app and may lose at any time. Signing in and the user's data lie elsewhere.
import { system } from './system'

async function folder() {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Cache
  const list = async (path: string) => (await Filesystem.readdir({ path, directory })).files

  async function sizeOf(path: string): Promise<number> {
    const sizes = (await list(path)).map(({ name, type, size }) =>
      type === 'directory' ? sizeOf(`${path}/${name}`) : size,
    )
    return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0)
  }
  const remove = ({ name, type }: { name: string; type: string }) =>
    type === 'directory'
      ? Filesystem.rmdir({ path: name, directory, recursive: true })
      : Filesystem.deleteFile({ path: name, directory })
  return { list, sizeOf, remove }
}

/** In bytes; 0 where it cannot be told. */
export async function cacheSize() {
  if (system === 'web') return 0
  return (await folder()).sizeOf('').catch(() => 0)
}

export async function clearCache() {
  if (system === 'web') return
  const { list, remove } = await folder()
  // What is in use stays.
  await Promise.allSettled((await list('')).map(remove))
}
