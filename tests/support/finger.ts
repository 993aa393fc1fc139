// A finger on the glass. The moments of its touches are given, so that a busy machine tries the same as an idle one.
import { cdp } from 'vitest/browser'

interface Glass {
  send(
    command: 'Input.dispatchTouchEvent',
    event: { type: string; touchPoints: { x: number; y: number }[]; timestamp: number },
  ): Promise<void>
}

/** Touches the middle of something, or a place beside it; moments are those of performance.now(). */
export async function touch(
  what: Element,
  kind: 'touchStart' | 'touchMove' | 'touchEnd',
  { at = performance.now(), across = 0, down = 0 } = {},
) {
  // The runner shows the app smaller than it is, in a frame.
  const frame = window.frameElement!.getBoundingClientRect()
  const scale = frame.width / innerWidth
  const { left, top, width, height } = what.getBoundingClientRect()
  const point = {
    x: frame.left + (left + width / 2 + across) * scale,
    y: frame.top + (top + height / 2 + down) * scale,
  }
  await (cdp() as unknown as Glass).send('Input.dispatchTouchEvent', {
    type: kind,
    touchPoints: kind === 'touchEnd' ? [] : [point],
    timestamp: (performance.timeOrigin + at) / 1000,
  })
}

/** Resolves when the app has dealt with the tap. */
export async function tap(what: Element, { at = performance.now(), across = 0, down = 0 } = {}) {
  const dealtWith = new Promise(resolve => {
    // Heard before anything of the app, which may keep a tap to itself.
    const hear = () => setTimeout(resolve)
    window.addEventListener('mouseup', hear, { capture: true, once: true })
  })
  await touch(what, 'touchStart', { at, across, down })
  await touch(what, 'touchEnd', { at: at + 10 })
  await dealtWith
}
