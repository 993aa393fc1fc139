// What stands above every page: toast, dialog, loading mask, action sheet, and widgets that fill the screen. A question
// or mask belongs to the page that was on top when it came: it shows on that page alone and ends with it.
import { computed, ref, shallowReactive, shallowRef, type Component } from 'vue'

interface Toast {
  text: string
  icon?: 'success' | 'fail'
  /** Taps do not reach the page while it shows. */
  mask?: boolean
}
interface Message {
  text: string
  icon: 'success' | 'fail'
}
export interface ModalOptions {
  title?: string
  /** What the question is about. */
  about?: string | null
  content: string
  showCancel?: boolean
  cancelText?: string
  confirmText?: string
  /** False: a tap beside it leaves it open, instead of counting as "no". */
  markClose?: boolean
  /** It outlives the page on top, which is about to close by itself. */
  stays?: boolean
  /** The page that asks, if it need not be the one on top. */
  owner?: object | null
  /** When this has settled, the question goes by itself. */
  until?: Promise<unknown>
}
type Content =
  | ({ kind: 'modal' } & ModalOptions)
  | { kind: 'sheet'; items: readonly string[]; about?: string }
  | { kind: 'layer'; widget: Component; props: object }
  | { kind: 'mask'; title: string }

/** What lies over a page. */
type Cover = Content & {
  id: number
  /** The page; without one it belongs to the app. */
  owner: object | null
  /** Takes it away; without an answer it is none, or "no". */
  close(answer?: unknown): void
}

export const overlays = shallowReactive({
  toast: undefined as Toast | undefined,
  message: undefined as Message | undefined,
  covers: [] as readonly Cover[],
})

/** Who owns what is laid over the page now; the page stack keeps it at the page on top. */
export const asker = shallowRef<object>()

/** What lies over the page on top, in the order in which it came; questions wait for each other, and masks for them. */
export const inFront = computed(() => {
  const mine = overlays.covers.filter(({ owner }) => !owner || owner === asker.value)
  const question = mine.find(({ kind }) => kind === 'modal')
  const waiting = question ? ['modal', 'mask'] : []
  return mine.filter(cover => cover === question || !waiting.includes(cover.kind))
})

let lastId = 0
function lay(content: Content, answered: (answer: unknown) => void, owner: object | null = asker.value ?? null) {
  const id = ++lastId
  const close = (answer?: unknown) => {
    overlays.covers = overlays.covers.filter(cover => cover.id !== id)
    answered(answer)
  }
  overlays.covers = [...overlays.covers, { ...content, id, owner, close }]
  return close
}

/** How many dialogs and pop-ups of pages are open. */
export const openBoxes = ref(0)
/** The field that a toast names, until that toast has gone. */
const named = shallowRef<Element>()
export function nameField(field: Element) {
  // At once, so that the toast finds its place beside it.
  field.scrollIntoView({ block: 'center' })
  named.value = field
}

/** Where there is room for a toast: it covers neither the box in front nor the field that it names. */
export const toastPlace = computed(() => {
  if (!overlays.toast && !overlays.message) return
  if (openBoxes.value || inFront.value.some(({ kind }) => kind === 'sheet')) return 'high'
  if (!named.value) return 'middle'
  const { top, bottom } = named.value.getBoundingClientRect()
  return (top + bottom) / 2 > innerHeight * 0.45 ? 'high' : 'low'
})

let toastTimer: ReturnType<typeof setTimeout>

interface ToastOptions extends Omit<Toast, 'text'> {
  duration?: number
  /** It comes late: what the user reads by then matters more. */
  late?: boolean
}
export function showToast(text: string, { duration = 3000, late, ...look }: ToastOptions = {}) {
  if (late && (overlays.toast || overlays.message || inFront.value.some(({ kind }) => kind === 'modal'))) return
  clearTimeout(toastTimer)
  overlays.message = undefined
  overlays.toast = { text, ...look }
  toastTimer = setTimeout(() => {
    overlays.toast = undefined
    named.value = undefined
  }, duration)
}

/** What it said is no longer so. */
export const takeToastBack = () => void (overlays.toast = undefined)

let messageTimer: ReturnType<typeof setTimeout>

/** Says in one line, with a badge, how an action ended. */
export function showMessage(text: string, icon: Message['icon'] = 'success', duration = 2000) {
  overlays.toast = undefined
  overlays.message = { text, icon }
  clearTimeout(messageTimer)
  messageTimer = setTimeout(() => (overlays.message = undefined), duration)
}

function ask<Answer>({ stays, owner, until, ...options }: ModalOptions, read: (answer: unknown) => Answer) {
  return new Promise<Answer>(resolve => {
    const close = lay({ kind: 'modal', ...options }, answer => resolve(read(answer)), stays ? null : owner)
    const end = () => close()
    until?.then(end, end)
  })
}

/** Asks the user; true when they confirm. Without showCancel false there are two buttons. */
export const showModal = (options: ModalOptions) => ask(options, answer => answer === true)

/** The same where "no" is an answer of its own; "back" gives none. */
export const showChoice = (options: ModalOptions) =>
  ask({ ...options, markClose: false }, answer => answer as boolean | undefined)

/** Lays a mask over the page that blocks input. Returns how to take it away; at the latest it goes with the page. */
export function showLoading(title = '') {
  const close = lay({ kind: 'mask', title }, () => {})
  return () => close()
}

/** Lays a mask over the page until something has settled. */
export const masked = <Result>(work: Promise<Result>, title?: string) => work.finally(showLoading(title))

/** Lets the user pick one of a few things that can be done, also to something named; -1 when they pick none. */
export const showActionSheet = (items: readonly string[], about?: string) =>
  new Promise<number>(resolve =>
    lay({ kind: 'sheet', items, about }, index => resolve((index as number | undefined) ?? -1)),
  )

/**
 * Lays a widget over the whole app until it emits "close", with a result if it has one. The user's "back" closes it
 * without.
 */
export const openLayer = <Result = void>(widget: Component, props: object = {}) =>
  new Promise<Result | undefined>(resolve =>
    lay({ kind: 'layer', widget, props }, result => resolve(result as Result | undefined)),
  )

/** Closes what lies over pages that are gone, or over all. */
export function dismissDialogs(isGone = (_owner: object | null) => true) {
  for (const { close } of overlays.covers.filter(({ owner }) => isGone(owner))) close()
}

/** The user's "back" closes what came last; false when there is nothing to close. */
export function closeFront() {
  const last = inFront.value.filter(({ kind }) => kind !== 'mask').at(-1)
  last?.close()
  return !!last
}
