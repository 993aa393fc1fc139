import { post, type Envelope, type Reply } from '@/common/commonRequest'
import { once } from '@/common/once'
import { openPage, type PageAddress } from '@/framework/pages'

/** What a record is about: one about another site, customer or machine repeats nothing. */
const subjects = [
  ...['reportId', 'snCode', 'districtId', 'customerId', 'propertyId', 'reveiveNumber'],
  ...['batterinspections', 'marketingCustomers'],
]

/**
 * Sends a record as it was filled in. A new one must not come into being twice, and would show in `list`; of one that they
 * hold already the servers say so themselves.
 */
export function sendRecord<Form extends object, Answer>(
  url: string,
  form: Form & { id?: number | string; reportId?: unknown },
  list?: PageAddress,
  /** A renewal is a new record, though it bears the id of the old one. */
  isNew = !form.id,
): Promise<Reply<Envelope<Answer | null>>> {
  const send = () => post<Envelope<Answer | null>>(url, form)
  // What was put aside shows in the same list as what was sent; a reply to a report is no note on it.
  const about = JSON.stringify(form, form.reportId ? [...subjects, 'type'] : subjects)
  return isNew ? once(`${list ?? url} ${about}`, send, list && (() => openPage(list))) : send()
}
