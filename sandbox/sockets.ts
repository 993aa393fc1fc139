// The live socket of the business server: answers frames by their command and pushes messages to signed-in users.
import type { Server } from 'node:http'
import { WebSocketServer, type WebSocket } from 'ws'
import { sessions } from './people/accounts'
import { worldOf } from './server'
import type { World } from './world'

export interface Frame {
  command: string
  parmaters?: Record<string, unknown>
  uuid?: string
  /** The site whose activities are wanted. */
  districtId?: number
}
type Reaction = (world: World, frame: Frame, userId: number) => unknown

const reactions = new Map<string, Reaction>()
/** What a frame with this command is answered with; nothing is sent for an answer of undefined. */
export const onFrame = (command: string, react: Reaction) => void reactions.set(command, react)

interface Connection {
  socket: WebSocket
  userId?: number
  /** What was asked for last. */
  asked?: Frame
}
const connections = new Map<World, Set<Connection>>()

/** Sends a message to every socket that has asked for something: of one user, or about one site or device. Says how many. */
export function push(world: World, message: object, to: { userId?: number; districtId?: number; snCode?: string }) {
  const listeners = [...(connections.get(world) ?? [])].filter(
    ({ userId, asked }) =>
      asked &&
      (to.userId === undefined || to.userId === userId) &&
      (to.districtId === undefined || to.districtId === asked.districtId) &&
      (to.snCode === undefined || to.snCode === asked.parmaters?.snCode),
  )
  for (const { socket } of listeners) socket.send(JSON.stringify(message))
  return listeners.length
}
/** Answers all anew who wait for news of a kind, each what they have asked about. */
export function tellAgain(world: World, command: string) {
  for (const { socket, asked, userId } of connections.get(world) ?? [])
    if (asked?.command === command) socket.send(JSON.stringify(reactions.get(command)!(world, asked, userId!)))
}
export const openSockets = (world: World) => connections.get(world)?.size ?? 0
/** They stay open, and hear nothing more. */
export const forgetSockets = (world: World) => connections.get(world)?.clear()
export const dropSockets = (world: World) => connections.get(world)?.forEach(({ socket }) => socket.terminate())

export function attachSockets(server: Server) {
  new WebSocketServer({ server, path: '/webSocket' }).on('connection', (socket, request) => {
    const world = worldOf(request.headers.host)
    const connection: Connection = { socket }
    const all = connections.get(world) ?? new Set()
    connections.set(world, all.add(connection))
    socket.on('close', () => all.delete(connection))
    socket.on('message', text => {
      const frame = JSON.parse(String(text)) as Frame | 'ping'
      if (frame === 'ping') return socket.send('pong')
      const session = sessions(world).find(({ uuid }) => uuid === frame.uuid)
      if (!session) return
      connection.userId = session.userId
      connection.asked = frame
      const answer = reactions.get(frame.command)?.(world, frame, session.userId)
      if (answer !== undefined) socket.send(JSON.stringify(answer))
    })
  })
}
