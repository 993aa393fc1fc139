import { post, type Envelope, type Reply } from '@/common/commonRequest'
import { once } from '@/common/once'
import { openPage, topPage, type Page, type PageAddress } from '@/framework/pages'
import { pinia } from '@/store'
import { useTriesStore } from '@/store/modules/tries'

/** What a record is about: one about another site, customer or machine repeats nothing. */
const subjects = ['reportId', 'snCode', 'districtId', 'customerId', 'propertyId']
/** The same where it is said in words or lists, which the user may correct and send again. */
const details = [...subjects, 'reveiveNumber', 'batterinspections', 'marketingCustomers']
/** Under which name each page has sent. */
const names = new WeakMap<Page, string>()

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
  const about = `${list ?? url} ${JSON.stringify(form, form.reportId ? [...subjects, 'type'] : subjects)}`
  const former = names.get(topPage.value!) ?? ''
  const isCorrected = former.startsWith(about) && useTriesStore(pinia).sentAt(former)
  const what = isCorrected ? former : `${about} ${JSON.stringify(form, details)}`
  names.set(topPage.value!, what)
  return isNew ? once(what, send, list && (() => openPage(list))) : send()
}
