import md5 from 'blueimp-md5'
import { post } from '@/common/commonRequest'
import { newestFirst, sentOnce } from '@/common/once'
import { readPage, type PageOf } from '@/composables/usePagedList'

interface Stored {
  id?: number | string
}

/**
 * Sends a record as it was filled in. A new one must not come into being twice, so `latest` gives those among which it
 * would show; of one that they hold already the servers say so themselves.
 */
export function sendRecord<Form extends object>(
  url: string,
  form: Form & Stored,
  latest: () => PageOf<Required<Stored>>,
) {
  const store = () => post(url, form)
  if (form.id) return store()
  const look = async () => newestFirst(readPage<Stored>((await latest()).data).found)
  return sentOnce(() => ({ about: `${url} ${md5(JSON.stringify(form))}`, look }), store)()
}
