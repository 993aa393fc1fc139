// A tap belongs to what the finger aimed at: what has just come before the user takes none that was meant for what stood
// there before.
import type { Directive } from 'vue'

/** So long, in milliseconds, a finger may still follow what it saw before, or tap a second time. */
const settling = 400
/** A second tap lands within this many pixels of the first. */
const wobble = 40

let appearedAt = -Infinity
let changedAt = -Infinity
let byFinger = false
let last: MouseEvent | undefined

/** Until something is painted nobody can have aimed at it, however long a slow phone takes. */
function whenPainted(note: (at: number) => void) {
  note(Infinity)
  requestAnimationFrame(() => note(performance.now()))
}

/** A page, a dialog, or something else that takes taps has come into sight. */
export const appeared = () => whenPainted(at => (appearedAt = at))

/** Where the rows of lists have changed places, and when. */
const movedAt = new WeakMap<Element, number>()

/**
 * Stands on what holds the rows of a list, and is given these, or their keys: for a moment after others have come to their
 * places, the rows take no tap. Those that come below them move nothing.
 */
export const vPlaces: Directive<Element, readonly unknown[]> = {
  updated(holder, { value, oldValue }) {
    if (oldValue?.some((key, nth) => key !== value[nth])) whenPainted(at => movedAt.set(holder, at))
  },
}

/** What was tapped is gone, or has turned into something else: a second tap on the same place is lost. */
export function changed() {
  changedAt = performance.now()
}

function hasMoved(target: Element | null, isEarly: (since: number) => boolean): boolean {
  return !!target && (isEarly(movedAt.get(target) ?? -Infinity) || hasMoved(target.parentElement, isEarly))
}

/** What the user has tapped last. */
export const tapped = () => last?.target as Node | undefined

const isNear = (a: MouseEvent, b?: MouseEvent) =>
  !!b && Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) < wobble

document.addEventListener('pointerdown', ({ pointerType }) => (byFinger = pointerType !== 'mouse'), { capture: true })
document.addEventListener(
  'click',
  event => {
    // A mouse shows where it aims, so that only its double click is in doubt. Keys, and the app itself, count as 0.
    const inDoubt = event.detail > (byFinger ? 0 : 1)
    const isEarly = (since: number) => event.timeStamp < since + settling
    const isLate =
      isEarly(appearedAt) || (isEarly(changedAt) && isNear(event, last)) || hasMoved(event.target as Element, isEarly)
    if (inDoubt && isLate) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else last = event
  },
  { capture: true },
)
