// Amounts are counted in cents, and travel in yuan.

export const yuan = (cents: number) => Math.round(cents) / 100
/** What was reckoned in yuan, to the cent. */
export const rounded = (amount: number) => yuan(amount * 100)
export const centsOf = (amount: unknown) => Math.round(Number(`${Number(amount)}e2`))

export const total = <Thing>(things: readonly Thing[], cents: (thing: Thing) => number) =>
  things.reduce((sum, thing) => sum + cents(thing), 0)
