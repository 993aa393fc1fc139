/** For v-on at what fills a page: the finger pulls it down beyond its top (-1) or up beyond its end (1). */
export function pullBeyond(turn: (by: 1 | -1) => unknown) {
  let start: { y: number; atTop: boolean; atEnd: boolean } | undefined
  return {
    touchstartPassive({ currentTarget, touches }: TouchEvent) {
      const { scrollTop, scrollHeight, clientHeight } = (currentTarget as Element).closest('.content')!
      const atEnd = scrollHeight - scrollTop - clientHeight < 6
      start = { y: touches[0].clientY, atTop: scrollTop <= 0, atEnd }
    },
    touchend({ changedTouches: [end] }: TouchEvent) {
      if (!start) return
      const down = end.clientY - start.y
      if (start.atTop && down > 90) turn(-1)
      else if (start.atEnd && down < -90) turn(1)
      start = undefined
    },
  }
}
