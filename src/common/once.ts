// Changes that must not happen twice, such as orders and payments. When the answer to one is lost, nobody knows whether
// the servers have made it. That doubt outlives the page and the app, until an answer, or a look at what the servers hold,
// ends it; meanwhile nothing is sent again without a look, and without the user's word.
import { masked, showModal, takeToastBack } from '@/framework/dialogs'
import { ownValue } from '@/platform/storage'
import { Refusal, sessionEnded, type Envelope, type Reply } from './commonRequest'

interface Place {
  /** Names what is changed: there is one doubt about it at a time. */
  about: string
  /** What stands where the change would show, such as the numbers of orders, the newest first. */
  look(): Promise<readonly (number | string)[]>
}
interface Change<Answer> extends Place {
  /** Says that it is made when the servers have answered, if more follows, such as a payment: the app may end meanwhile. */
  send(made: () => void): Promise<Answer>
  /** It has been made by a request whose answer was lost: what shows since. */
  found(made: string[]): Promise<Answer>
}

interface Doubt {
  since: number
  /** How things stood before the change; null where the servers would not say. */
  before: string[] | null
}
const doubts = ownValue<Record<string, Doubt | undefined>>('changesInDoubt')
const note = (about: string, doubt?: Doubt) => doubts.write({ ...doubts.read(), [about]: doubt })
const settle = (about: string) => note(about)
/** Whoever orders the same a day later means another order. */
const day = 24 * 60 * 60_000
function doubtAbout(about: string) {
  const doubt = doubts.read()?.[about]
  return doubt && Date.now() - doubt.since < day ? doubt : undefined
}

/** What stands above all that was known. */
function since(before: string[] | null, now: string[] | null) {
  const known = now?.findIndex(mark => before?.includes(mark)) ?? 0
  return before && now ? now.slice(0, known < 0 ? undefined : known) : []
}

/** Sends a change, unless it has been made. Fails without a reason when the user would rather wait. */
export async function once<Answer>({ about, look, send, found }: Change<Answer>): Promise<Answer> {
  async function standing() {
    try {
      return (await masked(look())).map(String)
    } catch (failure) {
      if (failure instanceof Refusal) return null
      throw failure
    }
  }
  const former = doubtAbout(about)
  const before = former ? former.before : await standing()
  /** Nothing when there is no trace of the change. */
  async function trace() {
    const made = since(before, await standing())
    if (!made.length) return
    // It was a lost answer, no more.
    takeToastBack()
    const answer = await found(made)
    settle(about)
    return { answer }
  }

  if (former) {
    const done = await trace()
    if (done) return done.answer
    const content = '上次提交的结果未知，可能仍在处理中。再次提交可能会重复，确定要再次提交吗？'
    if (!(await showModal({ content, confirmText: '再次提交' }))) return Promise.reject<Answer>(undefined)
  }
  note(about, { since: Date.now(), before })
  try {
    const answer = await send(() => settle(about))
    settle(about)
    return answer
  } catch (failure) {
    if (failure instanceof Refusal || failure === sessionEnded) settle(about)
    else {
      const done = await trace().catch(() => undefined)
      if (done) return done.answer
    }
    throw failure
  }
}

/** What `look` finds in a list whose rows are numbered, or at least dated, as they come into being. */
export const newestFirst = (rows: readonly { id?: number | string; createTime?: unknown }[]) =>
  rows.map(({ id, createTime }) => Number(id ?? createTime)).sort((one, other) => other - one)

/** The same for what a form sends: what is found counts as its answer. */
export const sentOnce =
  <Data, Given extends unknown[]>(
    place: () => Place,
    send: (...given: Given) => Promise<Reply<Envelope<Data | null>>>,
  ): typeof send =>
  (...given) =>
    once({
      ...place(),
      send: () => send(...given),
      async found() {
        await showModal({ content: '内容已提交成功，无需再次提交', showCancel: false, confirmText: '知道了' })
        return { data: { code: 0, data: null } } as Reply<Envelope<Data | null>>
      },
    })
