// What belongs to a form and goes its own way: pictures, which the servers get before it, and other parts.
import { inject, onScopeDispose } from 'vue'
import { isToldFailure } from '@/common/failures'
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
export const picturesUnderWay = '图片上传中请稍后在试'
export const withoutPictures = { title: '提示', content: '有图片未上传成功，确定不带这些图片提交吗？' }

/** What a page waits for, and how much of it has failed so far. */
interface Parts {
  underWay: Set<Promise<unknown>>
  failures: number
  /** The names of those that got no answer. */
  lost: Set<string>
}
const parts = new WeakMap<Page, Parts>()

/**
 * For other parts, such as a number that is looked up, or a switch that turns: takes the promise, and gives it back. The form
 * waits for it, and is not sent where it fails or says false; why, the user hears from the part. A `submit` that is a part has
 * `check: false`, or it would wait for itself. One of several has a name: where it gets no answer, the form asks before it goes
 * without it, until there is one under the same name.
 */
export function useFormPart() {
  const page = inject(pageKey)!
  const all = parts.get(page) ?? { underWay: new Set(), failures: 0, lost: new Set() }
  parts.set(page, all)
  return <Part>(part: Promise<Part>, name?: string) => {
    const end = (worked: unknown, isLost = false) => {
      all.underWay.delete(part)
      if (name) all.lost[isLost ? 'add' : 'delete'](name)
      // The form asks about what is lost and has a name.
      if (worked === false && !(name && isLost)) all.failures++
    }
    all.underWay.add(part)
    part.then(
      worked => end(worked),
      failure => end(false, isToldFailure(failure)),
    )
    return part
  }
}

export const awaitsParts = (page: Page) => !!parts.get(page)?.underWay.size

/** Waits until no part is on its way, those included that are begun meanwhile. False where one has failed. */
export async function partsArrive(page: Page) {
  const all = parts.get(page)!
  const before = all.failures
  while (all.underWay.size) await Promise.allSettled(all.underWay)
  return all.failures === before
}

/** A question that names the parts without an answer; nothing where there are none. */
export function withoutLost(page: Page) {
  const lost = [...(parts.get(page)?.lost ?? [])].join('、')
  return lost ? { title: '提示', content: `${lost}没有收到答复，请核对。确定仍要提交吗？` } : undefined
}
