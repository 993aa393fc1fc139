// What a finger has put into the fields of a page, until it is sent. What is typed or ticked is heard wherever it stands;
// cells that pick something note it themselves.
import { getCurrentInstance, inject } from 'vue'
import { pageKey } from './page'
import { topPage, type Page } from './pages'

/** How much stands in each field: 1 for a word or a choice, less for a tick, which is quickly set again. */
const notes = new WeakMap<Page, Map<Node, number>>()

/** Notes how many things the user has put into a field. */
export function noteEntry(page: Page, at: Node, count: number) {
  // Whatever stands in a row belongs to one field.
  const field = (at instanceof Element && at.closest('.van-cell, .stepper')) || at
  const fields = notes.get(page) ?? new Map<Node, number>()
  notes.set(page, fields)
  if (count) fields.set(field, count)
  else fields.delete(field)
}

/** So much on a page nobody wants to enter again: the user is asked before it goes. A photo or a file is that by itself. */
export const work = 2
/** So many signs are work, too. */
const long = 30

document.addEventListener('input', ({ target }) => {
  const { type, value = '' } = target as HTMLInputElement
  const count = value.length < long ? Number(!!value) : work
  if (topPage.value && type !== 'search') noteEntry(topPage.value, target as Node, count)
})

document.addEventListener('click', ({ target }) => {
  const choice = (target as Element).closest('[role=radiogroup], [role=checkbox], [role=switch]')
  if (topPage.value && choice) noteEntry(topPage.value, choice, 0.5)
})

/** For a cell that knows when the user has put something into it. */
export function useEntry() {
  const page = inject(pageKey, undefined)
  const cell = getCurrentInstance()!.proxy!
  return (count: number | boolean) => page && noteEntry(page, cell.$el as Node, Number(count))
}

/** How much stands unsent on a page. */
export const enteredOn = (page: Page) => [...(notes.get(page)?.values() ?? [])].reduce((sum, count) => sum + count, 0)

export const holdsWork = (page: Page) => enteredOn(page) >= work

export const dropEntries = (page: Page) => notes.delete(page)

/** For a part of a page, or for all of it: what was entered there is with the servers, or dropped. */
export function useForget() {
  const page = inject(pageKey)!
  const part = getCurrentInstance()!.proxy!
  return () => {
    const root = part.$el as Node
    // A part with several roots shares its place with others.
    const place = root instanceof Element ? root : root.parentElement
    for (const field of notes.get(page)?.keys() ?? [])
      if (!field.isConnected || place?.contains(field)) noteEntry(page, field, 0)
  }
}
