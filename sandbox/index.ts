// Starts the stand-in servers, each on the port of its real one.
import { readdirSync } from 'node:fs'
import type { Server } from 'node:http'
import { serve } from '@hono/node-server'
import { business, emergency, mall, reports } from './server'
import { attachSockets } from './sockets'
import './dayAtSites'

/**
 * Loads the route modules, then starts four HTTP servers in turn and returns their real ports
 * together with a function that stops them.
 */
export const ports = { business: 8080, mall: 8666, emergency: 51231, reports: 8082 }
export type Ports = typeof ports

const servers = { business, mall, emergency, reports }

/** Without a host of their own only this machine reaches them. */
export async function startServers(wanted: Ports = ports, hostname = '127.0.0.1') {
  const routes = readdirSync(new URL('./routes', import.meta.url)).map(file => file.replace('.ts', ''))
  // Awaited before any server listens, so that no request comes in ahead of the routes.
  for (const name of routes) await import(`./routes/${name}.ts`)
  const running: Server[] = []
  // A copy, because the shared default must not change; port 0 is replaced by the one the system
  // picks.
  const taken = { ...wanted }
  for (const name of Object.keys(servers) as (keyof Ports)[]) {
    const listening = await new Promise<Server>((resolve, reject) => {
      const server = serve({ fetch: servers[name].app.fetch, port: wanted[name], hostname }, ({ port }) => {
        taken[name] = port
        resolve(server as Server)
      })
      server.on('error', reject)
    })
    running.push(listening)
  }
  // The first one started is `business`, by the key order of `servers`.
  attachSockets(running[0])
  const stop = () => running.forEach(server => (server.closeAllConnections(), server.close()))
  return { ports: taken, stop }
}
