// Whether the service runs.
import { business, emergency, whole } from '../server'
import { records } from '../world'

/**
 * Both routes below read this one flag, kept for each world, and answer with the text "true" or
 * "false".
 */
export const service = records('service', () => ({ runs: true }))

emergency.get(
  '/velmora/getAliYunServiceFlag',
  ({ world }) => whole({ success: true, data: String(service(world).runs) }),
  { open: true },
)
business.get('/alYunVerify', ({ world }) => String(service(world).runs), { open: true })
