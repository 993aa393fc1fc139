// Newer versions of the app.
import { business, worldOf } from '../server'
import { records } from '../world'

export const update = records('update', () => ({
  /** What phones are offered, whatever they hold. */
  offer: { type: 'none' } as Record<string, unknown>,
  /** The offered package, in base64. */
  file: Buffer.alloc(200_000, 'velmora').toString('base64'),
}))

business.post('/version/upgradeCheck', ({ world, origin }) => {
  const { offer } = update(world)
  return { url: `${origin}/version/package`, ...offer }
})
business.app.get('/version/package', c => c.body(Buffer.from(update(worldOf(c.req.header('host'))).file, 'base64')))
