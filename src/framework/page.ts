// What a page, or a widget on it, knows of its page: query, window, life and timers.
import {
  callWithAsyncErrorHandling,
  getCurrentInstance,
  inject,
  onActivated,
  onDeactivated,
  onMounted,
  onScopeDispose,
  watch,
  type InjectionKey,
} from 'vue'
import { openBoxes, showModal, type ModalOptions } from './dialogs'
import {
  closePage,
  openPage,
  pageStack,
  redirectPage,
  topPage,
  type Page,
  type PageAddress,
  type Params,
} from './pages'
import { appeared, changed } from './taps'
import type { TitleButton } from './window'

export const pageKey: InjectionKey<Page> = Symbol('page')

const eventHandler = 6 // Vue's own number for "component event handler"

/** Makes the failures of the given code, late ones included, reach the app's failure handler. */
function guard(fn: () => unknown) {
  const instance = getCurrentInstance()
  return () => callWithAsyncErrorHandling(fn, instance, eventHandler) as unknown
}

function currentPage() {
  const page = inject(pageKey)
  if (!page) throw new Error('only a page and the widgets on it have a page')
  return page
}

export function usePage<Query extends object = Record<string, string>>() {
  const page = currentPage()
  const instance = getCurrentInstance()
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => timers.forEach(clearTimeout))
  const isOpen = () => pageStack.includes(page)
  const isInFront = () => topPage.value === page

  return {
    path: page.path,
    /** It has not been closed, for what follows an answer; others may cover it. */
    isOpen,
    isInFront,
    /** The values handed over, as text. */
    query: page.query as Partial<Query>,
    /** A record handed over in the query; nothing when it is absent or cannot be read. */
    record<T>(name: string & keyof Query): T | undefined {
      try {
        return JSON.parse(page.query[name] ?? '') as T
      } catch {
        return undefined
      }
    },
    /** Closes this page and count - 1 pages below it, wherever they lie by then. */
    back(count = 1, after = 0) {
      if (after) setTimeout(() => closePage(page, count), after)
      else closePage(page, count)
    },
    /** Asks the user; "no" when the page has gone by then. The question waits until the page is in front. */
    ask: async (question: ModalOptions) => isOpen() && showModal({ owner: page, ...question }),
    /** Shows its beginning again, for what it shows is about to be replaced. */
    toTop: () => page.scroller.value?.scrollTo(0, 0),
    /** Opens a page over this one, for what follows an answer: who has gone elsewhere meanwhile stays there. */
    open(address: PageAddress, params?: Params) {
      if (isInFront()) openPage(address, params)
    },
    /** Opens a page in place of this one. */
    redirect: (address: PageAddress, params?: Params) => redirectPage(address, params, page),
    /** Runs something later, unless the caller has gone by then. Returns how to cancel it. */
    later(ms: number, fn: () => unknown) {
      const timer = setTimeout(() => {
        timers.delete(timer)
        void callWithAsyncErrorHandling(fn, instance, eventHandler)
      }, ms)
      timers.add(timer)
      return () => clearTimeout(timer)
    },
    setTitle: (title: string) => void (page.window.title = title),
    setButton: (button?: TitleButton) => void (page.window.button = button),
    setPull: (on: boolean) => void (page.window.pull = on ? (page.entry.pull ?? 'system') : undefined),
    setBounce: (on: boolean) => void (page.window.bounce = on),
  }
}

/** Whether the caller comes into being on a tab that is kept alive, but not in front. */
function isBehind() {
  let one = getCurrentInstance()
  while (one && !one.isDeactivated) one = one.parent
  return !!one
}

/** A tab that is kept alive hears of its page only while it is in front. */
function onLife(name: keyof Page['hooks'], hook: () => unknown) {
  const { hooks } = currentPage()
  const listen = () => void hooks[name].add(hook)
  const stop = () => void hooks[name].delete(hook)
  if (!isBehind()) listen()
  onActivated(listen)
  onDeactivated(stop)
  onScopeDispose(stop)
}

/** Each time the page comes before the user: it opens, the page above it closes, the app returns to the front. */
export function onPageShow(fn: () => unknown) {
  const page = currentPage()
  const run = guard(fn)
  let left = isBehind()
  onLife('show', run)
  onMounted(() => page.shown && !left && run())
  onDeactivated(() => (left = true))
  onActivated(() => {
    if (left && page.shown) run()
    left = false
  })
}

/** Each time it is covered or the app leaves the front. A page that closes is unmounted instead. */
export function onPageHide(fn: () => unknown) {
  const page = currentPage()
  const run = guard(fn)
  onLife('hide', run)
  onDeactivated(() => page.shown && run())
}

/** The user pulls the page down; the indicator stays until the answer settles. */
export const onPullDown = (fn: () => unknown) => onLife('pull', guard(fn))
export const onReachBottom = (fn: () => unknown) => onLife('bottom', guard(fn))
export const onTitleButton = (fn: () => unknown) => onLife('button', guard(fn))
/** The user asks to go back; the answer false refuses. */
export const onUserBack = (fn: () => unknown) => onLife('back', fn)
/** They go back, and nothing has refused. */
export const onUserLeave = (fn: () => unknown) => onLife('leave', guard(fn))

/** "Back" closes what a widget has opened over its page, the latest first, and only then the page. */
export function useBackCloses(isOpen: () => unknown, close: () => unknown) {
  // Above all pages there is none, and what lies there is closed already.
  const hooks = inject(pageKey, undefined)?.hooks.back
  const hook = () => {
    close()
    return false
  }
  let isThere = false
  function follow(open: unknown = isOpen()) {
    if (open) hooks?.add(hook)
    else hooks?.delete(hook)
    if (!!open === isThere) return
    isThere = !isThere
    openBoxes.value += isThere ? 1 : -1
    if (isThere) appeared()
    else changed()
  }
  const stop = () => follow(false)
  watch(isOpen, () => follow(), { immediate: true, flush: 'sync' })
  onActivated(follow)
  onDeactivated(stop)
  onScopeDispose(stop)
}
