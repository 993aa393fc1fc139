// Pages on which the user picks something: one line declares such a page, one call opens it and waits for the answer.
import { inject, watch } from 'vue'
import { dropEntries, noteEntry } from '@/framework/entered'
import { emit } from '@/framework/events'
import { pageKey, usePage } from '@/framework/page'
import { openPage, pageStack, topPage, type Page, type PageAddress, type Params } from '@/framework/pages'
import { tapped } from '@/framework/taps'
import { ownValue } from '@/platform/storage'

interface Names {
  /** Others may follow the answer under this name. */
  event?: string
  /** The page finds under this key what it begins with, also when it is loaded anew. */
  key?: string
  /** False for what the opener is about, such as the site whose settings it shows: who picks that has entered nothing. */
  isEntry?: boolean
}
interface Chooser<Answer, Start> {
  /** Opens the page. Gives nothing when the user went back without an answer, or had left before it came. */
  (
    ...given: [Start] extends [never] ? [params?: Params] : [start?: Start, params?: Params]
  ): Promise<Answer | undefined>
  path: string
  names: Names
}

/** What a page begins with, and for which it was left: some keys serve several. */
const beginning = <Start>(key: string) => ownValue<{ path?: string; start?: Start } | null>(key)

interface Question {
  chooser: object
  opener: Page
  settle(answer?: unknown): void
}
const questions = new Set<Question>()

// An answer may come as long as the opener is covered, whatever took the chooser's place or lies above it.
watch(
  () => [...pageStack],
  pages => {
    for (const { opener, settle } of questions) if (opener === topPage.value || !pages.includes(opener)) settle()
  },
  { flush: 'sync' },
)

/** Declares a page that answers. One with a key is given what it begins with, then params; all others params only. */
export function asking<Answer, Start = Answer>(
  path: PageAddress,
  names: Names & { key: string },
): Chooser<Answer, Start>
export function asking<Answer>(path: PageAddress, names?: Names): Chooser<Answer, never>
export function asking(path: PageAddress, names: Names = {}) {
  const ask = (...given: unknown[]) => {
    const start = names.key ? given.shift() : undefined
    if (names.key) beginning(names.key).write({ path, start })
    const opener = topPage.value
    const field = (tapped() as Element | undefined)?.closest('.van-cell, button')
    const opened = openPage(path, given[0] as Params)
    return new Promise(resolve => {
      if (!opener || !opened) return resolve(undefined)
      const question: Question = {
        chooser,
        opener,
        settle(answer) {
          questions.delete(question)
          // What comes back as it went is no news.
          const isNew =
            names.isEntry !== false && answer !== undefined && JSON.stringify(answer) !== JSON.stringify(start)
          if (isNew && field) noteEntry(opener, field, !Array.isArray(answer) || !!answer.length)
          resolve(answer)
        },
      }
      questions.add(question)
    })
  }
  const chooser = Object.assign(ask, { path, names })
  return chooser
}

/** The question that a page was opened with; also for a page that took its place, or was opened above it. */
export function useAsked<Answer, Start>(chooser: Chooser<Answer, Start>) {
  const { path, names } = chooser
  const page = inject(pageKey)!
  const { back } = usePage()
  const left = names.key ? beginning<Start>(names.key).read() : undefined
  // The latest, for the same page may lie further down, too.
  const question = [...questions].filter(question => question.chooser === chooser).at(-1)
  return {
    start: left?.path === path ? left.start : undefined,
    /** Hands it to who asked and takes the user back there, at once or after so many milliseconds. */
    answer(picked: Answer, after = 0) {
      const between = question ? pageStack.indexOf(page) - pageStack.indexOf(question.opener) : 1
      question?.settle(picked)
      dropEntries(page)
      if (names.event) (emit as (name: string, payload: Answer) => void)(names.event, picked)
      back(between, after)
    },
  }
}
