// The users' pictures.
import { business, refuse, worldOf, type Call } from '../server'
import { records } from '../world'

/**
 * Shared by the addresses that keepHead gives out and the route that serves them, so the two
 * cannot drift apart.
 */
const folder = '/img/head/'
export const defaultHead = `${folder}defaulthead.png`

/** What stands for users who have chosen none. */
const portrait = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="#ffe3b3"/>
  <circle cx="50" cy="40" r="18" fill="#f5a62d"/><path d="M14 100c0-22 16-36 36-36s36 14 36 36Z" fill="#f5a62d"/></svg>`

const heads = records('heads', () => new Map<string, File>())

/** Keeps an uploaded picture and tells its address. */
export function keepHead({ world, files: { headImage }, origin }: Call) {
  // A missing upload ends here too, since its type is undefined.
  if (!headImage?.type.startsWith('image/')) refuse('请上传图片')
  const name = String(world.nextId())
  heads(world).set(name, headImage)
  return origin + folder + name
}

// A name without a stored picture gets the portrait with status 200, not an error. Pictures are
// looked up in the world of the request's host.
business.app.get(`${folder}:name`, async c => {
  const head = heads(worldOf(c.req.header('host'))).get(c.req.param('name'))
  if (!head) return c.body(portrait, 200, { 'Content-Type': 'image/svg+xml' })
  return c.body(await head.arrayBuffer(), 200, { 'Content-Type': head.type })
})
