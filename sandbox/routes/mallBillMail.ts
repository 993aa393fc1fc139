// The mailboxes that receive a user's monthly bills.
import { mall, refuse, type Call } from '../server'
import { records } from '../world'

/**
 * A mailbox is stored with state 0 and gets state 1 from the job that sendMail schedules. Adding
 * it and asking for verification again both start that job.
 */
interface Mailbox {
  id: number
  userId: number
  mailAddress: string
  /** 1: confirmed. */
  state: 0 | 1
}
export const mailboxes = records('mailboxes', (): Mailbox[] => [
  { id: 1, userId: 2, mailAddress: 'caiwu@example.com', state: 1 },
  { id: 2, userId: 2, mailAddress: 'wang.wuye@example.com', state: 0 },
])

const own = ({ world, account }: Call) => mailboxes(world).filter(({ userId }) => userId === account.userId)
/**
 * Looking only among the user's own mailboxes means that the id of another user's mailbox is
 * refused as unknown, for verification as well as deletion.
 */
const asked = (call: Call) => own(call).find(({ id }) => id === Number(call.query.id)) ?? refuse('邮箱不存在')
/**
 * The job keeps the mailbox object itself, so the next query shows the new state without a further
 * lookup.
 */
const sendMail = ({ world }: Call, mailbox: Mailbox) =>
  world.later('the mailbox owner confirms', () => (mailbox.state = 1), 20_000)

mall.get('/mallBillMail/queryMailS', call =>
  own(call).map(({ id, mailAddress, state }) => ({ id, mailAddress, state })),
)
mall.post('/mallBillMail/addMail', call => {
  const { mailAddress } = call.body
  // An address may be bound once per user, compared exactly as typed; two users may bind the same
  // one.
  if (own(call).some(known => known.mailAddress === mailAddress)) refuse('该邮箱已绑定')
  const mailbox: Mailbox = { id: call.world.nextId(), userId: call.account.userId, mailAddress, state: 0 }
  mailboxes(call.world).push(mailbox)
  sendMail(call, mailbox)
})
mall.get('/mallBillMail/againVerification', call => sendMail(call, asked(call)))
mall.get('/mallBillMail/delete', call => {
  const all = mailboxes(call.world)
  // asked refuses an unknown id before splice runs, so indexOf cannot give -1 here, which would
  // remove the last mailbox.
  all.splice(all.indexOf(asked(call)), 1)
})
