// The user's messages.
import { messages } from '../messages'
import { business } from '../server'

business.get(
  '/myMessage/messageCount',
  ({ world, account }) => messages(world).filter(({ userId, status }) => userId === account.userId && !status).length,
)
