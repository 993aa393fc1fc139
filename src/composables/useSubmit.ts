// Sends a change once: the button waits for the answer, is free again after a refusal or failure, and stays held
// after success until the page has gone.
import { computed, inject, shallowReactive } from 'vue'
import { dataOf, Refusal, type Envelope, type Reply } from '@/common/commonRequest'
import { isToldFailure } from '@/common/failures'
import { masked, showToast, type ModalOptions } from '@/framework/dialogs'
import { holdsWork, useForget } from '@/framework/entered'
import { emit, type AppEvents } from '@/framework/events'
import { pageKey, usePage } from '@/framework/page'
import { pageStack } from '@/framework/pages'
import { changed } from '@/framework/taps'
import { awaitsParts, isArriving, partsArrive, picturesUnderWay, withoutLost, withoutPictures } from './arriving'
import { keepUntil, unsure, useUnsent } from './useUnsent'
import { useWrongField } from './wrongFields'

/** Events that carry nothing. */
type Signal = { [Name in keyof AppEvents]: AppEvents[Name] extends void ? Name : never }[keyof AppEvents]

export type Question = string | ModalOptions
/** Said in passing, or to be read. */
type Wrong = string | ModalOptions | false | undefined

interface Change<Data, Given extends unknown[]> {
  /** Names the row that a change is about: others can be changed while its answer is out. */
  each?(...given: Given): unknown
  /**
   * What else is wrong with the input, if anything; nothing is asked or sent then. False for what has nothing to do with
   * the fields around it, such as a deletion.
   */
  check?: false | (() => Wrong | Promise<Wrong>)
  /** A question before anything is sent, or several one after the other; a function names what it is about. */
  ask?: Question | readonly Question[] | ((...given: Given) => Question | readonly Question[])
  /** Blocks the page until the answer is there, with a title if it has one. */
  mask?: true | string
  /** Said on success. */
  done?: string | ((data: Data | null) => string)
  /**
   * Said when it didn't work and nobody has told why: the reasons of the servers and of the network come first. A
   * function makes it from the servers' reason.
   */
  refused?: string | ((err?: string) => string | ModalOptions)
  /** Told when an answer has come, or was lost: what lies below may be out of date. */
  emit?: Signal
  /** Gets the answer, and what was given to `submit`. */
  then?(data: Data | null, ...given: Given): unknown
  /**
   * It sends what the user has entered: "back" asks before that is dropped, and pictures are waited for. So it is by
   * itself where `back` stands, unless the change has nothing to do with the fields.
   */
  form?: boolean
}
/** Afterwards the page closes, or shows what the servers hold then, however it ended. */
type Ending =
  | {
      /** Closes this many pages, after so many milliseconds; also the lower ones, when the user leaves the upper in that time. */
      back: number
      after?: number
      look?(): unknown
    }
  | {
      back?: undefined
      /** Asks anew for what the page shows; null where nothing that it shows can have changed. */
      look: (() => unknown) | null
    }
type Options<Data, Given extends unknown[]> = Change<Data, Given> & Ending

/** When the servers refuse the next try, the one without an answer may have worked. */
const mayBeDone = (reason: string) => ({
  title: '提示',
  content: `${reason.replace(/[。！!]$/, '')}。上次提交未收到答复，可能已经成功。`,
  showCancel: false,
  confirmText: '知道了',
})

const tell = (text?: string | false) => text && showToast(text)

export function useSubmit<Data = unknown, Given extends unknown[] = []>(
  send: (...given: Given) => Promise<Reply<Envelope<Data | null>>>,
  options: Options<Data, Given>,
) {
  const page = usePage()
  const here = inject(pageKey)!
  const forget = useForget()
  const wrongField = useWrongField()
  const { form = !!options.back && options.check !== false } = options
  if (form) useUnsent()
  const underWay = shallowReactive(new Set<unknown>())
  const sending = computed(() => !!underWay.size)
  const { refused = '提交失败' } = options
  const reason = (err?: string) => (typeof refused === 'function' ? refused(err) : err || refused)

  const explain = (wrong: Wrong) => (typeof wrong === 'object' ? void page.ask(wrong) : tell(wrong))
  const look = () => pageStack.includes(here) && options.look?.()
  const cover = <Work>(work: Promise<Work>) =>
    options.mask ? masked(work, options.mask === true ? '' : options.mask) : work
  const announce = () => options.emit && (emit as (name: Signal) => void)(options.emit)

  function whatIsWrong(): Wrong | Promise<Wrong> {
    // What is missing may be on its way.
    if (form && isArriving(here, 'sending')) return picturesUnderWay
    return options.check !== false && (wrongField() ?? options.check?.())
  }

  /** Says whether it worked; nothing where nothing went out. */
  async function submit(...given: Given) {
    const row = options.each?.(...given)
    if (underWay.has(row)) return
    const waits = options.check !== false && awaitsParts(here)
    const checked = !waits && whatIsWrong()
    // Who has to mend something keeps the keyboard: the form is not held before it is complete.
    if (checked && !(checked instanceof Promise)) return explain(checked)
    underWay.add(row)
    let isOut = false
    let sent = false
    let leaves = false
    try {
      if (waits) {
        const parts = await keepUntil(here, cover(partsArrive(here)))
        if (!parts.data || !pageStack.includes(here)) return
        leaves = parts.leaves
      }
      const wrong = await (waits ? whatIsWrong() : checked)
      // A slow check may outlive its page.
      if (!pageStack.includes(here)) return
      if (wrong) return explain(wrong)
      if (form && isArriving(here, 'failed') && !(await page.ask(withoutPictures))) return
      const lost = options.check !== false && withoutLost(here)
      if (lost && !(await page.ask(lost))) return
      const { ask = [] } = options
      for (const question of [typeof ask === 'function' ? ask(...given) : ask].flat()) {
        if (!(await page.ask(typeof question === 'string' ? { title: '提示', content: question } : question))) return
      }
      isOut = true
      const { data, ...answer } = await keepUntil(here, dataOf(cover(send(...given)), ''))
      sent = true
      leaves ||= answer.leaves
      // What else the page has sent says nothing of its form.
      if (form) unsure.delete(here)
      if (options.check !== false) forget()
      changed()
      tell(typeof options.done === 'function' ? options.done(data) : options.done)
      announce()
      await options.then?.(data, ...given)
      if (options.back) {
        // Who has left it before the answer is busy elsewhere.
        if (page.isOpen()) page.back(options.back, leaves ? 0 : options.after)
      } else if (leaves && !holdsWork(here)) page.back()
      else await look()
    } catch (failure) {
      if (sent) throw failure
      const refusal = failure instanceof Refusal && failure
      const wasUnsure = form && unsure.has(here)
      if (form && refusal) unsure.delete(here)
      else if (form && isOut && failure === undefined) unsure.add(here)
      const why = refusal || !isToldFailure(failure) ? reason(refusal ? refusal.message : '') : ''
      explain(refusal && wasUnsure ? mayBeDone(typeof why === 'object' ? why.content : why) : why)
      announce()
      await look()
      if (!refusal) throw failure
    } finally {
      if (!sent || !options.back) underWay.delete(row)
    }
    return sent
  }
  return { submit, sending }
}
