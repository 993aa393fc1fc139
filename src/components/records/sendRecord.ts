import md5 from 'blueimp-md5'
import { post, type Envelope, type Reply } from '@/common/commonRequest'
import { newestFirst, sentOnce } from '@/common/once'
import { readPage } from '@/composables/usePagedList'
import { loginRecord } from '@/store/session'

interface Stored {
  id?: number | string
}
/** Some rows tell who made them, each kind in its own way. */
interface Row extends Stored {
  createId?: number | string
  applyUserName?: string
  checkUserName?: string
  userName?: string
  name?: string
}

/** A colleague may make such a record at the same moment. */
function isOwn({ createId, applyUserName, checkUserName, userName, name }: Row) {
  const maker = createId ?? applyUserName ?? checkUserName ?? userName ?? name ?? ''
  const own = loginRecord()
  return maker === '' || [own?.userId, own?.userName].some(mark => String(mark) === String(maker))
}

/**
 * Sends a record as it was filled in. A new one must not come into being twice, so `latest` gives those among which it
 * would show; of one that they hold already the servers say so themselves.
 */
export function sendRecord<Form extends object, Answer>(
  url: string,
  form: Form & Stored,
  latest: () => Promise<Reply<unknown>>,
): Promise<Reply<Envelope<Answer | null>>> {
  const store = () => post<Envelope<Answer | null>>(url, form)
  if (form.id) return store()
  const look = async () => newestFirst(readPage<Row>((await latest()).data as Row[]).found.filter(isOwn))
  return sentOnce(() => ({ about: `${url} ${md5(JSON.stringify(form))}`, look }), store)()
}
