// Sends a change once: the button waits for the answer, is free again after a refusal or failure, and stays held
// after success until the page has gone.
import { computed, shallowReactive } from 'vue'
import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { isToldFailure } from '@/common/failures'
import { masked, showModal, showToast, type ModalOptions } from '@/framework/dialogs'
import { emit, type AppEvents } from '@/framework/events'
import { usePage } from '@/framework/page'

/** Events that carry nothing. */
type Signal = { [Name in keyof AppEvents]: AppEvents[Name] extends void ? Name : never }[keyof AppEvents]

export type Question = string | ModalOptions

interface Options<Data, Given extends unknown[]> {
  /** Names the row that a change is about: others can be changed while its answer is out. */
  each?(...given: Given): unknown
  /** What is wrong with the input, if anything; nothing is asked or sent then. */
  check?(): string | undefined | false
  /** A question before anything is sent, or several one after the other; a function names what it is about. */
  ask?: Question | readonly Question[] | ((...given: Given) => Question)
  /** Blocks the page until the answer is there, with a title if it has one. */
  mask?: true | string
  /** Said on success. */
  done?: string | ((data: Data | null) => string)
  /**
   * Said when it didn't work and nobody has told why: the reasons of the servers and of the network come first. A
   * function makes the text from the servers' reason.
   */
  refused?: string | ((err?: string) => string)
  /** Told when it worked, and when the servers refuse: what lies below may be out of date. */
  emit?: Signal
  /** Closes this many pages, after so many milliseconds; also the lower ones, when the user has left the upper. */
  back?: number
  after?: number
  /** Gets the answer, and what was given to `submit`. */
  then?(data: Data | null, ...given: Given): unknown
  /** The servers have refused: what the page shows may be out of date. */
  otherwise?(): unknown
}

const tell = (text?: string) => text && showToast(text, { duration: 3000 })

export function useSubmit<Data = unknown, Given extends unknown[] = []>(
  send: (...given: Given) => Promise<Reply<Envelope<Data | null>>>,
  options: Options<Data, Given> = {},
) {
  const page = usePage()
  const underWay = shallowReactive(new Set<unknown>())
  const sending = computed(() => !!underWay.size)
  const { refused = '提交失败' } = options
  const reason = (err?: string) => (typeof refused === 'function' ? refused(err) : err || refused)

  const announce = () => options.emit && (emit as (name: Signal) => void)(options.emit)

  async function submit(...given: Given) {
    const row = options.each?.(...given)
    if (underWay.has(row)) return
    const wrong = options.check?.()
    if (wrong) return tell(wrong)
    underWay.add(row)
    let sent = false
    try {
      const { ask = [] } = options
      for (const question of [typeof ask === 'function' ? ask(...given) : ask].flat()) {
        if (!(await showModal(typeof question === 'string' ? { title: '提示', content: question } : question))) return
      }
      const answer = send(...given)
      const data = await dataOf(options.mask ? masked(answer, options.mask === true ? '' : options.mask) : answer, '')
      sent = true
      tell(typeof options.done === 'function' ? options.done(data) : options.done)
      announce()
      await options.then?.(data, ...given)
      if (options.back) page.back(options.back, options.after)
    } catch (failure) {
      if (!sent && failure instanceof Refusal) {
        tell(reason(failure.message))
        announce()
        return void (await options.otherwise?.())
      }
      if (!sent && !isToldFailure(failure)) tell(reason())
      throw failure
    } finally {
      if (!sent || !options.back) underWay.delete(row)
    }
  }
  return { submit, sending }
}
