/** Makes a scroll listener that tells each arrival near the lower end. */
export function whenBottomReached(tell: () => unknown, distance = 50) {
  let there = false
  return ({ currentTarget }: Event) => {
    const { scrollHeight, scrollTop, clientHeight } = currentTarget as HTMLElement
    // Who is at the top of a list that has become short has not come to its end.
    const near = scrollTop > 0 && scrollHeight - scrollTop - clientHeight < distance
    if (near && !there) tell()
    there = near
  }
}
