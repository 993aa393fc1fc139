// What becomes of failures that nobody caught inside pages: the user is told what the servers refused; all else is
// reported to the business server, and the page goes on.
import { showToast } from '@/framework/dialogs'
import type { Page } from '@/framework/pages'
import { notSent, Refusal, report, sessionEnded } from './commonRequest'
import { addressWithoutSecrets } from './secrets'

/** A production build of Vue names the place by a code at the end of an address. */
const places: Record<string, string> = {
  0: 'setup function',
  1: 'render function',
  2: 'watcher getter',
  3: 'watcher callback',
  4: 'watcher cleanup function',
  5: 'native event handler',
  6: 'component event handler',
  7: 'vnode hook',
  8: 'directive hook',
  9: 'transition hook',
  12: 'ref function',
  13: 'async component loader',
  14: 'scheduler flush',
  15: 'component update',
  bm: 'beforeMount hook',
  m: 'mounted hook',
  bu: 'beforeUpdate hook',
  u: 'updated',
  bum: 'beforeUnmount hook',
  um: 'unmounted hook',
  a: 'activated hook',
  da: 'deactivated hook',
}
export const placeName = (place: string) => places[place.match(/#runtime-(\w+)$/)?.[1] ?? ''] ?? place

/** A failed request has already told the user and the log. */
export const isToldFailure = (error: unknown) => [undefined, sessionEnded, notSent].includes(error as undefined)

export function reportPageFailure(error: unknown, page: Pick<Page, 'address'> | undefined, place: string) {
  if (isToldFailure(error)) return
  if (error instanceof Refusal) return showToast(error.message)
  console.error(error)
  const text = error instanceof Error ? error.message : String(error)
  report({
    errorType: 0,
    errorUrl: page && addressWithoutSecrets(page.address),
    message: `${text}(${placeName(place)})`,
  })
}
