// Pictures go to the servers by themselves, before the form to which they belong.
import { inject, onScopeDispose } from 'vue'
import { pageKey } from '@/framework/page'
import type { Page } from '@/framework/pages'

interface Arriving {
  /** Some are on their way. */
  sending: boolean
  /** Some wait for another try. */
  failed: boolean
}
const rows = new WeakMap<Page, Set<() => Arriving>>()

/** For a row of pictures. */
export function useArriving(row: () => Arriving) {
  const page = inject(pageKey, undefined)
  if (!page) return
  const all = rows.get(page) ?? new Set()
  rows.set(page, all.add(row))
  onScopeDispose(() => all.delete(row))
}

export const isArriving = (page: Page, how: keyof Arriving) => [...(rows.get(page) ?? [])].some(row => row()[how])
