/** For v-on at what a finger pushes sideways to get the next one (1) or the one before it (-1). */
export function sideSwipe(turn: (by: 1 | -1) => unknown) {
  let start: Touch | undefined
  return {
    touchstartPassive: (event: TouchEvent) => void (start = event.touches[0]),
    touchend({ changedTouches: [end] }: TouchEvent) {
      const right = end.clientX - (start?.clientX ?? end.clientX)
      const down = end.clientY - (start?.clientY ?? end.clientY)
      start = undefined
      if (Math.abs(right) > 60 && Math.abs(right) > 2 * Math.abs(down)) turn(right < 0 ? 1 : -1)
    },
  }
}
