// A tap belongs to what the finger aimed at: what has just come before the user takes none that was meant for what stood
// there before.

/** So long, in milliseconds, a finger may still follow what it saw before, or tap a second time. */
const settling = 400
/** A second tap lands within this many pixels of the first. */
const wobble = 40

let appearedAt = -Infinity
let changedAt = -Infinity
let byFinger = false
let last: MouseEvent | undefined

/** A page, a dialog, or something else that takes taps has come into sight. */
export function appeared() {
  // Until it is painted nobody can have aimed at it, however long a slow phone takes.
  appearedAt = Infinity
  requestAnimationFrame(() => (appearedAt = performance.now()))
}

/** What was tapped is gone, or has turned into something else: a second tap on the same place is lost. */
export function changed() {
  changedAt = performance.now()
}

const isNear = (a: MouseEvent, b?: MouseEvent) =>
  !!b && Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) < wobble

document.addEventListener('pointerdown', ({ pointerType }) => (byFinger = pointerType !== 'mouse'), { capture: true })
document.addEventListener(
  'click',
  event => {
    // A mouse shows where it aims, so that only its double click is in doubt. Keys, and the app itself, count as 0.
    const inDoubt = event.detail > (byFinger ? 0 : 1)
    const isEarly = (since: number) => event.timeStamp < since + settling
    if (inDoubt && (isEarly(appearedAt) || (isEarly(changedAt) && isNear(event, last)))) {
      event.preventDefault()
      event.stopImmediatePropagation()
    } else last = event
  },
  { capture: true },
)
