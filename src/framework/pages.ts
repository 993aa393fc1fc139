// The page stack. Pages that are covered live on with all that they hold; closing a page ends what it started.
import {
  computed,
  reactive,
  ref,
  shallowReactive,
  shallowRef,
  watch,
  type Component,
  type Ref,
  type ShallowRef,
} from 'vue'
import { inForeground } from '@/platform/foreground'
import { asker, closeFront, dismissDialogs } from './dialogs'
import type { PageEntry, WindowSettings } from './window'

export type Params = Record<string, unknown>

/** Addresses of pages, as the page table declares them. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppPages {}
export type PageAddress = keyof AppPages
type LifeHook = 'show' | 'hide' | 'pull' | 'bottom' | 'button' | 'back' | 'leave'

export interface Page {
  readonly id: number
  readonly path: string
  readonly query: Record<string, string | undefined>
  /** The path with its query, as the address bar shows it. */
  readonly address: string
  readonly entry: PageEntry
  /** The window as it is now; it ends with the page. */
  readonly window: WindowSettings
  readonly component: ShallowRef<Component | undefined>
  readonly hooks: Record<LifeHook, Set<() => unknown>>
  /** What scrolls in its window. */
  readonly scroller: ShallowRef<HTMLElement | null>
  /** The pull-down indicator is out. */
  readonly pulling: Ref<boolean>
  /** The user has the page before them. */
  shown: boolean
  /** The page on which it lay when it was closed. */
  below?: Page
}

interface Setup {
  table: Map<string, PageEntry>
  /** Where "back" leads from a page that was opened by its address. */
  home: string
  /** The first pages from which "back" leaves the app. */
  exits: Set<string>
  load(path: string): Promise<Component>
  /** No such page stands in the table. */
  onMissing(path: string): void
  onLoadFailed(): void
  leaveApp(): void
}

let setup: Setup
let lastId = 0
const stack = shallowReactive<Page[]>([])

export const pageStack: readonly Page[] = stack
export const topPage = computed<Page | undefined>(() => stack[stack.length - 1])
/** The page that hears what the user does; none while the app is in the background. */
export const activePage = computed(() => (inForeground.value ? topPage.value : undefined))

// What a page has asked ends with it.
watch(
  () => [...stack],
  (pages, former) => {
    asker.value = topPage.value
    const gone = former.filter(page => !pages.includes(page))
    for (const page of gone) page.below = former[former.indexOf(page) - 1]
    if (gone.length) dismissDialogs(owner => gone.includes(owner as Page))
  },
  { flush: 'sync' },
)

export function setUpPages(by: Setup) {
  setup = by
}

/** Writes values and records into a query; what is absent or null is left out. */
export function addressOf(address: string, params: Params = {}) {
  const query = Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => {
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(name)}=${encodeURIComponent(text)}`
    })
    .join('&')
  return query ? address + (address.includes('?') ? '&' : '?') + query : address
}

function pageAt(address: string, params?: Params): Page | undefined {
  // The servers name pages, too, and may leave one out.
  if (!address) return void setup.onMissing(address)
  const from = topPage.value?.path ?? ''
  const url = new URL(addressOf(address, params), `http://app/${from}`)
  const path = url.pathname.slice(1)
  const entry = setup.table.get(path)
  if (!entry) {
    setup.onMissing(path)
    return
  }
  const { title, bar, bounce, whiteStatus, pull, button } = entry
  const page: Page = {
    id: ++lastId,
    path,
    query: Object.fromEntries(url.searchParams),
    address: path + url.search,
    entry,
    window: reactive({ title, bar, bounce, whiteStatus, pull, button: button && { ...button } }),
    component: shallowRef<Component>(),
    hooks: {
      show: new Set(),
      hide: new Set(),
      pull: new Set(),
      bottom: new Set(),
      button: new Set(),
      back: new Set(),
      leave: new Set(),
    },
    scroller: shallowRef(null),
    pulling: ref(false),
    shown: false,
  }
  setup.load(path).then(
    component => (page.component.value = component),
    () => {
      closePage(page)
      setup.onLoadFailed()
    },
  )
  return page
}

/** Opens a page over the current one. Params are encoded here, so hand them over as they are. */
export function openPage(address: PageAddress, params?: Params) {
  const page = pageAt(address, params)
  if (page) stack.push(page)
  return page
}

/**
 * Opens what servers or messages name, perhaps relative to the current page: they may name what the app doesn't have,
 * and get no further than its pages.
 */
export const openNamed = (address: string | null | undefined, params?: Params) =>
  openPage((address ?? '') as PageAddress, params)

/** Opens a page in place of another, by default the one on top. Nothing takes the place of a page that was left. */
export function redirectPage(address: PageAddress, params?: Params, instead = topPage.value) {
  const place = instead ? stack.indexOf(instead) : 0
  const page = place < 0 ? undefined : pageAt(address, params)
  if (page) stack.splice(place, 1, page)
  return page
}

/** Closes every page and opens one. */
export function relaunch(address: string, params?: Params) {
  const page = pageAt(address, params)
  if (!page) return
  dismissDialogs()
  stack.splice(0, stack.length, page)
  return page
}

/**
 * Takes a page off the stack, wherever it lies by now, and further pages below it; the first page stays. A page that
 * was opened by its address has none below it and leads home.
 */
export function closePage(page: Page, count = 1): void {
  const place = stack.indexOf(page)
  if (place < 0) {
    // The user was faster; the others that are done with close all the same.
    if (page.below && page.below !== stack[0] && count > 1) closePage(page.below, count - 1)
    return
  }
  if (stack.length === 1 && !isExit(page)) return void relaunch(`/${setup.home}`)
  const first = Math.max(1, place - count + 1)
  stack.splice(first, place - first + 1)
}

export function goBack(count = 1) {
  if (topPage.value) closePage(topPage.value, count)
}

/** Whether "back" on this page leaves the app. */
export const isExit = (page: Page) => stack[0] === page && setup.exits.has(page.path)

/** The user's own "back": it closes what lies in front, else the page, which may refuse. */
export function userGoesBack() {
  if (closeFront()) return
  const page = topPage.value
  if (!page) return
  // What came last lies on top, such as a calendar over a sheet, and is asked first.
  const refused = [...page.hooks.back].reverse().some(hook => hook() === false)
  if (refused) return
  page.hooks.leave.forEach(hook => void hook())
  if (isExit(page)) setup.leaveApp()
  else closePage(page)
}
