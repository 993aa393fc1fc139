/** Scrolls an area, and nothing around it, until the part of it that is current stands in the middle. */
export function centreCurrent(area: HTMLElement | null, behavior?: ScrollBehavior) {
  const part = area?.querySelector<HTMLElement>('[aria-selected="true"], [aria-current="true"]')
  if (!area || !part) return
  area.scrollTo({
    left: part.offsetLeft - (area.clientWidth - part.offsetWidth) / 2,
    top: part.offsetTop - (area.clientHeight - part.offsetHeight) / 2,
    behavior,
  })
}
