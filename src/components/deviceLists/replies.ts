import { succeeded, type Envelope, type Reply } from '@/common/commonRequest'
import { rowsIn } from '@/composables/useRows'
import { showToast } from '@/utils'

/** What a good answer holds, an empty list for none; nothing when the servers refuse. */
export const listIn = <Item>(reply: Reply<Envelope<Item[] | null>>) =>
  succeeded(reply) ? rowsIn(reply.data.data) : undefined

/** Says of devices that could not be fetched that it is them. */
export const told = <Answer>(request: Promise<Answer>) =>
  request.catch(failure => {
    showToast('获取设备列表失败')
    throw failure
  })
