// One set of stand-in servers serves all test files of a run; each file has a world of its own there.
import { serve } from '@hono/node-server'
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import type { TestProject } from 'vitest/node'
import { startServers, type Ports } from '../../sandbox'
import { endWorld, useTestWorlds, worldOf } from '../../sandbox/server'
import * as helpers from './serverHelpers'

declare module 'vitest' {
  interface ProvidedContext {
    ports: Ports & { control: number }
    /** Other pages in the developer's browser reach the port, too, but they don't know this. */
    controlKey: string
  }
}

export default async function setup(project: TestProject) {
  useTestWorlds()
  const { ports, stop } = await startServers({ business: 0, mall: 0, emergency: 0, reports: 0 })

  // Tests look at the world, and change it, by sending a function that runs here.
  const controlKey = crypto.randomUUID()
  const control = new Hono().basePath(`/${controlKey}`).use(cors())
  control.post('/run', async c => {
    const { code, given } = await c.req.json()
    const fn = new Function(`return (${code})`)() as (...args: unknown[]) => unknown
    return c.json({ answer: await fn(worldOf(c.req.header('host')), given, helpers) })
  })
  control.post('/end', c => {
    endWorld(c.req.header('host') ?? '')
    return c.json({})
  })
  const controlServer = await new Promise<{ port: number; close(): void }>(resolve => {
    const server = serve({ fetch: control.fetch, port: 0, hostname: '127.0.0.1' }, ({ port }) =>
      resolve({ port, close: () => server.close() }),
    )
  })

  project.provide('ports', { ...ports, control: controlServer.port })
  project.provide('controlKey', controlKey)
  return () => {
    stop()
    controlServer.close()
  }
}
