/** v-focus: who comes upon the field writes at once. The browser's own "autofocus" works only once for the whole app. */
export const vFocus = {
  mounted: (place: HTMLElement) => place.querySelector<HTMLElement>('input, textarea')?.focus({ preventScroll: true }),
}
