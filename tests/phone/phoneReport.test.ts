// At its start the app tells the servers about the phone, and keeps its cache small.
import '../support/android'
import { expect, test } from 'vitest'
import { atServers, eventually, openApp } from '../support/app'
import { plugins } from '../support/phone'

const megabyte = 1024 * 1024

// The rows lie on both sides of the limit: 40 MB in WebView and 10 MB in old.jpg make 50.00 and
// stay, while 40.01 and 10 make 50.01 and both entries go.
test.for([
  { held: 50, told: '50.00', cleared: [] },
  { held: 50.01, told: '50.01', cleared: ['WebView', 'old.jpg'] },
])('a cache of $held MB', async ({ held, told, cleared }) => {
  const gone: string[] = []
  const remove = ({ path }: { path: string }) => void gone.push(path)
  plugins.Device = { getInfo: () => ({ webViewVersion: '120' }), getId: () => ({ identifier: 'a1' }) }
  plugins.Filesystem = {
    // An empty path lists the top of the cache, any other path the one file inside, so the total
    // is right only when the app looks into WebView too.
    readdir: ({ path }) => ({
      files: path
        ? [{ name: 'data_0', type: 'file', size: (held - 10) * megabyte }]
        : [
            { name: 'WebView', type: 'directory', size: 4096 },
            { name: 'old.jpg', type: 'file', size: 10 * megabyte },
          ],
    }),
    rmdir: remove,
    deleteFile: remove,
  }
  await openApp('', 'operation')
  const reports = () => atServers(world => world.of<Record<string, unknown>[]>('phoneReports'))
  await eventually(async () => expect(await reports()).toHaveLength(1))
  expect((await reports())[0]).toMatchObject({ uuid: 'a1', version: '120', cacheSize: told, appName: 'Velmora保洁' })
  // Both kinds of removal write to one list, so their order counts as well.
  await eventually(() => expect(gone).toEqual(cleared))
  expect(localStorage.getItem('loginStorage')).toBeTruthy()
})
