// What the stand-in servers have in common: worlds, signatures, sessions, envelopes, troubles.
import { createHash } from 'node:crypto'
import { Hono, type Context } from 'hono'
import { cors } from 'hono/cors'
import { accounts, sessions, type Account } from './people/accounts'
import { World } from './world'

export interface Call {
  world: World
  query: Record<string, string>
  // Bodies have as many shapes as endpoints.
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  body: Record<string, any>
  files: Record<string, File>
  /** Who asks; endpoints that are open to all must not rely on it. */
  account: Account
  uuid: string
  /** The server's own address, for those of its files. */
  origin: string
}
type Answer = (call: Call) => unknown

class Refusal {
  constructor(
    readonly err: string,
    readonly code: number,
    readonly data?: unknown,
  ) {}
}
class Whole {
  constructor(readonly body: unknown) {}
}

/** Refuses a request with a reason that the user may read. */
export function refuse(err: string, code = 1, data?: unknown): never {
  throw new Refusal(err, code, data)
}
/** An answer without the usual envelope; a text goes out as it is. */
export const whole = (body: unknown) => new Whole(body)

const worlds = new Map<string, World>()
let byHand = true
export const useTestWorlds = () => void (byHand = false)

/** The first label of "name.localhost" names the world. */
export function worldOf(host = '') {
  const name = host.match(/^([\w-]+)\.localhost/)?.[1] ?? ''
  if (!worlds.has(name)) worlds.set(name, new World(byHand))
  return worlds.get(name)!
}
export const endWorld = (host: string) => void worlds.delete(host.match(/^([\w-]+)\.localhost/)?.[1] ?? '')

const md5 = (text: string) => createHash('md5').update(text).digest('hex').toUpperCase()

/** The account behind a request's headers, if its session runs and its signature is right. */
export function accountOf(world: World, headers: { uuid?: string; timeStamp?: string; signature?: string }) {
  const { uuid = '', timeStamp = '', signature } = headers
  const session = sessions(world).find(session => session.uuid === uuid)
  if (!session) return
  const right = signature === md5(md5(uuid) + md5(timeStamp + session.number))
  return right ? accounts(world).find(account => account.userId === session.userId) : undefined
}

async function bodyOf(c: Context) {
  const type = c.req.header('content-type') ?? ''
  const fields = type.includes('multipart') ? await c.req.parseBody() : {}
  const files = Object.entries(fields).filter((entry): entry is [string, File] => entry[1] instanceof File)
  const body = type.includes('json') ? await c.req.json().catch(() => ({})) : fields
  return { body, files: Object.fromEntries(files) }
}

function server() {
  const app = new Hono()
  // An Android phone keeps x-change to itself; a browser that plays one can't.
  const allowHeaders = ['uuid', 'signature', 'timeStamp', 'x-silent', 'x-change', 'content-type']
  app.use(cors({ origin: '*', allowHeaders }))

  const on =
    (method: string) =>
    (path: string, answer: Answer, { open = false } = {}) => {
      app.on(method, path, async c => {
        const world = worldOf(c.req.header('host'))
        const { body, files } = await bodyOf(c)
        const query = c.req.query()
        world.requests.push({ method, path, query, body })
        const trouble = world.trouble[path]
        if (trouble?.silent) return new Promise<Response>(() => {})
        // An answer that nobody waits for any more keeps no run of the tests from ending.
        if (trouble?.delay) await new Promise(resolve => setTimeout(resolve, trouble.delay).unref())
        if (trouble?.status === 204) return c.body(null, 204)
        if (trouble?.status) return c.json(trouble.body ?? null, trouble.status as 500)
        if (trouble && 'body' in trouble) return c.json(trouble.body as object)

        const headers = { uuid: c.req.header('uuid'), timeStamp: c.req.header('timeStamp') }
        const account = accountOf(world, { ...headers, signature: c.req.header('signature') })
        if (!account && !open) return c.json({ code: 104, err: '登录已失效' })
        try {
          const { origin } = new URL(c.req.url)
          const call: Call = { world, query, body, files, account: account!, uuid: headers.uuid ?? '', origin }
          const data = await answer(call)
          if (trouble?.lost) return c.json(null, 504)
          if (!(data instanceof Whole)) return c.json({ code: 0, data: data ?? null, err: '' })
          return typeof data.body === 'string' ? c.text(data.body) : c.json(data.body as object)
        } catch (refusal) {
          if (!(refusal instanceof Refusal)) throw refusal
          return c.json({ code: refusal.code, data: refusal.data ?? null, err: refusal.err })
        }
      })
    }
  return { app, get: on('GET'), post: on('POST') }
}

export const business = server()
export const mall = server()
export const emergency = server()
export const reports = server()
