// What somebody has put into a form, until it is sent. What is typed is heard wherever it stands; whatever takes a photo,
// a code, a spoken note, or something picked on another page tells it. A tick is quickly set again and none of it.
import { getCurrentInstance, inject } from 'vue'
import { pageKey } from './page'
import { topPage, type Page } from './pages'

/** The fields that hold something. Only pages that ask before they drop it are listed. */
const filled = new WeakMap<Page, Set<Node>>()

export const keepEntries = (page: Page) => filled.has(page) || filled.set(page, new Set())

/** Notes whether a field holds something that the user has entered. */
export function noteEntry(page: Page, field: Node, isThere: boolean) {
  if (isThere) filled.get(page)?.add(field)
  else filled.get(page)?.delete(field)
}

document.addEventListener('input', ({ target }) => {
  const { type, value } = target as HTMLInputElement
  if (topPage.value && !['search', 'checkbox', 'radio'].includes(type))
    noteEntry(topPage.value, target as Node, !!value)
})

/** For a cell that knows when the user has put something into it. */
export function useEntry() {
  const page = inject(pageKey, undefined)
  const cell = getCurrentInstance()!.proxy!
  return (isThere: boolean) => page && noteEntry(page, cell.$el as Node, isThere)
}

export const holdsWork = (page: Page) => !!filled.get(page)?.size

export const dropEntries = (page: Page) => filled.get(page)?.clear()

/** For a part of a page, or for all of it: what was entered there is with the servers, or dropped. */
export function useForget() {
  const page = inject(pageKey)!
  const part = getCurrentInstance()!.proxy!
  return () => {
    const root = part.$el as Node
    // A part with several roots shares its place with others.
    const place = root instanceof Element ? root : root.parentElement
    for (const field of filled.get(page) ?? [])
      if (!field.isConnected || place?.contains(field)) noteEntry(page, field, false)
  }
}
