// The user's messages.
import { pageOf } from '../lists'
import { messages, unreadOf, type Message } from '../people/messages'
import { business, refuse, whole, type Call } from '../server'
import { sitesOf } from '../sites/sites'

/**
 * The array is new but the messages in it are the stored ones, so a change to a message lasts
 * while a change to this array doesn't.
 */
const own = ({ world, account }: Call) => messages(world).filter(({ userId }) => userId === account.userId)
/**
 * Without a wanted site the test lets every message through.
 */
const at = (wanted: unknown) => (message: Message) => !wanted || message.districtId === Number(wanted)
/** These lists stand beside the code, not in `data`. */
const list = (found: Message[], { body }: Call) => whole({ code: 0, ...pageOf(found, body) })

business.get('/myMessage/messageCount', ({ world, account }) => unreadOf(world, account))
business.get('/myMessage/findAllDistrict', call => {
  // A site is offered if the user has messages from it and may also see it; messages of other
  // sites add no choice.
  const named = new Set(own(call).map(({ districtId }) => districtId))
  const sites = sitesOf(call.world, call.account).filter(({ id }) => named.has(id))
  return sites.map(({ id, districtName }) => ({ key: id, value: districtName }))
})
business.post('/myMessage/statisMessageCount', call => {
  const here = own(call).filter(at(call.body.districtId))
  // A status of 0 counts as unread, and the rest is found by subtraction, so the two numbers add
  // up to the messages at the chosen site.
  const unRead = here.filter(({ status }) => !status).length
  return { unRead, haveRead: here.length - unRead }
})
business.post('/myMessage/messageList', call => {
  const { districtId, status } = call.body
  // Unlike the site, the status is required here: a missing one becomes NaN, which equals nothing,
  // and the list is empty.
  return list(
    own(call).filter(message => at(districtId)(message) && message.status === Number(status)),
    call,
  )
})
business.post('/my/messageList', call => list(own(call), call))

const asked = (call: Call) => own(call).find(({ id }) => id === Number(call.query.id)) ?? refuse('消息不存在')
// The void keeps the assigned 1 from becoming the answer.
business.get('/my/lookMessage', call => void (asked(call).status = 1))
business.get('/myMessage/deleteMessage', call => {
  // The removal needs the list from messages itself, as own returns a filtered copy. The inner
  // asked call refuses an unknown or foreign id before splice runs, so indexOf is not left with
  // -1, which would remove the last message.
  const all = messages(call.world)
  all.splice(all.indexOf(asked(call)), 1)
})
