/** Hands a number to the phone's own dialler. */
export const call = (number: string) => void (location.href = `tel:${encodeURIComponent(number)}`)
